#pragma once

#include "data/Rows.h"

namespace DB {

struct TActiveSkill {
    int Id = 0, SkillType = 0, AnimNum = 0;
    std::string SkillName, Icon, Motion, AnimName, Skin, Audio;
};

// Which skill a hero has in a slot, from which build-up on.
struct THeroActiveSkill {
    int Id = 0, ActiveSkillID = 0, Hero = 0, SlotNum = 0, Grade = 0, Cooltime = 0, RangeType = 0;
    int RequireLevel = 0, RequireBuildUp = 0, BuffId = 0, BuffBuildUp = 0;
    int DamLv = 0, CoolLv = 0, BuffLv = 0, DamReq = 0, CoolReq = 0, BuffReq = 0;
    float DamageRate = 0;
    std::string DetailsText, DamText, CoolText, BuffText, DamNextText, CoolNextText, BuffNextText;
};

// The skills of the heroes: what each is, and what a hero makes of it at a build-up.
//
//   for (const DB::THeroActiveSkill* skill : DB::SkillData::get()->heroSkills(hero->Id,
//   hero->BuildUp))
//       addSlot(DB::SkillData::get()->skill(skill->ActiveSkillID)->Icon, skill->Cooltime);
class SkillData : public UnitData {
public:
    SkillData();
    static SkillData* get() { return typed<SkillData>(Type::SkillData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    TActiveSkill* skill(int id) const { return skills_.find(&TActiveSkill::Id, id); }
    // One for each slot: the highest that the build-up allows, by skill.
    using HeroSkills = std::vector<THeroActiveSkill*>;
    HeroSkills heroSkills(int hero, int build) const;
    THeroActiveSkill* heroSkill(int hero, int build, int slot) const;  // null when it is too low
    // Every grade of the skill in a slot, from the lowest.
    HeroSkills grades(int hero, int slot) const;
    // One for each slot number, over all heroes: the highest there is.
    HeroSkills highest() const;

private:
    Rows<TActiveSkill> skills_;
    Rows<THeroActiveSkill> heroSkills_;
};

}  // namespace DB
