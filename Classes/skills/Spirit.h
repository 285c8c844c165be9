#pragma once

#include "engine/scene/Node.h"

namespace engine {
class Skeleton;
}

// The little fire at the lower left of the battle. It throws a flame whenever the player taps the
// ground, whether a blow comes of it or not, and tells tips between the waves.
class Spirit : public engine::Node {
public:
    static Spirit* create() { return engine::create<Spirit>(); }
    bool init() override;
    void onEnter() override;

private:
    void createSpirit();
    void createAttackEffect();
    void playAnimation();
    void addTipViewContainer();

    engine::Skeleton* body_ = nullptr;  // children
    engine::Skeleton* flame_ = nullptr;
};
