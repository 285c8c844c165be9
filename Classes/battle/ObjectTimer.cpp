/*
 * Counts a duration and, apart from it, a repeated interval, and calls handlers for each frame,
 * each interval and the end. `update` does the counting between `start` and `stop`, while events
 * keep the speed and the walking flag current.
 */
#include "battle/ObjectTimer.h"

#include "app/Events.h"
#include "app/GameController.h"

bool ObjectTimer::init() {
    if (!Node::init()) return false;
    setGameSpeed();
    return true;
}

void ObjectTimer::onExit() {
    if (!GameController::getInstance()->isClosing()) Node::onExit();
}

void ObjectTimer::start() {
    runs_ = true;
    scheduleUpdate();
}

void ObjectTimer::stop() {
    runs_ = false;
    unscheduleUpdate();
}

void ObjectTimer::setGameSpeed() {
    speed_ = GameController::getInstance()->getSpeedRate();
}

void ObjectTimer::addListener() {
    // A second call does nothing, so no handler is registered twice.
    if (std::exchange(listens_, true)) return;
    events::hear(events::buffSpeedUp, this, [this] { setGameSpeed(); });
    events::hear(events::buffAllSleep, this, [this] { setGameSpeed(); });
    events::hear(events::stageScroll, this, [this] { isWalking_ = true; });
    events::hear(events::stageStart, this, [this] { isWalking_ = false; });
}

// Handlers may change the timer, and replace themselves.
void ObjectTimer::update(float dt) {
    Node::update(dt);
    if (!runs_ || isWalking_ || !GameController::getInstance()->isPlaying()) return;
    if (usesGameSpeed_) dt *= speed_;

    // Tested before this frame is added: with an interval of 1 and frames of 0.4, the fourth frame
    // calls the handler. An interval of 0 calls it every frame.
    if (intervalElapsed_ >= interval_) {
        intervalElapsed_ = 0;
        // Calls a copy, so the function survives if it replaces itself while it runs.
        if (const auto handler = onInterval_) handler();
        if (!runs_) return;
    }
    intervalElapsed_ += dt;

    if (elapsed_ < duration_) {
        if (const auto handler = onUpdate_) handler(dt);
        elapsed_ += dt;
        return;
    }
    if (const auto handler = onEnd_) handler();
    // Read after the handler, which can still choose another round by `setRepeat`.
    if (repeats_)
        elapsed_ = 0;
    else
        stop();
}
