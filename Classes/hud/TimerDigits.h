#pragma once

#include "engine/draw/Label.h"
#include "engine/draw/Sprite.h"

// The large digits of a timed fight: seconds, and tenths beside them. Red in the last ten seconds.
class TimerDigits : public engine::Node {
public:
    static TimerDigits* create() { return engine::create<TimerDigits>(); }
    bool init() override;

    void setStringTime(float seconds);

private:
    void setTimerFontColor(bool red);

    engine::Sprite* colon_ = nullptr;  // carries both
    engine::CharacterMapLabel* seconds_ = nullptr;
    engine::CharacterMapLabel* tenths_ = nullptr;
    bool red_ = false;
    int shown_ = -1;  // in tenths
};
