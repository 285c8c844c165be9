#pragma once

#include "engine/scene/Node.h"

// The battle's ground, as parts outside the battle see it. The stage layer is one.
class Stage : public engine::Layer {
public:
    // Whether a living monster stands there that can be hit: a battle unit that is targetable, not
    // on the player's side and not dead.
    virtual bool isStageMonster() const = 0;
};
