/*
 * Runs the countdown of a timed fight and shows what is left of it. A start event brings a
 * ModeTimer, which becomes a component of the display, hangs an ObjectTimer under it and writes
 * the remaining time back through setStringTime(). At most one timer is held: a new one first ends
 * the old. A boss timer that runs out posts showZoneFail, and the digits stay until an event such
 * as zoneRestart resets the display.
 */
#include "hud/TimerDpsDisplay.h"

#include <algorithm>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "battle/GameObjectCache.h"
#include "battle/ObjectTimer.h"
#include "data/VisibleRect.h"
#include "play/PlayMode.h"
#include "ui/SceneHudManager.h"

namespace {

constexpr float kBossSeconds = 30;
constexpr float kLastSeconds = 10;
constexpr float kTick = 0.1f;

bool isAnyoneThere(std::string_view pool, uint64_t flags) {
    const auto& all = GameObjectCache::getInstance()->getObjectList(pool);
    return std::any_of(all.begin(), all.end(), [flags](const GameObject* object) {
        return object->has(flags) && !object->has(object_flag::kDead);
    });
}

}  // namespace

TimerDpsDisplay* ModeTimer::display() const {
    return static_cast<TimerDpsDisplay*>(owner());
}

// Needs the timer to be a component of the display already, since the clock becomes the display's
// child; so it is called from onAdd() or later. The update handler keeps left_ exact while the
// interval handler draws it.
void ModeTimer::startClock(const char* name, float seconds, bool inGameTime,
                           std::function<void()> onEnd) {
    left_ = seconds;
    auto* clock = ObjectTimer::create();
    clock->setName(name);
    clock->addListener();
    clock->setDuration(seconds);
    clock->setIntervalTime(kTick);
    clock->setUsingGameSpeed(inGameTime);
    clock->setUpdateEventHandler([this](float dt) { left_ = std::max(0.0f, left_ - dt); });
    clock->setIntervalEventHandler([this] { showTime(); });
    clock->setTimerEventHandler(std::move(onEnd));
    display()->addChild(clock);
    clock_ = clock;
    // Shows the full time at once rather than after the first tick. A fight of less than ten
    // seconds gives its warning here.
    showTime();
    clock->start();
}

void ModeTimer::stopClock() {
    // The pointer is weak: a clock that has already gone leaves nothing to stop.
    if (!clock_) return;
    clock_->stop();
    clock_->removeFromParent();
}

void ModeTimer::showTime() {
    // warned_ lets the warning out once, though this runs at every tick.
    if (left_ < kLastSeconds && !std::exchange(warned_, true)) onLastSeconds();
    display()->setStringTime(left_);
}

void StageBossTimer::onAdd() {
    ModeTimer::onAdd();
    startClock("StageBossModeTimer", kBossSeconds, true, [this] { failEffect(); });
}

void StageBossTimer::onLastSeconds() {
    events::post(events::warningTag);
}

void StageBossTimer::failEffect() {
    constexpr uint64_t kStanding = object_flag::kInUse | object_flag::kTargetable;
    const bool isMonsterLeft = isAnyoneThere("BossObject", kStanding) ||
                               isAnyoneThere("EliteMobObject", kStanding) ||
                               isAnyoneThere("NormalMobObject", kStanding);
    // With nobody left on one side, that has its own end.
    if (!isMonsterLeft || !isAnyoneThere("HeroObject", object_flag::kInUse)) return;
    AudioManager::getInstance()->playSe("SE.Mode.Common.Timer.TimeOut");
    events::post(events::showZoneFail);
}

void TimerDpsDisplay::onEnter() {
    HUD::onEnter();
    // The digits are made once, and the listeners below with them.
    if (digits_) return;
    const engine::Size size = SceneHudManager::getInstance()->getPlayGameHudSize();
    digits_ = TimerDigits::create();
    digits_->setPosition(size.width * 0.5f + 30, size.height * 0.7f);
    digits_->setVisible(false);
    addChild(digits_);
    // What is caught in a treasure falls towards the player.
    GameController* const game = GameController::getInstance();
    if (game->getPlayModeType() == PlayModeType::Event)
        game->coinTarget = {VisibleRect::center().x, 0};
    events::hear(events::stageBossStart, this,
                 [this](PlayMode* mode) { start(mode, StageBossTimer::create()); });
    // Without a mode, or with one that makes no timer, the start only clears the display.
    events::hear(events::eventStart, this,
                 [this](PlayMode* mode) { start(mode, mode ? mode->createModeTimer() : nullptr); });
    for (const auto& over : {events::bossClear, events::gotoLastStage, events::zoneRestart})
        events::hear(over, this, [this] { reset(); });
    events::hear(events::giveUp, this, [this] { end(); });
}

void TimerDpsDisplay::start(PlayMode* mode, ModeTimer* timer) {
    mode_ = mode;
    reset();
    if (timer) changeModeTimer(timer);
}

void TimerDpsDisplay::changeModeTimer(ModeTimer* timer) {
    reset();
    timer->setName("ModeTimerComponent");
    timer_ = timer;
    addComponent(timer);
    digits_->setVisible(true);
}

void TimerDpsDisplay::reset() {
    if (timer_) {
        // timer_ is emptied before end(), so a reset() called from within finds nothing to do; the
        // strong reference keeps the timer alive until it has been removed.
        const engine::Ref<ModeTimer> timer = timer_.get();
        timer_ = {};
        timer->end();
        removeComponent(timer);
    }
    digits_->setVisible(false);
}

void TimerDpsDisplay::end() {
    // The countdown goes first, so that it can't run out while the mode ends its fight.
    reset();
    if (mode_) mode_->end();
}
