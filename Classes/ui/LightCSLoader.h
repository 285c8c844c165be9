#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/scene/Node.h"

namespace Torvo {

// The one way in which screens load their layout files. It names the game's own widgets to the
// engine's loader: every button of a layout is a BasicButton.
class LightCSLoader {
public:
    static LightCSLoader* getInstance();

    // Null for anything but a ".csb" file, and for a missing or damaged one.
    engine::Node* createNode(const std::string& file);

private:
    LightCSLoader();
};

}  // namespace Torvo
