/*
 * Lets the shared item panel show one hero's weapons and adds to its cards the choice of the
 * weapon he is seen with. The constant at the top hands the panel its layouts, its table and what
 * to do after an upgrade. Each card compares its own look with the one saved for the hero, shows a
 * hand if they differ, and on a tap saves its look and tells the rest of the game by an event.
 */
#include "screens/heroes/HeroContentWeapon.h"

#include "app/Events.h"
#include "app/SettingKeys.h"
#include "engine/base/Text.h"
#include "engine/files/Settings.h"
#include "quests/QuestManager.h"
#include "screens/heroes/HeroContentContainer.h"
#include "tables/HeroData.h"
#include "tables/WeaponData.h"
#include "ui/SimpleNotification.h"

namespace {

constexpr ItemPanel::Manner kWeapons{
    .layout = "res/dev/csb/menu/hero/weapon/hero_content_weapon.csb",
    .table = []() -> DB::ItemTable* { return DB::WeaponData::get(); },
    .slotLayout = "res/dev/csb/menu/hero/weapon/slot_weapon.csb",
    .upgraded =
        [] {
            events::post(events::equipWeapon);
            QuestManager::getInstance()->work(quest_goal::kWeaponUpgrades, 1);
        },
};

constexpr engine::Vec2 kHand{32, 32};  // in the card's lower left corner

// Grade and number run together: grade 2, number 3 gives "23". The saved setting has the same
// form.
std::string lookOf(const DB::TItemData& weapon) {
    return engine::format("%d%d", weapon.Grade, weapon.WeaponNum);
}

std::string keyOf(const DB::TItemData& weapon) {
    return engine::format(setting::kHeroEquipWeapon, weapon.Hero);
}

}  // namespace

bool HeroContentWeapon::init(HeroContentContainer* page) {
    return ItemPanel::init(kWeapons, DB::WeaponData::get()->weaponsOf(page->hero()->Id),
                           [page = engine::Weak<HeroContentContainer>(page)] {
                               if (page) page->updateUI();
                           });
}

ItemSlot* HeroContentWeapon::createSlot() {
    return SlotWeapon::create();
}

// --- a card ---

bool SlotWeapon::init() {
    return ItemSlot::init(kWeapons);
}

void SlotWeapon::fill() {
    ItemSlot::fill();
    engine::Node* const card = part("bg");
    hand_ = engine::Sprite::createWithFrame("res/dev/ui/menu/hero/img/icon_equip.png");
    hand_->setPosition(kHand);
    hand_->setVisible(false);
    card->addChild(hand_, INT_MAX, "icon_equip");
}

void SlotWeapon::showCard() {
    ItemSlot::showCard();
    // A hero with nothing saved counts as seen with "11", so his weapon of grade 1, number 1 shows
    // no hand.
    hand_->setVisible(isChosen() && item()->Quantity > 0 &&
                      engine::settings::getText(keyOf(*item()), "11") != lookOf(*item()));
}

void SlotWeapon::tapped() {
    // Asked before the base handles the touch, so what counts is the hand that was on show when it
    // came.
    if (hand_->isVisible()) equip();
    ItemSlot::tapped();
}

void SlotWeapon::equip() {
    // Stored before the event is posted, so that a listener who reads the setting finds the new
    // look.
    engine::settings::setText(keyOf(*item()), lookOf(*item()));
    engine::settings::flush();
    events::post(events::equipWeapon);  // his figure on the ground, if he stands there
    say("ui_0040_07");
}
