#pragma once

#include "engine/app/Scheduler.h"
#include "engine/scene/Touches.h"
#include "host/Screen.h"

// What a player of the evening does with his fingers.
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

// False when there is none.
inline bool press(const char* name) {
    const engine::Node* const node = host::screen::find(name);
    if (node) touch(kPressing, host::screen::middleOf(*node));
    return node;
}

}  // namespace thumb
