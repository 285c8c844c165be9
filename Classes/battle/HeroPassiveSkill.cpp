/*
 * Times a hero's basic attack. update() gathers time only while he is targetable, alive and the
 * game is playing, and fires the skill when the first delay, later the interval, has passed.
 * load() needs the hero's stats and passive skill to be set.
 */
#include "battle/HeroPassiveSkill.h"

#include "app/GameController.h"
#include "battle/HeroObject.h"
#include "engine/base/Random.h"
#include "stats/StatController.h"

void HeroPassiveSkill::onAdd() {
    GameComponent::onAdd();
    hero_ = dynamic_cast<HeroObject*>(owner());
    for (const auto* event : {&events::stageClear, &events::buffSpeedUp, &events::buffAllSleep})
        addComponentEventListener(
            events::hear(*event, events::kAfterNodes, [this] { loadAttackSpeed(); }));
}

void HeroPassiveSkill::onRemove() {
    skill_.reset();
    GameComponent::onRemove();
}

void HeroPassiveSkill::load() {
    loadAttackSpeed();
    skill_ = SkillFactory::create(hero_->getPassiveSkill());
    skill_->setOwner(hero_);
}

void HeroPassiveSkill::loadInterval() {
    const int basic = StatController::getInstance()->getBasicValue(stat_kind::AS).to_number();
    // A basic value of 40000 and an AS of 10000 give 3 seconds, or 1.5 at speed rate 2.
    interval_ = static_cast<float>(basic - hero_->getStat()->getAS()) * 0.0001f /
                GameController::getInstance()->getSpeedRate();
}

void HeroPassiveSkill::loadAttackSpeed() {
    loadInterval();
    const float chance = static_cast<float>(engine::random::rand()) * 0x1p-31f * 100;
    // A chance of 0 gives 1.5 seconds, 50 gives 3.5 and 100 gives 5.5, each divided by the speed
    // rate.
    firstDelay_ = (150 + 4 * chance) / 100 / GameController::getInstance()->getSpeedRate();
}

void HeroPassiveSkill::update(float dt) {
    if (!hero_->has(object_flag::kTargetable) || hero_->has(object_flag::kDead) ||
        !GameController::getInstance()->isPlaying())
        return;
    elapsed_ += dt;
    if (elapsed_ <= (firstDelay_ > 0 ? firstDelay_ : interval_)) return;
    firstDelay_ = 0;
    elapsed_ = 0;
    if (skill_) skill_->onSkill();
}
