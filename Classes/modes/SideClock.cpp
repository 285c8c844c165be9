/*
 * Counts a side battle down and ends it when the time is up. The seconds must be set before
 * `begin`, which hands them to the timer; `left_` then falls with each update, while the digits
 * are redrawn every 0.1 seconds.
 */
#include "modes/SideClock.h"

#include <algorithm>

#include "app/AudioManager.h"
#include "battle/ObjectTimer.h"
#include "hud/TimerDigits.h"
#include "modes/SideBattleMode.h"

bool SideClock::init() {
    if (!Node::init()) return false;
    digits_ = TimerDigits::create();
    addChild(digits_);
    timer_ = ObjectTimer::create();
    timer_->setUsingGameSpeed(true);
    timer_->setIntervalTime(0.1f);
    timer_->setUpdateEventHandler([this](float dt) { left_ = std::max(0.0f, left_ - dt); });
    timer_->setIntervalEventHandler([this] { digits_->setStringTime(left_); });
    timer_->setTimerEventHandler([this] {
        // Set to exactly zero, whatever the last update left over.
        left_ = 0;
        SideBattleMode* const run = SideBattleMode::current();
        // The sound belongs to a lost run only: if the master is beaten at that moment, `decide`
        // gives `Won` and the clock stays silent.
        if (run && run->decide(Outcome::TimeOver) == Outcome::TimeOver)
            AudioManager::getInstance()->playSe("SE.Mode.Common.Timer.TimeOut");
    });
    addChild(timer_);
    setVisible(false);
    return true;
}

void SideClock::begin() {
    timer_->setGameSpeed();
    timer_->setDuration(left_);
    digits_->setStringTime(left_);
    setVisible(true);
    timer_->start();
}

void SideClock::end(Outcome) {
    timer_->stop();
    setVisible(false);
}
