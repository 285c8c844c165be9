/*
 * Shows a hero's skills and builds him up. Everything on display follows skill_, the row on show:
 * select sets it, marks the slots and has the texts, strengths and button redrawn. A build-up can
 * put other rows in the slots, so levelup loads them again and finds the one on show by its slot
 * number. Whether a build-up is possible is worked out beforehand into refusal_, which colours the
 * button and which levelup reads, so it must be renewed whenever stones, skill or owner change.
 */
#include "screens/heroes/HeroContentSkill.h"

#include "app/AtlasManager.h"
#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/SpineManager.h"
#include "engine/base/Text.h"
#include "hud/HeroUpgradeComponent.h"
#include "screens/heroes/SlotHeroSkill.h"
#include "stats/Stat.h"
#include "stats/StatData.h"
#include "tables/BuffData.h"
#include "tables/HeroData.h"
#include "tables/SkillData.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"
#include "ui/TouchTooltip.h"

namespace {

constexpr int kHighestGrade = 15;
constexpr SkillStrength kStrengths[] = {SkillStrength::Damage, SkillStrength::Cooltime,
                                        SkillStrength::Buff};

}  // namespace

bool HeroContentSkill::init(const DB::THeroData* hero, std::function<void()> grown) {
    hero_ = hero;
    grown_ = std::move(grown);
    return Screen::init() && load("res/dev/csb/menu/hero/skill/hero_content_skill.csb");
}

void HeroContentSkill::fill() {
    setTexts({{"label_details", "ui_0042"}, {"label_build", "ui_0005_03"}});
    part<engine::Text>("label_build_quantity")->setText("1");  // stones
    // The layout decides how many slots there are: the size so far is the next index, so skill_0,
    // skill_1 and skill_2 give three slots, and a gap in the numbers ends the search.
    while (engine::Node* place =
               find(engine::format("skill_%d", static_cast<int>(skills_.size())))) {
        skills_.push_back(SlotHeroSkill::create(this));
        place->addChild(skills_.back());
    }
    // Each strength finds its place by its enum value, so the values must match the layout's
    // numbers.
    for (const SkillStrength strength : kStrengths) {
        strengths_.push_back(SlotSkillStat::create(strength));
        part(engine::format("skill_buff_%d", static_cast<int>(strength)))
            ->addChild(strengths_.back());
    }

    upgrade_ = UI::Hero::HeroUpgradeComponent::create();
    addComponent(upgrade_);
    auto* button = part<engine::Button>("btn_buildup");
    light_ = SpineManager::getInstance()->addAnimation(
        button, "res/local/spine/ui/btn_upgrade_heroenhance/");
    onTap(
        button, [this] { levelup(); }, "");
    // Either event may have changed the number of stones, and with it the refusal.
    for (const auto& purse : {events::updateStone, events::updateAllProperty})
        events::hear(purse, this, [this] { setButtonEvent(); });
    loadSkillDataList();
}

// Each slot at the grade that the hero's build-up has reached. What was on show stays so; at first
// it is what he takes along.
void HeroContentSkill::loadSkillDataList() {
    const auto skills = DB::SkillData::get()->heroSkills(hero_->Id, hero_->BuildUp);
    // Kept as a slot number, not as a pointer, since the rows fetched for a higher build-up can be
    // different ones.
    const int shown = skill_ ? skill_->SlotNum : hero_->SkillSlotNum;
    // The first skill stands in when none has the wanted slot number; with no skills at all it is
    // null, which select takes.
    const DB::THeroActiveSkill* chosen = skills.empty() ? nullptr : skills.front();
    // Bounded by both lists: skills beyond the layout's slots are neither shown nor chosen.
    for (std::size_t i = 0; i < std::min(skills.size(), skills_.size()); ++i) {
        skills_[i]->setData(skills[i]);
        if (skills[i]->SlotNum == shown) chosen = skills[i];
    }
    select(chosen);
}

void HeroContentSkill::select(const DB::THeroActiveSkill* skill) {
    // Without a skill the one on show stays, and only the button is brought up to date.
    if (!skill) return setButtonEvent();
    skill_ = skill;
    for (SlotHeroSkill* slot : skills_) slot->select(skill->SlotNum);
    updateUI();
}

void HeroContentSkill::update() {
    // Only the slots are told again; skill_ and the texts beside them stay. It needs a skill on
    // show.
    for (SlotHeroSkill* slot : skills_) slot->select(skill_->SlotNum);
}

void HeroContentSkill::updateUI() {
    if (!skill_) return;
    const DB::TActiveSkill* const looks = DB::SkillData::get()->skill(skill_->ActiveSkillID);
    part<engine::Text>("label_name")->setText(looks ? nameText(looks->SkillName) : "");
    part<engine::Text>("label_rank")
        ->setText(engine::fill(directText("data_0058_01"), skill_->Grade));
    for (const SkillStrength strength : kStrengths) setStatInfo(strength);
    for (SlotSkillStat* strength : strengths_) strength->setData(*skill_, hero_->BuildUp);
    setButtonEvent();
}

// --- what it can do ---

HeroContentSkill::StatInfo HeroContentSkill::statInfo(SkillStrength strength) const {
    // Text comes from the caller, title and body from the stat table. A given icon wins over the
    // table's; without a table row the text still shows, with no title or body.
    const auto stat = [](int kind, std::string text, std::string icon) {
        const DB::TStatInfoData* const info = DB::StatData::get()->kind(kind);
        if (!info) return StatInfo{std::move(text), std::move(icon), "", ""};
        return StatInfo{std::move(text), icon.empty() ? info->Icon : std::move(icon),
                        nameText(info->StatName), detailsText(info->DetailsText)};
    };
    switch (strength) {
        case SkillStrength::Damage:
            // The rate is a fraction and the text wants percent: 1.5 becomes 150.
            return stat(stat_kind::SD,
                        engine::fill(directText("data_0006_08"), skill_->DamageRate * 100.0f),
                        "res/dev/ui/common/stat/icon_stat_ad.png");
        case SkillStrength::Cooltime:
            // The table holds hundredths of what is shown: 850 becomes 8.5.
            return stat(stat_kind::SC,
                        engine::fill(directText("data_0012_04"),
                                     static_cast<float>(skill_->Cooltime) * 0.01f),
                        "");
        case SkillStrength::Buff:
            break;
    }
    const DB::TBuffData* const buff = DB::BuffData::get()->buff(skill_->BuffId);
    // A skill without a buff gives four empty strings, from which setStatInfo makes a blank icon
    // that takes no touches.
    if (!buff) return {};
    // Zero has a text of its own; above it the number shown is one higher, so 1 reads as 2.
    return {skill_->BuffBuildUp == 0
                ? directText("ui_0047")
                : engine::fill(directText("data_0016_04"), skill_->BuffBuildUp + 1),
            buff->StatIcon, nameText(buff->BuffName), detailsText(buff->DetailsText)};
}

void HeroContentSkill::setStatInfo(SkillStrength strength) {
    const std::string place = engine::format("stat_%d>", static_cast<int>(strength));
    const StatInfo info = statInfo(strength);
    part<engine::Text>(place + "label_stat")->setText(info.text);
    part<engine::Text>(place + "label_stat_add")->setText("");
    part<engine::Sprite>(place + "icon_stat")
        ->setFrame(info.icon.empty() ? kBlankFrame : info.icon);
    auto* button = part<engine::Widget>(place + "button");
    // The lambda keeps its own copy of info, so the tooltip matches the text last set; each call
    // of setStatInfo hands over a new one.
    onTap(
        button, [info] { TouchTooltip::open(info.icon, info.title, info.body); },
        "SE.UI.Menu.ShowUp");
    button->setTakesTouches(!info.text.empty());
}

// --- the next step ---

void HeroContentSkill::setButtonEvent() {
    // The first reason that applies is the one told: highest grade, then a hero not owned, then no
    // stones. A skill of grade 15 is refused even with stones in hand. Null means that he can be
    // built up.
    refusal_ = skill_ && skill_->Grade >= kHighestGrade        ? "ui_0005_17"
               : hero_->ActiveState == DB::HeroData::kNotOwned ? "ui_0024_06"
               : GameController::getInstance()->getPropertyToInt(property::kBuildStone) <= 0
                   ? "ui_0013_07"
                   : nullptr;
    AtlasManager::getInstance()->setButtonTexture(part<engine::Button>("btn_buildup"),
                                                  refusal_ ? 603 : 601, true);
}

void HeroContentSkill::levelup() {
    // The button can be tapped while refused, so that the player learns why.
    if (refusal_) return say(refusal_);
    if (!upgrade_->buildUp(hero_->Id, 1)) return setButtonEvent();
    AudioManager::getInstance()->playSe("SE.UI.Button.Enhanceup");
    if (light_) light_->setAnimation(0, "hero_enhance", false);
    if (grown_) grown_();
    // The strengths hear of the new build-up before loadSkillDataList hands them the row that
    // belongs to it.
    for (SlotSkillStat* strength : strengths_) strength->levelupSkillStat(hero_->BuildUp);
    loadSkillDataList();
    // Posted last, so that listeners get the row reached by this build-up. The cast is there
    // because skill_ is const.
    events::post(events::updateSkill, const_cast<DB::THeroActiveSkill*>(skill_));
}
