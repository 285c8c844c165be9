#pragma once

#include "engine/scene/Node.h"
#include "modes/SideBattle.h"

class ObjectTimer;
class TimerDigits;

// The time of a side battle, in the game's own seconds. Hidden until it counts.
class SideClock : public engine::Node, public RunPart {
public:
    static SideClock* create() { return engine::create<SideClock>(); }
    bool init() override;

    void setTime(float seconds) { left_ = seconds; }
    float left() const { return left_; }
    void begin() override;
    void end(Outcome) override;

private:
    float left_ = 0;
    ObjectTimer* timer_ = nullptr;  // children
    TimerDigits* digits_ = nullptr;
};
