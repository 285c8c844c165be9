/*
 * Turns the names of a monster's states into motions, sounds and flags on the monster.
 * `MobObject::state` sends the names in, and the end of a motion goes back to
 * `MobObject::onMotionEnd`, which asks for the next state. Where "spawn" or "death" has no motion,
 * this class calls `onMotionEnd` itself, so that the monster's life goes on.
 */
#include "battle/MonsterAction.h"

#include "app/AudioManager.h"
#include "battle/MobObject.h"
#include "battle/Motions.h"

namespace component {

void MonsterAction::onAdd() {
    GameComponent::onAdd();
    monster_ = dynamic_cast<MobObject*>(owner());
    static constexpr Message kMessages[] = {
        {"empty", Pooled}, {"spawn", Spawning}, {"attack", Attacking},
        {"hit", Struck},   {"death", Dying},
    };
    static constexpr Transition kTransitions[] = {
        {Idle, fsm::kInit, &MonsterAction::playIdle},
        {Spawning, fsm::kInit, &MonsterAction::playSpawn},
        {Spawning, Idle, &MonsterAction::playIdle},
        {Attacking, fsm::kInit, &MonsterAction::playAttack},
        {Attacking, Idle, &MonsterAction::playIdle},
        {Struck, fsm::kInit, &MonsterAction::playHit},
        {Struck, Idle, &MonsterAction::playIdle},
        {Dying, fsm::kInit, &MonsterAction::playDeath},
    };
    learn(kMessages, kTransitions);
}

void MonsterAction::state(std::string_view name) {
    // Smoke is no state of its own: it goes past the state machine, so the body's motion and state
    // stay as they are.
    name == "smoke" ? playSmoke() : FighterAction::state(name);
}

void MonsterAction::playSpawn() {
    if (!(monster_->getClassType() & class_type::kMute))
        AudioManager::getInstance()->playSe("SE.Char.Mob.Normal.Spawn01");
    monster_->set(object_flag::kInUse);
    // Without such a motion it is there at once.
    if (!motions::play(monster_->body(), "spawn")) monster_->onMotionEnd("spawn");
}

void MonsterAction::playIdle() {
    // From here on blows show their "hit" motion again.
    monster_->clear(object_flag::kAttacking);
    motions::play(monster_->body(), "idle", true);
}

void MonsterAction::playAttack() {
    monster_->set(object_flag::kAttacking);
    motions::strike(monster_->body());
}

// A blow doesn't break off an attack or a death. The motion that is running goes on, and its end
// leads to "idle" or to the pool.
void MonsterAction::playHit() {
    if (!monster_->hasAny(object_flag::kAttacking | object_flag::kDead))
        motions::play(monster_->body(), "hit");
}

void MonsterAction::playDeath() {
    if (!(monster_->getClassType() & class_type::kMute))
        AudioManager::getInstance()->playSe("SE.Char.Mob.Normal.Death01");
    monster_->set(object_flag::kDead);
    // Without this call a figure that has no "death" motion would never be reset to its pool.
    if (!motions::play(monster_->body(), "death")) monster_->onMotionEnd("death");
}

void MonsterAction::playSmoke() {
    motions::playOnly(monster_->smoke());
}

}  // namespace component
