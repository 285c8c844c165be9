#pragma once

#include "battle/GameObject.h"

namespace engine {
class Skeleton;
}

// What is seen of a skill: a figure that plays on the ground and, at the moments which its
// animation marks, strikes, heals or shields. So the animation says how often and how hard, and the
// skill how strong one whole strike is.
//
// A skill makes it once and shows it each time it fires; in between it waits hidden, off the
// ground. The stage owns it.
class SkillObject : public GameObject {
public:
    // What the marks named "damage" do.
    enum class Effect { Damage, Heal, Shield };
    static Effect effectOf(std::string_view kind);  // "heal", "shield", any other: damage

    static SkillObject* create(const std::string& motion, Effect effect) {
        return engine::create<SkillObject>(motion, effect);
    }
    using GameObject::init;
    bool init(const std::string& motion, Effect effect);

    void setBaseDamage(const BigInteger& amount) { baseDamage_ = amount; }
    const BigInteger& getBaseDamage() const { return baseDamage_; }
    // One more target, until the end of the showing.
    void setTarget(GameObject* target);
    // These in place of those before; none changes nothing.
    void setTarget(const std::vector<GameObject*>& targets);

    using GameObject::spawn;
    void spawn(engine::Vec2 place, const std::string& animation);
    void reset() override;

private:
    void onMark(const std::string& name, float share);
    void apply(Effect effect);
    void flareStage() const;

    Effect effect_ = Effect::Damage;
    BigInteger baseDamage_;
    std::vector<GameObject*> targets_;    // the stage's
    engine::Skeleton* figure_ = nullptr;  // a child
};
