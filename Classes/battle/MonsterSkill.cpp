/*
 * Counts the time between a monster's blows and launches its skill when it is due. `loadSkill`
 * makes the skill and `loadAttackSpeed` the waiting times; `update` then uses the first delay once
 * and the interval after it. A change of game speed calls `loadAttackSpeed` again.
 */
#include "battle/MonsterSkill.h"

#include <algorithm>
#include <string_view>

#include "app/GameController.h"
#include "battle/BasicSkill.h"
#include "engine/base/Random.h"
#include "stats/StatController.h"

MonsterSkill::~MonsterSkill() = default;

void MonsterSkill::onAdd() {
    GameComponent::onAdd();
    monster_ = dynamic_cast<GameObject*>(owner());
    hear(events::buffSpeedUp, [this] { loadAttackSpeed(); });
    hear(events::buffAllSleep, [this] { loadAttackSpeed(); });
}

void MonsterSkill::onRemove() {
    skill_.reset();
    monster_ = nullptr;
    GameComponent::onRemove();
}

bool MonsterSkill::serialize(void* message) {
    // A null message becomes an empty name, which matches none of the commands.
    const std::string_view name = message ? static_cast<const char*>(message) : "";
    if (name == "load.skill") loadSkill();
    if (name == "load.speed") loadAttackSpeed();
    if (name == "stop") stop();
    return true;
}

void MonsterSkill::loadSkill() {
    if (!monster_) return;
    skill_ = SkillFactory::create(monster_->getActiveSkill());
    skill_->setOwner(monster_);
}

void MonsterSkill::loadAttackSpeed() {
    if (!monster_) return;
    constexpr float kSecond = 10000;
    constexpr float kShortest = 2;  // not even a faster game makes monsters strike more often
    const float speed = GameController::getInstance()->getSpeedRate();
    const int basic = StatController::getInstance()->getBasicValue(stat_kind::AS).to_number();
    const int faster = monster_->getStat()->getAS();
    // With a basic value of 30000 and 5000 from the monster, the interval is 2.5 s at speed 1; at
    // speed 2 it would be 1.25 s and is raised to 2.
    interval_ = std::max(static_cast<float>(basic - faster) / kSecond / speed, kShortest);
    const float wait = static_cast<float>(engine::random::real()) * static_cast<float>(basic);
    // The first delay has no such lower limit: 30000 and a draw of 0.5 give 2 s, or 1 s at speed
    // 2.
    firstDelay_ = (0.5f + wait / kSecond) / speed;
}

void MonsterSkill::update(float dt) {
    if (!monster_ || !monster_->has(object_flag::kTargetable) || monster_->has(object_flag::kDead))
        return;
    elapsed_ += dt;
    if (elapsed_ <= (firstDelay_ > 0 ? firstDelay_ : interval_)) return;
    // Both are cleared before the launch, so a delay drawn anew during the skill is kept.
    firstDelay_ = 0;
    elapsed_ = 0;
    launchSkill();
}

void MonsterSkill::launchSkill() {
    if (skill_) skill_->onSkill();
}

void MonsterSkill::stop() {
    if (skill_) skill_->stop();
}
