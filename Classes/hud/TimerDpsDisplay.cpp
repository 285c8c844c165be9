#include "hud/TimerDpsDisplay.h"

#include <algorithm>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "battle/GameObjectCache.h"
#include "battle/ObjectTimer.h"
#include "engine/base/Text.h"
#include "play/PlayMode.h"
#include "ui/SceneHudManager.h"

namespace {

constexpr float kBossSeconds = 30;
constexpr float kLastSeconds = 10;
constexpr float kTick = 0.1f;

constexpr engine::Size kDigit{65, 84};
struct Look {
    const char *digits, *colon;
};
constexpr Look kYellow{"res/local/sprite/charmap_dot.png",
                       "res/dev/ui/common/font/img/img_yellow_colron.png"};
constexpr Look kRed{"res/local/sprite/charmap_dot_red.png",
                    "res/dev/ui/common/font/img/img_red_colron.png"};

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
    showTime();
    clock->start();
}

void ModeTimer::stopClock() {
    if (!clock_) return;
    clock_->stop();
    clock_->removeFromParent();
}

void ModeTimer::showTime() {
    if (left_ < kLastSeconds && !std::exchange(warned_, true)) {
        display()->warrningTimer();
        onLastSeconds();
    }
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
    GameController::getInstance()->pause();
    AudioManager::getInstance()->playSe("SE.Mode.Common.Timer.TimeOut");
    events::post(events::showZoneFail);
}

void TimerDpsDisplay::onEnter() {
    HUD::onEnter();
    if (colon_) return;
    addTimerLable();
    setVisibleTimer(false);
    events::hear(events::stageBossStart, this, [this](PlayMode* mode) {
        mode_ = mode;
        changeModeTimer(StageBossTimer::create());
    });
    for (const auto& over : {events::bossClear, events::gotoLastStage, events::zoneRestart})
        events::hear(over, this, [this] { reset(); });
    events::hear(events::giveUp, this, [this] { end(); });
}

void TimerDpsDisplay::addTimerLable() {
    const engine::Size size = SceneHudManager::getInstance()->getPlayGameHudSize();
    colon_ = engine::Sprite::createWithFrame(kYellow.colon);
    colon_->setScale(0.5f);
    colon_->setPosition(size.width * 0.5f + 30, size.height * 0.7f);
    addChild(colon_);
    const auto addDigits = [this](float scale, engine::Vec2 anchor, float x) {
        auto* digits = engine::CharacterMapLabel::create(kYellow.digits, kDigit, '0');
        digits->setScale(scale);
        digits->setAnchor(anchor);
        digits->setPosition(x, 0);
        colon_->addChild(digits);
        return digits;
    };
    seconds_ = addDigits(2.0f, {1, 0}, 0);
    tenths_ = addDigits(1.5f, {0, 0}, colon_->size().width);
}

void TimerDpsDisplay::changeModeTimer(ModeTimer* timer) {
    reset();
    timer->setName("ModeTimerComponent");
    timer_ = timer;
    addComponent(timer);
    setVisibleTimer(true);
}

void TimerDpsDisplay::setStringTime(float seconds) {
    const int whole = static_cast<int>(seconds);
    const int tenth = static_cast<int>((seconds - static_cast<float>(whole)) * 10);
    if (std::exchange(shown_, whole * 10 + tenth) == whole * 10 + tenth) return;
    seconds_->setText(engine::format("%d", whole));
    tenths_->setText(engine::format("%d", tenth));
}

void TimerDpsDisplay::setTimerFontColor(bool red) {
    const Look& look = red ? kRed : kYellow;
    seconds_->setPicture(look.digits);
    tenths_->setPicture(look.digits);
    colon_->setFrame(look.colon);
}

void TimerDpsDisplay::warrningTimer() {
    setTimerFontColor(true);
}

void TimerDpsDisplay::reset() {
    if (timer_) {
        const engine::Ref<ModeTimer> timer = timer_.get();
        timer_ = {};
        timer->end();
        removeComponent(timer);
    }
    setVisibleTimer(false);
    setTimerFontColor(false);
    setStringTime(0);
}

void TimerDpsDisplay::end() {
    reset();
    if (mode_) mode_->end();
}
