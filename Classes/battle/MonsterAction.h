#pragma once

#include "battle/FighterAction.h"

class MobObject;

namespace component {

// Plays what happens to a monster: motions, the sounds of coming and dying.
class MonsterAction : public FighterAction<MonsterAction> {
public:
    enum ActionState {
        Pooled = fsm::code("emtp"),
        Spawning = fsm::code("spwn"),
        Idle = fsm::code("idle"),
        Attacking = fsm::code("atck"),
        Struck = fsm::code("hit_"),
        Dying = fsm::code("deth")
    };

    static MonsterAction* create() { return engine::create<MonsterAction>(); }
    void onAdd() override;
    void state(std::string_view name);

private:
    void playSpawn();
    void playIdle();
    void playAttack();
    void playHit();
    void playDeath();
    void playSmoke();  // a master's dust, whatever he does

    MobObject* monster_ = nullptr;  // the owner
};

}  // namespace component
