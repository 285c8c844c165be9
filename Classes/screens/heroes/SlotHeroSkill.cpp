/*
 * Runs a card for one of a hero's skills: it shows whether the skill is locked, open or in use,
 * and lets the player choose and equip it. New data sets the lock and the pictures, a choice sets
 * the selection, and both end in showState(), which derives the look and the touchable areas from
 * them. A tap on the card reports to the tab, while a tap on its button sends the slot to the hero
 * table and refreshes the tab after the answer. The variant at the end shows less of the same
 * state.
 */
#include "screens/heroes/SlotHeroSkill.h"

#include "app/AtlasManager.h"
#include "app/AudioManager.h"
#include "app/SpineManager.h"
#include "hud/InGameHeroUIController.h"
#include "notices/NoticeUI.h"
#include "notices/NoticeUIManager.h"
#include "screens/heroes/HeroContentSkill.h"
#include "tables/HeroData.h"
#include "tables/SkillData.h"
#include "ui/CardLook.h"
#include "ui/ClippedIcon.h"
#include "ui/ColorHelper.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"

namespace {

// What is in use says so on a plain band; what isn't offers a button.
constexpr char kBand[] = "res/dev/ui/menu/basic/img/img_pill.png";
constexpr char kButtonFace[] = "res/dev/ui/common/button/img/img_btn_popup_01.png";
constexpr engine::Rect kBandInsets{18, 17, 4, 2}, kButtonInsets{24, 24, 192, 36};

}  // namespace

bool SlotHeroSkill::init(HeroContentSkill* tab) {
    tab_ = tab;
    return Screen::init() && load("res/dev/csb/menu/hero/skill/slot_skill.csb");
}

void SlotHeroSkill::fill() {
    engine::Node* const card = part("bg");
    icon_ = ClippedIcon::addTo(part("clipping_node"),
                               "res/dev/ui/common/clipping/img/img_clipping_slot_square_01.png",
                               "res/local/sprite/item/normal/img/img_bg_blink.png");
    light_ = SpineManager::getInstance()->addAnimation(card, "res/local/spine/ui/btn_skill/");
    badge_ = NoticeUI::addTo(card);
    onTap(
        "btn_slot", [this] { tapped(); }, "");
    onTap(
        "btn_equip", [this] { equip(); }, "SE.UI.Button.Equip");
    // No skill may be set yet; the card then shows its lock and takes no touches.
    showState();
}

const DB::THeroData* SlotHeroSkill::hero() const {
    return skill_ ? DB::HeroData::get()->hero(skill_->Hero) : nullptr;
}

// Equipped is read from the hero's record on each call and not kept here, so a redraw is enough
// after a change. hero() is null without a skill, which also guards skill_.
bool SlotHeroSkill::isEquipped() const {
    return hero() && hero()->SkillSlotNum == skill_->SlotNum;
}

// The record must not be null: it is read at once, though other methods allow for a card without a
// skill.
void SlotHeroSkill::setData(const DB::THeroActiveSkill* skill) {
    skill_ = skill;
    const DB::THeroData* const hero = this->hero();
    const DB::TActiveSkill* const looks = DB::SkillData::get()->skill(skill->ActiveSkillID);
    // The text key of the reason doubles as the lock itself; null means unlocked. Ownership comes
    // before level. With a required level of 50, a hero at 49 is locked out and one at 50 isn't.
    lock_ = !hero || hero->ActiveState == DB::HeroData::kNotOwned ? "ui_0005_08"
            : hero->Lv < skill->RequireLevel                      ? "ui_0005_09"
                                                                  : nullptr;
    icon_->setIcon(looks ? looks->Icon : "");
    icon_->setGrey(lock_);
    auto* range = part<engine::Sprite>("icon_range");
    range->setFile(AtlasManager::getInstance()->getSkillRangePath(skill->RangeType));
    lock_ ? Color::ColorHelper::setGrayScaleShaderProgram(range)
          : Color::ColorHelper::releaseShaderProgram(range);
    // News of a locked skill isn't confirmed, so it is still there when the skill opens.
    if (!lock_) setNotice();
    showState();
}

// To have seen the card is to have heard of the skill.
void SlotHeroSkill::setNotice() {
    NoticeUIManager* const notices = NoticeUIManager::getInstance();
    // Returns without hiding the badge, so one that is already on show stays through a later
    // redraw.
    if (notices->getNotice(NoticeUIManager::kState, skill_->ActiveSkillID) != 1) return;
    badge_->show();
    notices->confirmNotice(skill_->ActiveSkillID);
}

// Meant to be told of any slot, its own or another's: a card that doesn't match drops its
// selection. A card without a skill can't be selected.
void SlotHeroSkill::select(int slot) {
    selected_ = skill_ && skill_->SlotNum == slot;
    showState();
}

void SlotHeroSkill::showState() {
    setCardLook(part<engine::ImageView>("bg"), isOpen() ? CardLook::Chosen
                                               : lock_  ? CardLook::NotOwned
                                                        : CardLook::Plain);
    part("img_lock")->setVisible(!skill_);
    part("img_bg_range")->setVisible(skill_);
    auto* const band = part<engine::ImageView>("img_onEquip");
    band->setVisible(isOpen());
    band->load(isOpen() && !isEquipped() ? kButtonFace : kBand, engine::PictureKind::Frame);
    // The insets belong to the picture just loaded, as they say which parts of it may stretch;
    // change the two together.
    band->setCapInsets(isOpen() && !isEquipped() ? kButtonInsets : kBandInsets);
    part<engine::Text>("lb_onEquip")
        ->setText(!isOpen()      ? ""
                  : isEquipped() ? directText("ui_0005_15")
                                 : directText("ui_0005_16"));
    // The two areas are never live at once: the card can be tapped until it is open, and the
    // button after that, if the skill isn't in use.
    part<engine::Widget>("btn_slot")->setTakesTouches(skill_ && !isOpen());
    part<engine::Widget>("btn_equip")->setTakesTouches(isOpen() && !isEquipped());
}

void SlotHeroSkill::tapped() {
    // A locked card tells its reason and goes no further, so the tab's choice stays as it was.
    if (lock_) return say(lock_);
    AudioManager::getInstance()->playSe("SE.UI.Button.Push02");
    if (light_) light_->setAnimation(0, "skill_press", false);
    if (tab_) tab_->select(skill_);
}

// The bar of the fight learns of it even when this page has gone.
void SlotHeroSkill::equip() {
    if (light_) light_->setAnimation(0, "skill_press", false);
    auto answered = whenAnswered([this](int) {
        if (tab_) tab_->update();
    });
    // The reply holds the hero's id by value and uses no member of the card, so the bar can be
    // updated without it. What needs the card is left to the wrapped callback. The bar is
    // refreshed whatever the code says.
    DB::HeroData::get()->setSkillSlot(skill_->Hero, skill_->SlotNum,
                                      [hero = skill_->Hero, answered](int code) mutable {
                                          InGameHeroUIController::getInstance()->setHero(hero);
                                          answered(code);
                                      });
}

// The base has to run first, as it shows the band on any open card. This then hides it, with its
// words, where the skill is in use, so what remains is the offer to equip.
void SlotSkill::showState() {
    SlotHeroSkill::showState();
    part("img_bg_range")->setVisible(false);
    for (const char* band : {"img_onEquip", "lb_onEquip"})
        part(band)->setVisible(isOpen() && !isEquipped());
}
