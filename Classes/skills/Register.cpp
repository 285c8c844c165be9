/*
 * Enters the skills, the pooled objects and the hero's buff frame in their factories, and hooks
 * the buffs into stat collection and pool filling. It has to run before any of them is asked for
 * by id or name.
 */
#include "skills/Register.h"

#include "app/Links.h"
#include "battle/FighterParts.h"
#include "battle/GameObjectCache.h"
#include "battle/GameObjectPoolMaker.h"
#include "skills/BuffController.h"
#include "skills/BuffFrames.h"
#include "skills/GameBuffController.h"
#include "skills/HeroSkill.h"
#include "skills/NormalAttacks.h"
#include "skills/Tap.h"

void registerSkills() {
    SkillFactory::add<DashSkill>(1, "dash_skill");
    SkillFactory::add<CastingSkill>(2, "cast_skill");
    SkillFactory::add<TapSkill>(TapSkill::kID, std::to_string(TapSkill::kID));
    for (const HeroSkillKind& kind : HeroSkill::kinds())
        if (kind.id)
            SkillFactory::add(kind.id, std::to_string(kind.id),
                              [&kind] { return std::make_unique<HeroSkill>(kind); });
    GameObjectFactory::add<TapSkillObject>("TapSkillObject");
    GameObjectFactory::add<SystemObject>("SystemObject");
    Links::get().readyBuffs = [](int heroId) {
        // Stats may be collected without a stage; then there are no buffs to set.
        if (Stage::current()) GameBuffController::getInstance()->readyStats(heroId);
    };
    // It must be there when "buff.all.load" is called out.
    GameObjectPoolMaker::addFiller([] { BuffController::getInstance(); });
    fighterParts::bring("BuffFrameComponent", [] { return ObjectBuffFrameComponent::create(); });
}
