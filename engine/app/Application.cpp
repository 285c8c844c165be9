#include "engine/app/Application.h"

#include "engine/base/Log.h"

namespace engine::device {

namespace {

struct Device {
    SurfaceBits bits;
    std::string version = "0";
    int dotsPerInch = 160;  // without a screen
    std::vector<std::string> addresses;
    std::vector<std::string> messages;
    std::function<void(const std::string&, const std::string&)> showMessage;
};

Device& here() {
    static Device device;
    return device;
}

}  // namespace

void setSurfaceBits(const SurfaceBits& bits) {
    here().bits = bits;
}
SurfaceBits surfaceBits() {
    return here().bits;
}

std::string version() {
    return here().version;
}
void setVersion(const std::string& version) {
    here().version = version;
}

int dotsPerInch() {
    return here().dotsPerInch;
}
void setDotsPerInch(int dots) {
    here().dotsPerInch = dots;
}

bool openAddress(const std::string& address) {
    log::info("The page %s would open now", address.c_str());
    here().addresses.push_back(address);
    return true;
}

void messageBox(const std::string& text, const std::string& title) {
    log::info("Message \"%s\": %s", title.c_str(), text.c_str());
    here().messages.push_back(title + ": " + text);
    if (here().showMessage) here().showMessage(text, title);
}
void setMessageBox(std::function<void(const std::string&, const std::string&)> show) {
    here().showMessage = std::move(show);
}

const std::vector<std::string>& openedAddresses() {
    return here().addresses;
}
const std::vector<std::string>& shownMessages() {
    return here().messages;
}

}  // namespace engine::device
