#pragma once

#include <chrono>
#include <functional>
#include <thread>

#include "engine/app/Clock.h"
#include "engine/app/Scheduler.h"

// Lets time pass in a test that has no scene: timers, posted functions, tasks and transfers.
namespace frames {

constexpr double kFrame = 1.0 / 60;

inline void one(double seconds = kFrame) {
    engine::clock::advance(seconds);
    engine::Scheduler::instance().advance(static_cast<float>(seconds));
}

// In a stepped run: game time, as fast as it goes.
inline void run(double seconds) {
    for (double at = 0; at < seconds - kFrame / 2; at += kFrame) one();
}

// Frames until the condition holds. In real time it sleeps between them, ten seconds at most; in a
// stepped run it gives up after two minutes of the game.
inline bool until(const std::function<bool()>& condition) {
    const bool stepped = engine::clock::isStepped();
    for (int left = stepped ? 7200 : 10000; left > 0; --left) {
        if (condition()) return true;
        if (!stepped) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        one();
    }
    return condition();
}

}  // namespace frames
