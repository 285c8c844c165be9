#pragma once

#include <vector>

#include "modes/EventModeBase.h"

class ComboLabel;
class RubyMobObject;

namespace engine {
class Skeleton;
}

// The treasure of rubies. Crows cross a ring that never moves, and two little fires below take
// turns to shoot: whoever is in the ring is hit. The longer the row of hits, the smaller the ring;
// from half of all crows on each of them pays fivefold. A miss, or a crow that gets away, ends the
// row and nothing else. There is no clock.
class ModeRubyDungeon : public EventModeBase {
public:
    ModeRubyDungeon() : EventModeBase(TreasureKind::Ruby) {}

protected:
    void build() override;
    void tap() override;
    void step(float dt) override;
    void finish() override;

private:
    void spawn(float dt);
    void fly(float dt);
    void shoot(int combo);
    void setComboEvent(int hits);
    void setCrossHairScale(int combo);
    engine::Rect ring() const;
    void count(int crows);  // that won't come again
    void endIfLast();
    int half() const;

    std::vector<RubyMobObject*> mobs_;  // children, like all below
    engine::ImageView* crossHair_ = nullptr;
    engine::Skeleton* wisps_[2] = {};
    ComboLabel* label_ = nullptr;
    int remaining_ = 0;  // crows that have yet to come
    int gone_ = 0, combo_ = 0, shots_ = 0;
    float interval_ = 0, elapsed_ = 0;
    float ringScale_ = 1;  // at rest
};
