#pragma once

#include "battle/GameObject.h"

namespace engine {
class Skeleton;
class Label;
}  // namespace engine
class DamageEffect;

// The number that jumps off whoever was hit or healed. Colour and size tell who was hit, by what,
// and how hard. Thirty wait in the pool; without a free one the hit counts all the same.
class ScoreObject : public GameObject {
public:
    enum class ScoreType {
        OnHero = 1,
        OnMonster = 2,
        Tap = 3,
        Skill13 = 4,  // by the four kinds of hero skills
        Skill14 = 5,
        Skill15 = 6,
        Skill16 = 7
    };

    bool init() override;
    void reset() override;
    // `resisted`: the target's defence has the attack's element.
    void showDamage(const GameObject& target, const BigInteger& amount, ScoreType type,
                    bool critical, bool resisted);
    void showHeal(const GameObject& target, const BigInteger& amount, bool critical);

private:
    // How many others jump off the same target at the same moment.
    int showNumber(const GameObject& target, const BigInteger& amount);

    const GameObject* target_ = nullptr;  // only to be compared
    int64_t frame_ = 0;
    DamageEffect* effect_ = nullptr;  // children
    engine::Label* label_ = nullptr;
};
