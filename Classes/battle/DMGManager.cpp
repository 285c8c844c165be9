/*
 * Turns a strike or a healing into an amount, a number on show and a call on the target. `damage`
 * goes through `getElementDamage`, `isCritical` and `getCriticalDamage` in that order, since each
 * works on the result of the one before; `heal` starts from the plain attack value. The listeners
 * from `init` keep `weakTime_`, which `isFeverTap` reads to settle both the roll and its factor.
 */
#include "battle/DMGManager.h"

#include <algorithm>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "battle/GameObjectCache.h"
#include "engine/base/Random.h"
#include "ui/CustomActions.h"

namespace {

constexpr int kWhole = 10000;

// The attacker's class goes before the target's side: a tap on a monster is `Tap`, not
// `OnMonster`.
ScoreObject::ScoreType typeOf(const GameObject& attacker, const GameObject& target) {
    using Type = ScoreObject::ScoreType;
    switch (attacker.getClassType()) {
        case class_type::kSkill13:
            return Type::Skill13;
        case class_type::kSkill14:
            return Type::Skill14;
        case class_type::kSkill15:
            return Type::Skill15;
        case class_type::kSkill16:
            return Type::Skill16;
        case class_type::kTap:
            return Type::Tap;
    }
    return target.getIdentityType() == IdentityType::Monster ? Type::OnMonster : Type::OnHero;
}

// Only the target's state counts. An attacker that is dead or no longer in use can still strike or
// heal, as long as the pointer is there.
bool isThere(const GameObject* attacker, const GameObject* target) {
    return attacker && target && target->getActiveType() != active_type::kDead &&
           target->has(object_flag::kInUse);
}

// A free number, or null when all are in the air.
ScoreObject* freeNumber() {
    return dynamic_cast<ScoreObject*>(
        GameObjectCache::getInstance()->getCacheObject("ScoreObject"));
}

}  // namespace

void DMGManager::init() {
    listeners_[0] =
        events::hear(events::weakTimeStart, events::kAfterNodes, [this] { weakTime_ = true; });
    listeners_[1] =
        events::hear(events::weakTimeEnd, events::kAfterNodes, [this] { weakTime_ = false; });
}

// The listeners hold `this`, so they must go before the object does. Without `init` they are null,
// hence the check.
DMGManager::~DMGManager() {
    for (const auto& listener : listeners_)
        if (listener) engine::Events::instance().remove(listener);
}

bool DMGManager::isFeverTap(const GameObject& attacker) const {
    return weakTime_ && attacker.getIdentityType() == IdentityType::Player &&
           attacker.getClassType() == class_type::kTap;
}

// A tap ignores defence, a plain attack meets it on each target, and an elemental one only where
// the target's own element is the same. With attack 500 and a DR of 2000 the reduction is 500 *
// 2000 / 10000 = 100, which leaves 400.
BigInteger DMGManager::getElementDamage(const GameObject& attacker,
                                        const GameObject& target) const {
    const BigInteger& attack = attacker.getAD();
    const bool isPlain = attacker.getAT() == ElementType::Normal;
    if (attacker.getClassType() == class_type::kTap) return attack;
    if (!isPlain && attacker.getAT() != target.getDT()) return attack;
    const BigInteger reduction = attack * BigInteger(target.getStat()->getDR()) / kWhole;
    // A reduction below 1 counts as none, so a negative DR cannot raise the damage.
    return reduction < BigInteger::ONE ? attack : attack - reduction;
}

bool DMGManager::isCritical(const GameObject& attacker) const {
    if (isFeverTap(attacker)) return true;
    // The roll lies in 1 to 10000, so a CR of 0 never passes, 10000 always does, and 2500 passes
    // on rolls 1 to 2500.
    const int roll = engine::random::integer(0, 2147483647) % kWhole + 1;
    return attacker.getStat()->getCR() >= roll;
}

BigInteger DMGManager::getCriticalDamage(const GameObject& attacker,
                                         const BigInteger& amount) const {
    if (isFeverTap(attacker)) return amount * BigInteger(2);
    // A rate of the whole, not an extra: a CD of 15000 turns 200 into 300.
    return attacker.getStat()->getCD() * amount / kWhole;
}

void DMGManager::damage(GameObject* attacker, GameObject* target) {
    if (!isThere(attacker, target) || target->getHolyMode()) return;
    BigInteger amount = getElementDamage(*attacker, *target);
    // Must be settled before the critical factor changes `amount`, or a critical hit would look
    // resisted.
    const bool resisted = attacker->getAT() != ElementType::Normal && amount != attacker->getAD();
    const bool critical = isCritical(*attacker);
    if (critical) {
        amount = getCriticalDamage(*attacker, amount);
        target->shakeStage(0.3f, 3, 5);
        target->runAction(NoiseShake::create(0.3f, 3, 5));
        AudioManager::getInstance()->playSe("SE.Char.Common.Critical01");
    }
    // A defence above the whole would heal.
    if (amount < BigInteger::ZERO) amount = BigInteger::ZERO;

    ScoreObject* const number = freeNumber();
    if (number && GameController::getInstance()->getPlayModeType() != PlayModeType::Event) {
        number->showDamage(*target, amount, typeOf(*attacker, *target), critical, resisted);
        // Before the effect that struck, which would cover it until it has faded.
        if (attacker->getObjectType() == ObjectType::Effect)
            number->setZ(std::max(number->z(), attacker->z() + 1));
    }
    // Outside the condition above: the hit counts even when no number is free or the mode shows
    // none.
    target->damage(amount);
}

void DMGManager::heal(GameObject* healer, GameObject* target) {
    if (!isThere(healer, target)) return;
    BigInteger amount = healer->getAD();
    const bool critical = isCritical(*healer);
    // Reckoned here and not by `getCriticalDamage`, so the fever factor stays out of healing.
    if (critical) amount = healer->getStat()->getCD() * amount / kWhole;
    if (ScoreObject* number = freeNumber()) number->showHeal(*target, amount, critical);
    target->heal(amount);
}
