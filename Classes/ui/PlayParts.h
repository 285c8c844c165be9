#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

// What rooms above bring to a play: they name their makers at launch, and whoever nobody has
// brought is left out.
namespace play_parts {

// Parts of the stage layer: "OfflineRewardChecker" ...
using ComponentMaker = std::function<engine::Component*()>;
void addComponent(const std::string& name, ComponentMaker maker);
// Puts it on a node under its name; null when there is none.
engine::Component* attach(engine::Node* owner, const std::string& name);

// What shows over the battle while the play waits: "StageBossNoti", "DefeatLayout",
// "TutorialObject". It leaves by itself and calls `done`, once, when the play may go on.
using Done = std::function<void()>;
using NodeMaker = std::function<engine::Node*(Done done)>;
void addNode(const std::string& name, NodeMaker maker);
engine::Node* make(const std::string& name, Done done = nullptr);

}  // namespace play_parts
