/*
 * Loads the skills and the rows that tie them to hero, slot and build-up, then picks from them by
 * walking the rows. The constructor puts the picks on offer under the names that callers ask by,
 * and each handler forwards to one method. Results are pointers into the two row sets that init()
 * fills, so init() has to run before there is anything to find. Several picks let a later row win
 * a tie, which makes the order of reading part of the result.
 */
#include "tables/SkillData.h"

#include <algorithm>

namespace DB {

namespace {

// Turns the pick for each slot into a list by ActiveSkillID. The map is walked by slot number and
// the sort is stable, so equal skills stay in slot order: slots 1, 2, 3 with skills 30, 10, 30
// come out as slots 2, 1, 3. A null entry would crash the sort, so callers must fill every slot
// that they create.
SkillData::HeroSkills bySkill(const std::map<int, THeroActiveSkill*>& bySlot) {
    SkillData::HeroSkills skills;
    for (const auto& [slot, skill] : bySlot) skills.push_back(skill);
    std::ranges::stable_sort(skills, {}, &THeroActiveSkill::ActiveSkillID);
    return skills;
}

}  // namespace

SkillData::SkillData() {
    getByMap<TActiveSkill>("GetSkillData", [this](const engine::ValueMap& wanted) {
        return skill(need(wanted, "Id"));
    });
    getByMap<THeroActiveSkill>("GetHeroSkillBySlotNum", [this](const engine::ValueMap& wanted) {
        // The level is asked for but its value is not used: RequireBuildUp alone decides which row
        // is picked.
        need(wanted, "Lv");
        return heroSkill(need(wanted, "Hero"), need(wanted, "Build"), need(wanted, "SlotNum"));
    });
    listByMap("GetHeroSkillList", [this](const engine::ValueMap& wanted) {
        need(wanted, "Lv");
        return heroSkills(need(wanted, "Hero"), need(wanted, "Build"));
    });
    list("GetAllHeroSkillList", [this] { return highest(); });
    listByMap("GetHeroSkillSlotList", [this](const engine::ValueMap& wanted) {
        return grades(need(wanted, "Hero"), need(wanted, "SlotNum"));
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
    // The order by Id matters: heroSkills(), heroSkill() and highest() let the later row win a
    // tie, and grades() returns its rows as they come.
    heroSkills_.read(connections->game, "SELECT * FROM tb_hero_active_skill ORDER BY Id ASC",
                     kHeroSkills);
    return true;
}

// Keeps for each slot the row with the highest RequireBuildUp that is still within `build`. With
// build 3 and rows that require 0, 2 and 5, the first is kept, the second replaces it and the
// third is skipped.
SkillData::HeroSkills SkillData::heroSkills(int hero, int build) const {
    std::map<int, THeroActiveSkill*> bySlot;
    for (THeroActiveSkill& skill : heroSkills_) {
        if (skill.Hero != hero || skill.RequireBuildUp > build) continue;
        // A reference into the map, so setting it below changes the entry itself. A new entry
        // starts as null, and the filter above runs first so that no slot is left with one.
        THeroActiveSkill*& kept = bySlot[skill.SlotNum];
        if (!kept || skill.RequireBuildUp >= kept->RequireBuildUp) kept = &skill;
    }
    return bySkill(bySlot);
}

SkillData::HeroSkills SkillData::highest() const {
    std::map<int, THeroActiveSkill*> bySlot;
    for (THeroActiveSkill& skill : heroSkills_) {
        THeroActiveSkill*& kept = bySlot[skill.SlotNum];
        // Both requirements must be at least those of the kept row. If that has level 10 and
        // build-up 2, a row with 20 and 1 is passed over, while one with 20 and 2 replaces it.
        if (!kept || (skill.RequireLevel >= kept->RequireLevel &&
                      skill.RequireBuildUp >= kept->RequireBuildUp))
            kept = &skill;
    }
    return bySkill(bySlot);
}

// Grade itself is not compared: the order is that of the Ids, so the content has to number the
// grades upwards. Without a match the list is empty.
SkillData::HeroSkills SkillData::grades(int hero, int slot) const {
    HeroSkills grades;
    for (THeroActiveSkill& skill : heroSkills_)
        if (skill.Hero == hero && skill.SlotNum == slot) grades.push_back(&skill);
    return grades;
}

// Picks for one slot by the same rule as heroSkills(), ties included. Change both together, or a
// list and a single lookup will disagree about the same slot.
THeroActiveSkill* SkillData::heroSkill(int hero, int build, int slot) const {
    THeroActiveSkill* highest = nullptr;
    for (THeroActiveSkill& skill : heroSkills_)
        if (skill.Hero == hero && skill.SlotNum == slot && skill.RequireBuildUp <= build &&
            (!highest || skill.RequireBuildUp >= highest->RequireBuildUp))
            highest = &skill;
    return highest;
}

}  // namespace DB
