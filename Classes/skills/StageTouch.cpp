/*
 * Passes the stage's touch event on to the tap skill, or taps by a repeating action on the stage
 * instead. Buff events start and stop that action, and while auto_ holds it launchSkill ignores
 * touches. Both ways ask canStrike first, so a lock holds back the player's blows and the
 * automatic ones alike.
 */
#include "skills/StageTouch.h"

#include "app/GameController.h"
#include "skills/BuffController.h"

namespace {

constexpr float kTick = 0.075f, kPause = 0.15f;  // of the game's seconds between automatic taps
constexpr int kAutoTap = 2;

}  // namespace

void StageTouch::onAdd() {
    GameComponent::onAdd();
    stage_ = dynamic_cast<Stage*>(owner());
    tap_ = SkillFactory::create(TapSkill::kID);
    tap_->setStage(stage_);
    // After the stage's other parts and after those who show the tap.
    const auto hear = [this](const events::Plain& event, std::function<void()> call) {
        addComponentEventListener(events::hear(event, events::kAfterNodes, std::move(call)));
    };
    hear(events::stageTouch, [this] { launchSkill(); });
    hear(events::lockTapAttack, [this] { setTouchLock(true); });
    hear(events::freeTapAttack, [this] { setTouchLock(false); });
    hear(events::buffAutoTap, [this] {
        const BuffTimerObject* timer = BuffController::getInstance()->FinderTimer(kAutoTap);
        timer && timer->getActive() ? startAutoLunching() : stopAutoLunching();
    });
    hear(events::buffAllSleep, [this] { stopAutoLunching(); });
}

void StageTouch::onRemove() {
    // Has to come before stage_ is cleared: the action runs on the stage and calls into this
    // object.
    stopAutoLunching();
    stage_ = nullptr;
    GameComponent::onRemove();
}

bool StageTouch::canStrike() const {
    return !locked_ && GameController::getInstance()->isStageMonster();
}

void StageTouch::launchSkill() {
    if (!auto_ && canStrike()) tap_->onSkill();
}

void StageTouch::startAutoLunching() {
    if (!stage_ || !GameController::getInstance()->isOnRoad()) return;
    stopAutoLunching();
    ticks_ = 1;
    using namespace engine::actions;
    auto_ = repeatForever(sequence({delay(kTick), call([this] { tick(); })}));
    stage_->runAction(auto_);
}

void StageTouch::stopAutoLunching() {
    if (auto_ && stage_) stage_->stopAction(auto_);
    auto_ = nullptr;
}

void StageTouch::tick() {
    const GameController& game = *GameController::getInstance();
    // At speed rate 1 the first tick gives 0.075 and waits, the second gives 0.15 and taps; at
    // rate 2 each tick taps.
    if (game.getSpeedRate() * kTick * static_cast<float>(ticks_) < kPause) {
        ++ticks_;
        return;
    }
    // Counted anew even when no blow follows, so missed taps are not saved up.
    ticks_ = 1;
    if (!game.isPlaying() || !canStrike()) return;
    tap_->onSkill();
    // This object hears the event too, but auto_ is set, so no second blow comes of it.
    events::post(events::stageTouch);  // for those who show it
}
