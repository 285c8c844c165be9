#include "tables/SkillData.h"

#include <algorithm>

namespace DB {

SkillData::SkillData() {
    getByMap<TActiveSkill>("GetSkillData", [this](const engine::ValueMap& wanted) {
        return skill(need(wanted, "Id"));
    });
    getByMap<THeroActiveSkill>("GetHeroSkillBySlotNum", [this](const engine::ValueMap& wanted) {
        need(wanted, "Lv");
        return heroSkill(need(wanted, "Hero"), need(wanted, "Build"), need(wanted, "SlotNum"));
    });
    listByMap("GetHeroSkillList",
              [this](const engine::ValueMap& wanted) -> const std::vector<void*>& {
                  need(wanted, "Lv");
                  return heroSkills(need(wanted, "Hero"), need(wanted, "Build"));
              });
    list("GetAllHeroSkillList", [this]() -> const std::vector<void*>& { return allHeroSkills(); });
    listByMap("GetHeroSkillSlotList",
              [this](const engine::ValueMap& wanted) -> const std::vector<void*>& {
                  const int slot = need(wanted, "SlotNum"), hero = need(wanted, "Hero");
                  list_.clear();
                  for (THeroActiveSkill& skill : heroSkills_)
                      if (skill.Hero == hero && skill.SlotNum == slot) list_.push_back(&skill);
                  return list_;
              });
}

bool SkillData::init(TSqliteConnection* connections) {
    static const Columns<TActiveSkill> kSkills{{"Id", &TActiveSkill::Id},
                                               {"SkillType", &TActiveSkill::SkillType},
                                               {"AnimNum", &TActiveSkill::AnimNum},
                                               {"SkillName", &TActiveSkill::SkillName},
                                               {"Icon", &TActiveSkill::Icon},
                                               {"Motion", &TActiveSkill::Motion},
                                               {"AnimName", &TActiveSkill::AnimName},
                                               {"Skin", &TActiveSkill::Skin},
                                               {"Audio", &TActiveSkill::Audio}};
    skills_.read(connections->game, "SELECT * FROM tb_active_skill ORDER BY Id ASC", kSkills);

    using Skill = THeroActiveSkill;
    static const Columns<Skill> kHeroSkills{{"Id", &Skill::Id},
                                            {"ActiveSkillID", &Skill::ActiveSkillID},
                                            {"Hero", &Skill::Hero},
                                            {"SlotNum", &Skill::SlotNum},
                                            {"Grade", &Skill::Grade},
                                            {"Cooltime", &Skill::Cooltime},
                                            {"RangeType", &Skill::RangeType},
                                            {"RequireLevel", &Skill::RequireLevel},
                                            {"RequireBuildUp", &Skill::RequireBuildUp},
                                            {"BuffId", &Skill::BuffId},
                                            {"BuffBuildUp", &Skill::BuffBuildUp},
                                            {"DamLv", &Skill::DamLv},
                                            {"CoolLv", &Skill::CoolLv},
                                            {"BuffLv", &Skill::BuffLv},
                                            {"DamReq", &Skill::DamReq},
                                            {"CoolReq", &Skill::CoolReq},
                                            {"BuffReq", &Skill::BuffReq},
                                            {"DamageRate", &Skill::DamageRate},
                                            {"DetailsText", &Skill::DetailsText},
                                            {"DamText", &Skill::DamText},
                                            {"CoolText", &Skill::CoolText},
                                            {"BuffText", &Skill::BuffText},
                                            {"DamNextText", &Skill::DamNextText},
                                            {"CoolNextText", &Skill::CoolNextText},
                                            {"BuffNextText", &Skill::BuffNextText}};
    heroSkills_.read(connections->game, "SELECT * FROM tb_hero_active_skill ORDER BY Id ASC",
                     kHeroSkills);
    return true;
}

const std::vector<void*>& SkillData::heroSkills(int hero, int build) {
    std::map<int, THeroActiveSkill*> bySlot;
    for (THeroActiveSkill& skill : heroSkills_) {
        if (skill.Hero != hero || skill.RequireBuildUp > build) continue;
        THeroActiveSkill*& kept = bySlot[skill.SlotNum];
        if (!kept || skill.RequireBuildUp >= kept->RequireBuildUp) kept = &skill;
    }
    return sorted(std::move(bySlot));
}

const std::vector<void*>& SkillData::allHeroSkills() {
    std::map<int, THeroActiveSkill*> bySlot;
    for (THeroActiveSkill& skill : heroSkills_) {
        THeroActiveSkill*& kept = bySlot[skill.SlotNum];
        if (!kept || (skill.RequireLevel >= kept->RequireLevel &&
                      skill.RequireBuildUp >= kept->RequireBuildUp))
            kept = &skill;
    }
    return sorted(std::move(bySlot));
}

const std::vector<void*>& SkillData::sorted(std::map<int, THeroActiveSkill*> bySlot) {
    list_.clear();
    for (const auto& [slot, skill] : bySlot) list_.push_back(skill);
    std::stable_sort(list_.begin(), list_.end(), [](const void* a, const void* b) {
        return static_cast<const THeroActiveSkill*>(a)->ActiveSkillID <
               static_cast<const THeroActiveSkill*>(b)->ActiveSkillID;
    });
    return list_;
}

THeroActiveSkill* SkillData::heroSkill(int hero, int build, int slot) {
    for (void* skill : heroSkills(hero, build))
        if (static_cast<THeroActiveSkill*>(skill)->SlotNum == slot)
            return static_cast<THeroActiveSkill*>(skill);
    return nullptr;
}

}  // namespace DB
