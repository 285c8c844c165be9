/*
 * Launches the heroes' big skills from a table that says how each one aims and whether it helps
 * its own side. Preparing a skill loads its rows and puts one effect object on the stage; each
 * launch then gives that object its strength when due, its targets and its place, and spawns it.
 * The preparation has to come first, for a launch without the effect or the rows ends early.
 */
#include "skills/HeroSkill.h"

#include <algorithm>
#include <climits>

#include "battle/GameObjectCache.h"
#include "battle/PositionManager.h"
#include "data/VisibleRect.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "skills/SkillObject.h"
#include "tables/SkillData.h"

namespace {

using Aim = HeroSkillKind::Aim;

// Skills keep references to these entries, so the table must last as long as they do.
constexpr HeroSkillKind kKinds[] = {
    {11000101, "SwordFire", Aim::One},         {11000201, "ArrowShower", Aim::Field},
    {11000301, "DoubleSlash", Aim::One},       {11000401, "DivineStrike", Aim::One},
    {11000501, "LightningCall", Aim::One},     {11000601, "BigBearBlow", Aim::Field},
    {11000701, "SummonBlades", Aim::Field},    {11000801, "IcyArrow", Aim::Line},
    {11000901, "BladeDancing", Aim::Field},    {11001001, "ShieldRush", Aim::Line},
    {11001101, "LightningSpear", Aim::Line},   {11001201, "AssassinBear", Aim::One},
    {0, "CampFire", Aim::Field, true},         {0, "HealOfFire", Aim::Weakest, true},
    {0, "HolyGround", Aim::Field, true, true}, {0, "HolyShield", Aim::One, true, true},
};

constexpr int kEffectZ = INT_MAX - 100;  // until it is shown

}  // namespace

std::span<const HeroSkillKind> HeroSkill::kinds() {
    return kKinds;
}

void HeroSkill::initalize() {
    Stage* const stage = Stage::current();
    if (!stage || !loadHeroSkillData()) return;
    const DB::TActiveSkill& look = *getActiveSkill();
    auto effect = SkillObject::effectOf(look.Skin);
    // For a helping kind this overrides the effect that the skin gave.
    if (kind_.helps)
        effect = kind_.shields ? SkillObject::Effect::Shield : SkillObject::Effect::Heal;
    SkillObject* const object = SkillObject::create(look.Motion, effect);
    if (!object) return;
    object->setClassType(getClassType(getTargetActiveSkill()->RangeType));
    object->setIdentityType(getOwner()->getIdentityType());
    object->setID(look.Id);  // a shield that is cast again replaces the one before
    stage->addChild(object, kEffectZ);
    effect_ = object;
}

void HeroSkill::onSkill(GameObject* target) {
    SkillObject* const effect = effect_.get();
    // The test differs by kind: a helping skill takes its strength anew when a target is passed,
    // an attacking one when there is none or it is the owner.
    const bool isNew = kind_.helps ? target != nullptr : !target || target == getOwner();
    if (isNew) loadHeroSkillData();  // he may have grown since
    if (!effect || !getActiveSkill()) return;
    if (isNew) {
        effect->setAT(getOwner()->getAT());
        effect->setBaseDamage(strength());
    }
    // Aiming also sets the effect's targets, so it must come before the spawn.
    const engine::Vec2 place = aim(*effect);
    effect->spawn(place, drawAnimation());
    screenEffect();
    soundPlay("Attack");
}

// Single precision, in this order: the amounts depend on it.
BigInteger HeroSkill::strength() const {
    const float skillDamage = static_cast<float>(getOwner()->getStat()->getSD().to_number());
    // With a rate of 2 and a skill damage of 15000 this is 2 * 1.5 * 100 = 300, so an attack of 50
    // gives 150 in all. Three skill objects deal 50 each, and none deals less than 1.
    const float percent = getTargetActiveSkill()->DamageRate * (skillDamage * 0.0001f) * 100.0f;
    const BigInteger whole =
        getOwner()->getAD() * BigInteger(static_cast<long long>(percent)) / 100;
    return std::max(whole / getSkillObjectCount(), BigInteger::ONE);
}

engine::Vec2 HeroSkill::aim(SkillObject& effect) {
    const IdentityType side = kind_.helps ? getOwner()->getIdentityType() : otherSide();
    PositionManager& places = *PositionManager::getInstance();
    if (kind_.aim == Aim::Field) {
        effect.setTarget(findAllTarget(side));
        return places.getBattleGroundCenter();
    }
    if (kind_.aim == Aim::Line) {
        int held[3], count = 0;
        for (int line = 1; line <= 3; ++line)
            if (!findLineTarget(side, line).empty()) held[count++] = line;
        const int line = count ? held[engine::random::integer(0, count - 1)] : GameObject::Centre;
        effect.setTarget(findLineTarget(side, line));
        return places.getBattleGroundLine(line);
    }
    GameObject* const one =
        kind_.aim == Aim::Weakest ? findMinHPTarget(side) : findAggroTarget(side);
    // With nobody to aim at, the effect still gets a place, 200 below the middle of the screen.
    if (isNobody(one)) return VisibleRect::center() - engine::Vec2{0, 200};
    effect.setTarget(one);
    return one->getSpawnLocation();
}

std::string HeroSkill::drawAnimation() const {
    const DB::TActiveSkill& look = *getActiveSkill();
    // Numbers run from 1 to `AnimNum`; a count of 0 is taken as 1, which keeps the range valid.
    return engine::fill(look.AnimName, engine::random::integer(1, std::max(look.AnimNum, 1)));
}
