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

class SkillData : public UnitData {
public:
    SkillData();
    static SkillData* get() { return typed<SkillData>(Type::SkillData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    TActiveSkill* skill(int id) const { return skills_.find(&TActiveSkill::Id, id); }
    // One for each slot: the highest that the build-up allows. The next call uses the list again.
    const std::vector<void*>& heroSkills(int hero, int build);
    THeroActiveSkill* heroSkill(int hero, int build, int slot);

private:
    const std::vector<void*>& allHeroSkills();
    const std::vector<void*>& sorted(std::map<int, THeroActiveSkill*> bySlot);

    Rows<TActiveSkill> skills_;
    Rows<THeroActiveSkill> heroSkills_;
    std::vector<void*> list_;
};

}  // namespace DB
