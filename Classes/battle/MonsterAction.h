#pragma once

#include <string_view>

#include "app/GameComponent.h"
#include "battle/Fsm.h"

class MobObject;

namespace component {

// Plays what happens to a monster: motions, the sounds of coming and dying. It is in one state at a
// time; "idle" tells it that its motion is over, which a dying one ignores.
class MonsterAction : public GameComponent {
public:
    enum ActionState {
        Null = 0,
        Pooled = fsm::code("emtp"),
        Spawning = fsm::code("spwn"),
        Idle = fsm::code("idle"),
        Attacking = fsm::code("atck"),
        Struck = fsm::code("hit_"),
        Dying = fsm::code("deth")
    };

    static MonsterAction* create() { return engine::create<MonsterAction>(); }
    void onAdd() override;
    void state(std::string_view name);  // one that it doesn't know changes nothing
    int getState() const { return states_.top(); }

private:
    struct Transition {
        ActionState state;
        int trigger;
        void (MonsterAction::*play)();
    };
    static const Transition kTransitions[];

    void playSpawn();
    void playIdle();
    void playAttack();
    void playHit();
    void playDeath();

    MobObject* monster_ = nullptr;  // the owner
    fsm::stack states_{Null};
};

}  // namespace component
