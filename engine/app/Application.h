#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {

// What the game tells the layer when the device starts it, puts it away and takes it out again.
class ApplicationDelegate {
public:
    virtual ~ApplicationDelegate() = default;
    virtual bool applicationDidFinishLaunching() = 0;
    virtual void applicationDidEnterBackground() = 0;
    virtual void applicationWillEnterForeground() = 0;
};

// What the device offers to an application. On a desk these are stand-ins that record what was
// asked.
namespace device {

// Red, green, blue, alpha, depth and stencil bits of the drawing surface.
struct SurfaceBits {
    int red = 8, green = 8, blue = 8, alpha = 8, depth = 24, stencil = 8;
};
void setSurfaceBits(const SurfaceBits& bits);
SurfaceBits surfaceBits();

std::string version();  // of the app
void setVersion(const std::string& version);
int dotsPerInch();  // of the screen
void setDotsPerInch(int dots);
// A web page, or "mailto:...".
bool openAddress(const std::string& address);
void messageBox(const std::string& text, const std::string& title);
// For the host: how to show a message to whoever sits there; none = it is only recorded.
void setMessageBox(std::function<void(const std::string& text, const std::string& title)> show);

// What was asked so far, for plays and tests.
const std::vector<std::string>& openedAddresses();
const std::vector<std::string>& shownMessages();  // "title: text"

}  // namespace device
}  // namespace engine
