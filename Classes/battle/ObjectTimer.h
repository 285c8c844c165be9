#pragma once

#include <functional>

#include "engine/scene/Node.h"

// The clock of a fight. It stands still while the game is paused and, when it listens to the stage,
// while the party walks; it can count in the game's seconds instead of real ones.
//
//   auto* timer = ObjectTimer::create();  // a child of who shows or needs the time
//   timer->addListener();
//   timer->setDuration(30);
//   timer->setTimerEventHandler([this] { giveUp(); });
//   timer->start();
//
// The end comes with the first frame that finds the time over. What is over the time, or over an
// interval, is dropped.
class ObjectTimer : public engine::Node {
public:
    static ObjectTimer* create() { return engine::create<ObjectTimer>(); }
    bool init() override;
    void onExit() override;
    void update(float dt) override;

    float getDuration() const { return duration_; }
    void setDuration(float seconds) { duration_ = seconds; }
    float getIntervalTime() const { return interval_; }
    void setIntervalTime(float seconds) { interval_ = seconds; }
    bool getRepeat() const { return repeats_; }
    void setRepeat(bool repeats) { repeats_ = repeats; }
    void setUsingGameSpeed(bool on) { usesGameSpeed_ = on; }
    void setTimerEventHandler(std::function<void()> handler) { onEnd_ = std::move(handler); }
    void setIntervalEventHandler(std::function<void()> handler) {
        onInterval_ = std::move(handler);
    }
    // Each frame before the end, with its seconds.
    void setUpdateEventHandler(std::function<void(float dt)> handler) {
        onUpdate_ = std::move(handler);
    }

    void start();  // or goes on
    void stop();
    void reset() { elapsed_ = intervalElapsed_ = 0; }
    bool isRunning() const { return runs_; }
    float getElapsed() const { return elapsed_; }

    void setGameSpeed();  // reads it anew
    void addListener();   // to the speed, and to the party's walks

private:
    bool runs_ = false, repeats_ = false, usesGameSpeed_ = false, isWalking_ = false;
    bool listens_ = false;
    float speed_ = 1;
    float duration_ = 0, interval_ = 0;
    float elapsed_ = 0, intervalElapsed_ = 0;
    std::function<void()> onEnd_, onInterval_;
    std::function<void(float)> onUpdate_;
};
