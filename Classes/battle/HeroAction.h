#pragma once

#include "battle/FighterAction.h"

namespace engine {
class Skeleton;
}
class HeroObject;

// Plays what happens to a hero: motions, sounds, and what goes with them, such as that a dying hero
// can't be hit any more.
//
// After a stage was lost the party is holy: no hit counts until a hero has risen and ceased to
// shine.
class HeroAction : public FighterAction<HeroAction> {
public:
    enum ActionState {
        Spawning = fsm::code("spwn"),
        Idle = fsm::code("idle"),
        Attacking = fsm::code("atck"),
        Struck = fsm::code("hitt"),
        Dying = fsm::code("deth"),
        Tomb = fsm::code("tomb"),
        Rising = fsm::code("rgen"),
        Running = fsm::code("run"),
        Stopped = fsm::code("stop"),
        Active = fsm::code("actv")
    };

    static HeroAction* create() { return engine::create<HeroAction>(); }
    void onAdd() override;

private:
    void playSpawn();
    void playIdle();
    void playReady();  // he has arrived
    void playAttack();
    void playHit();
    void playDeath();
    void playTomb() { playTombstone(true); }
    void playRegen();
    void playRun();
    void playStop();
    void playTombstone(bool show);  // instead of the body
    void playHolyMode();
    void hideHolyMode();
    void stopHolyMode();
    void setVisibleMotion(bool visible);
    bool getVisibleMotion() const;

    HeroObject* hero_ = nullptr;        // the owner
    engine::Skeleton* holy_ = nullptr;  // his child, made when first needed
    bool holyPending_ = false;          // he is holy and has not shone yet
};
