#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Node.h"

// Scenes that can be opened by name, from the command line or a play: benches, galleries, test
// scenes. The game registers its own at launch.
namespace engine::scenes {

using Maker = std::function<Scene*()>;

void add(const std::string& name, Maker maker);
Scene* make(const std::string& name);  // null when there is none of that name
std::vector<std::string> names();

// Lies over every scene, is drawn last, and stays while they change. It enters at once; null takes
// it away.
void setNodeAbove(Node* node);
Node* nodeAbove();

}  // namespace engine::scenes
