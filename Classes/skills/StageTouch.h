#pragma once

#include "app/GameComponent.h"
#include "engine/actions/Action.h"
#include "skills/Tap.h"

// Turns taps on the ground into blows, and taps by itself while the player's buff for that runs.
// Then the player's own taps only move the spirit. A part of the stage, named "StageTouch".
class StageTouch : public GameComponent {
public:
    static StageTouch* create() { return engine::create<StageTouch>(); }
    void onAdd() override;
    void onRemove() override;

    void launchSkill();
    void setTouchLock(bool locked) { locked_ = locked; }  // while a title covers the ground
    void startAutoLunching();
    void stopAutoLunching();

private:
    bool canStrike() const;
    void tick();

    Stage* stage_ = nullptr;  // the owner
    std::unique_ptr<BasicSkill> tap_;
    bool locked_ = false;
    int ticks_ = 0;                     // since the last automatic tap
    engine::Ref<engine::Action> auto_;  // runs on the stage
};
