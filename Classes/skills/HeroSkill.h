#pragma once

#include <span>

#include "battle/BasicSkill.h"
#include "engine/base/Object.h"

class SkillObject;

// How one of the big skills finds its targets and its place.
struct HeroSkillKind {
    enum class Aim {
        Field,  // all of them, in the middle of the ground
        One,    // whom everybody attacks first, where he came to stand
        Line,   // those of one line
        Weakest
    };
    int id;  // 0: no row of content asks for it
    const char* name;
    Aim aim;
    bool helps = false;  // its own side, by healing or a shield
    bool shields = false;
};

// A hero's big skill, which the player launches. What it looks and sounds like, and how strong it
// is, stand in its two rows; whom it reaches stands in the table of kinds.
//
// Its effect is made by `initalize` and serves every launch. Without rows or figure the skill does
// nothing.
class HeroSkill : public BasicSkill {
public:
    explicit HeroSkill(const HeroSkillKind& kind) : kind_(kind) {}
    static std::span<const HeroSkillKind> kinds();

    void initalize() override;
    // For null or the owner the strength is taken anew, else it is that of the last launch.
    void onSkill(GameObject* target = nullptr) override;
    void stop() override { stopOwner(); }

    SkillObject* getSkillObject() const { return effect_.get(); }

private:
    BigInteger strength() const;
    engine::Vec2 aim(SkillObject& effect);
    std::string drawAnimation() const;

    const HeroSkillKind& kind_;
    engine::Weak<SkillObject> effect_;  // the stage's
};
