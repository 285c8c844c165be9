#pragma once

#include <string_view>

#include "battle/GameObject.h"

class HeroObject;

// Puts fighters on the ground, for the road and for every side battle: takes them from their pools,
// arms them and leads them to their places, which the mode under way has. They come when they are
// called (`spawn`).
namespace lineup {

// Any free one of a pool, from now on claimed; null when everyone is out.
GameObject* take(std::string_view pool);

struct Strength {
    BigInteger health, attack;
    int speed = 0, defence = 0;
    ElementType attackElement = ElementType::Normal, defenceElement = ElementType::Normal;
};
void arm(GameObject& monster, const Strength& strength);

void stand(GameObject& monster, int slot);  // from 1
void standInMiddle(GameObject& master);
// A hero goes there at once. Null for one that isn't there, or without a place.
HeroObject* standHero(int heroId, int slot);

}  // namespace lineup
