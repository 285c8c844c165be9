#pragma once

#include "app/GameComponent.h"
#include "hud/TimerDigits.h"
#include "ui/HUD.h"

class ObjectTimer;
class PlayMode;
class TimerDpsDisplay;

// Counts a timed fight down in the display that it is a part of. One is made for each fight.
class ModeTimer : public engine::Component {
public:
    virtual void end() = 0;                          // the fight is over, one way or the other
    float getTimeDuration() const { return left_; }  // seconds left

protected:
    TimerDpsDisplay* display() const;
    // A clock on the display, a tenth of a second a tick; `onEnd` when the time is over.
    void startClock(const char* name, float seconds, bool inGameTime, std::function<void()> onEnd);
    void stopClock();
    virtual void onLastSeconds() {}  // ten are left

private:
    void showTime();
    float left_ = 30;
    bool warned_ = false;
    engine::Weak<ObjectTimer> clock_;
};

// A zone's master must fall within 30 seconds of the game's time.
class StageBossTimer : public ModeTimer {
public:
    static StageBossTimer* create() { return engine::create<StageBossTimer>(); }
    void onAdd() override;
    void end() override { stopClock(); }

protected:
    void onLastSeconds() override;

private:
    void failEffect();
};

// The countdown of a timed fight: the zone's master, or what the play mode that is running brings
// (`createModeTimer`) when its "event.start" comes. Hidden until a timer starts.
class TimerDpsDisplay : public HUD {
public:
    static TimerDpsDisplay* create() { return engine::create<TimerDpsDisplay>(); }
    void onEnter() override;

    void changeModeTimer(ModeTimer* timer);  // and shows the digits
    void setStringTime(float seconds) { digits_->setStringTime(seconds); }
    void reset();  // ends the countdown
    void end();    // the same, and the play mode's fight

private:
    void start(PlayMode* mode, ModeTimer* timer);

    TimerDigits* digits_ = nullptr;
    engine::Weak<ModeTimer> timer_;
    engine::Weak<PlayMode> mode_;
};
