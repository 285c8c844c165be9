#pragma once

#include <vector>

#include "battle/GameObject.h"
#include "battle/Stage.h"

// A ball of light that flies to a button. It has no look yet and isn't pooled, so none appears.
class EnergyBallObject : public GameObject {};

// Throws such a ball from a place on the ground to one of the screen's skill buttons, whichever
// chance picks. The spirit's button ("wisp") and empty ones ("none" or no name) get none.
class EnergyBallMaker : public StagePart<EnergyBallMaker> {
public:
    void setActiveSkillButtonList(const std::vector<engine::Node*>& buttons);
    void spawn(engine::Vec2 position);

private:
    std::vector<engine::Weak<engine::Node>> buttons_;
};
