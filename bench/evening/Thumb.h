#pragma once

#include <initializer_list>
#include <set>
#include <string_view>

#include "engine/app/Director.h"
#include "engine/app/Scheduler.h"
#include "engine/scene/Touches.h"
#include "host/Screen.h"

// What a player of the evening sees, and does with his fingers.
namespace thumb {

constexpr int kFighting = 1, kPressing = 2;  // fingers
constexpr engine::Vec2 kField{360, 640};     // the middle of the battle

inline void touch(int finger, engine::Vec2 place, engine::Vec2 by = {}) {
    engine::Touches& touches = engine::Touches::instance();
    touches.begin(finger, place);
    if (by != engine::Vec2::ZERO) touches.move(finger, place + by);
    engine::Scheduler::instance().post(
        [=] { engine::Touches::instance().end(finger, place + by); });
}

// False when there is none, or something lies on it.
inline bool press(const char* name) {
    const engine::Node* const node = host::screen::find(name);
    if (!node) return false;
    const engine::Vec2 place = host::screen::middleOf(*node);
    if (engine::Touches::instance().isCovered(node, place)) return false;
    touch(kPressing, place);
    return true;
}

// The names of all that shows, in one look.
class Glance {
public:
    Glance() { look(*engine::Director::instance().runningScene()); }
    bool sees(std::string_view name) const { return names_.contains(name); }

private:
    void look(const engine::Node& node) {
        for (const engine::Ref<engine::Node>& child : node.children()) {
            if (!child->isVisible()) continue;
            if (!child->name().empty()) names_.insert(child->name());
            look(*child);
        }
    }
    std::set<std::string_view> names_;  // the nodes' own
};

}  // namespace thumb
