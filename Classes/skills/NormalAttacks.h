#pragma once

#include "battle/BasicSkill.h"

// The plain blows that heroes and monsters deal all the time. Content says which of the two a
// fighter has; its owner's own part says when it comes.
//
// The blow lands a moment after the motion has begun. Until then it waits among the owner's
// actions, so that it falls with him; whoever was aimed at last takes it.
class NormalAttack : public BasicSkill {
public:
    void initalize() override { *target_ = nullptr; }
    void onSkill(GameObject* = nullptr) override;  // chooses its target itself
    void stop() override { stopOwner(); }

protected:
    virtual void attack(GameObject& owner, const GameObject& target) = 0;
    engine::Action* blow() const;

private:
    // Shared with the blows that are under way, which find it gone when the skill was replaced.
    std::shared_ptr<GameObject*> target_ = std::make_shared<GameObject*>(nullptr);
};

// Darts to the target, strikes and darts back.
class DashSkill : public NormalAttack {
    void attack(GameObject& owner, const GameObject& target) override;
};

// Strikes from where it stands; nothing flies.
class CastingSkill : public NormalAttack {
    void attack(GameObject& owner, const GameObject& target) override;
};
