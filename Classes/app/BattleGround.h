#pragma once

#include "engine/scene/Node.h"

// The battle's ground, as the game's state sees it. `Stage` is the one there is.
class BattleGround : public engine::Layer {
public:
    // Whether a living monster stands there that can be hit: a battle unit that is targetable, not
    // on the player's side and not dead.
    virtual bool isStageMonster() const = 0;
};
