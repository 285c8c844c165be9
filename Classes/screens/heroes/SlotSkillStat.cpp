/*
 * Shows one strength of a hero's skill as a slot with icon, level and progress bar. The strength
 * given to init picks a row of member pointers, and through that row setData reads the matching
 * columns of whichever skill it is handed. It keeps the next threshold and the tip's texts, which
 * the later calls and the touch use. levelupSkillStat compares against the threshold of the last
 * setData, so it has to run before the slot is given the raised skill.
 */
#include "screens/heroes/SlotSkillStat.h"

#include <cmath>

#include "app/FinderLocaleManager.h"
#include "app/SpineManager.h"
#include "engine/base/Text.h"
#include "tables/BuffData.h"
#include "tables/SkillData.h"
#include "ui/Labels.h"

using Skill = DB::THeroActiveSkill;

namespace {

// Pointers to members, so that the same code reads any of the three strengths from a skill or from
// one of its grades.
struct Strength {
    int Skill::*level;
    int Skill::*required;
    std::string Skill::*text;
    std::string Skill::*nextText;
    const char *icon, *title;  // a buff brings its own
};

// Indexed by the value of SkillStrength, so the rows must keep the order of that enum. The buff's
// icon and title are empty here because setData takes them from the buff table.
constexpr Strength kStrengths[] = {
    {&Skill::DamLv, &Skill::DamReq, &Skill::DamText, &Skill::DamNextText,
     "res/dev/ui/menu/hero/img/icon_skill_ad.png", "ui_0005_13"},
    {&Skill::CoolLv, &Skill::CoolReq, &Skill::CoolText, &Skill::CoolNextText,
     "res/dev/ui/menu/hero/img/icon_skill_sc.png", "ui_0005_14"},
    {&Skill::BuffLv, &Skill::BuffReq, &Skill::BuffText, &Skill::BuffNextText, "", ""},
};

const Strength& rowOf(SkillStrength strength) {
    return kStrengths[static_cast<int>(strength)];
}

// In single precision, and up to the next whole: 3 of 10 are 31 %.
float percentOf(int part, int whole) {
    // Happens when the last threshold and the next one are equal; the bar then stays empty instead
    // of dividing by zero.
    if (whole == 0) return 0;
    const float share = static_cast<float>(part) / static_cast<float>(whole);
    return std::ceil(share * 100.0f);
}

}  // namespace

bool SlotSkillStat::init(SkillStrength strength) {
    strength_ = strength;
    return Screen::init() && load("res/dev/csb/menu/hero/skill/slot_skill_passive.csb");
}

void SlotSkillStat::fill() {
    light_ = SpineManager::getInstance()->addAnimation(
        part("bg"), "res/local/spine/ui/slot_unlock_skill_stat/");
    if (!light_) return;
    light_->setScale(0.6f);
    light_->setVisible(false);  // a lock, until it springs open
}

void SlotSkillStat::setData(const Skill& skill, int build) {
    const Strength& row = rowOf(strength_);
    const DB::TBuffData* const buff =
        strength_ == SkillStrength::Buff ? DB::BuffData::get()->buff(skill.BuffId) : nullptr;
    next_ = skill.*row.required;
    tip_ = {buff ? buff->SkillBuffIcon : row.icon,
            buff ? nameText(buff->BuffName) : directText(row.title),
            engine::fill(directText("data_0001"), skill.*row.level),
            detailsText(skill.*row.text),
            detailsText(skill.*row.nextText),
            next_};

    part<engine::Sprite>("icon")->setFrame(tip_.icon);
    part<engine::Text>("label_level")->setText(next_ == 0 ? directText("ui_0005_06") : tip_.level);
    int begin = 0;  // where the level on show was reached
    // The bar runs from the last threshold to the next. With thresholds 10 and 20 and a build-up
    // of 13 it shows 3 of 10. At level 1 there is no earlier threshold and it counts from 0.
    if (next_ != 0 && skill.*row.level > 1)
        for (const Skill* grade : DB::SkillData::get()->grades(skill.Hero, skill.SlotNum))
            if (begin == 0) begin = getPrevReqBuildUpLv(*grade, skill);
    part<engine::LoadingBar>("progressbar")
        ->setPercent(next_ == 0 ? 100 : percentOf(build - begin, next_ - begin));
    onTap(
        "btn_slot", [this] { PopupSkillBuffTip::open(tip_); }, "SE.UI.Menu.ShowUp");
}

int SlotSkillStat::getPrevReqBuildUpLv(const Skill& grade, const Skill& skill) const {
    const Strength& row = rowOf(strength_);
    return grade.*row.level + 1 == skill.*row.level ? grade.*row.required : 0;
}

void SlotSkillStat::levelupSkillStat(int build) {
    // Only the exact threshold lights it, so a later build-up doesn't play it again.
    if (!light_ || next_ == 0 || build != next_) return;
    light_->setVisible(true);
    light_->setAnimation(0, "unlock_skill_stat", false);
}
