/*
 * Level-ups and build-ups that name this hero set one flag, which the next stage clear, zone
 * restart or return to the last stage spends on the LevelUp figure.
 */
#include "battle/HeroLevel.h"

#include "battle/HeroObject.h"
#include "battle/Motions.h"

void HeroLevel::onAdd() {
    GameComponent::onAdd();
    hero_ = dynamic_cast<HeroObject*>(owner());
    for (const auto* event : {&events::heroLevelUp, &events::heroBuildUp})
        hear(*event, [this](GameObject* grown) { checkTarget(grown); });
    for (const auto* event : {&events::stageClear, &events::zoneRestart, &events::gotoLastStage})
        hear(*event, [this] { setLevelup(); });
}

void HeroLevel::checkTarget(const GameObject* grown) {
    if (grown == hero_) pending_ = true;
}

void HeroLevel::setLevelup() {
    // Reading clears the flag: three level-ups give one light.
    if (std::exchange(pending_, false))
        motions::playOnly(hero_->figure(HeroObject::Figure::LevelUp));
}
