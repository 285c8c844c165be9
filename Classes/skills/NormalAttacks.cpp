/*
 * Picks the target that draws the most aggro and plays the attacker's motion, with the damage as
 * one step in its action sequence. The target sits in a shared slot that is read only when the
 * blow lands.
 */
#include "skills/NormalAttacks.h"

#include "app/GameController.h"
#include "battle/DMGManager.h"
#include "battle/GameObjectCache.h"
#include "engine/actions/Action.h"

using namespace engine::actions;

namespace {

constexpr float kReach = 150;  // how far before the target the attacker stops
constexpr float kDashTime = 0.2f, kStayTime = 0.275f, kCastTime = 0.2f;

}  // namespace

void NormalAttack::onSkill(GameObject*) {
    GameObject* const owner = getOwner();
    if (!owner || !GameController::getInstance()->isPlaying()) return;
    *target_ = findAggroTarget(otherSide());
    if (!isNobody(*target_)) attack(*owner, **target_);
}

engine::Action* NormalAttack::blow() const {
    return call([owner = getOwner(), aimedAt = std::weak_ptr(target_)] {
        if (const auto target = aimedAt.lock()) DMGManager::getInstance()->damage(owner, *target);
    });
}

void DashSkill::attack(GameObject& owner, const GameObject& target) {
    const bool fromLeft = owner.getIdentityType() == IdentityType::Player;
    // Players stop on the left of the target, others on the right: for a target at x 500 that is
    // 350 or 650.
    const engine::Vec2 before = target.position() + engine::Vec2{fromLeft ? -kReach : kReach, 0};
    // The blow lands after 0.2 seconds; the whole dash takes 0.675.
    owner.runAction(sequence({easeQuinticOut(moveTo(kDashTime, before)), blow(), delay(kStayTime),
                              easeQuinticOut(moveTo(kDashTime, owner.getSpawnLocation()))}));
    owner.state("attack");
}

void CastingSkill::attack(GameObject& owner, const GameObject&) {
    owner.state("attack");
    owner.runAction(sequence({delay(kCastTime), blow()}));
}
