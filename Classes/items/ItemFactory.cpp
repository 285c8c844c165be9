/*
 * Books goods for the player: the category that a GameItem holds decides which table, setting or
 * property takes them. What has an id is booked in make(itemId, quantity), which hands the
 * remaining categories on to make(quantity) without the id. registerItemMakers gives goods both
 * ways as callbacks, so that a grant from there runs through the same switches.
 */
#include "items/ItemFactory.h"

#include "app/Events.h"
#include "app/GameController.h"
#include "app/SettingKeys.h"
#include "data/Goods.h"
#include "engine/base/Value.h"
#include "engine/files/Settings.h"
#include "tables/ArtifactData.h"
#include "tables/FunctionItemData.h"
#include "tables/ItemSkinData.h"
#include "tables/WeaponData.h"

namespace {

// A timed buff runs longer. One item counts once, whatever its quantity.
void extendBuff(int itemId) {
    DB::TFunctionItemData* item = DB::FunctionItemData::get()->item(itemId);
    if (!item) return;
    // The running timer writes back what is left of it before the time is raised.
    events::post(events::buffAddTime, item);
    // The time left is read only after that event, so the sum starts from the current value: with
    // 100 left and a DurationTime of 600 the buff is set to 700.
    GameController& game = *GameController::getInstance();
    game.setBuffTime(item->FunctionType, game.getBuffTime(item->FunctionType) + item->DurationTime);
    game.setBuffOnOff(item->FunctionType, 1);
    events::post(events::buffAllLoad);
}

}  // namespace

void GameItem::make(int quantity) const {
    switch (category_) {
        case property::kRuby:
            return GameController::getInstance()->addProperty(category_, quantity,
                                                              ruby_source::kItem);
        case property::kDungeonKey:
        case property::kBuildStone:
            return GameController::getInstance()->addProperty(category_, quantity, 0);
        default:
            return;
    }
}

void GameItem::make(int itemId, int quantity) const {
    switch (category_) {
        case item_category::kFunctionItem:
            return extendBuff(itemId);
        case item_category::kWeapon:
            // The event goes out only when addCopies returns true.
            if (DB::WeaponData::get()->addCopies(itemId, quantity))
                events::post(events::equipWeapon);
            return;
        case item_category::kArtifact:
            DB::ArtifactData::get()->addCopies(itemId, quantity);
            return;
        case item_category::kHeroSkin:
            DB::ItemSkinData::get()->addSkin(itemId, quantity);
            return;
        // Neither id nor quantity matters here: one or five set the cooltime to 0 just the same.
        case goods::kWayStone:
            engine::settings::setInt(setting::kWarpCooltime, 0);
            return engine::settings::flush();
        default:
            return make(quantity);
    }
}

// The id comes as text and is turned into a number first. A quantity of 3 with an extra of 2 books
// 5; other categories are ignored.
void GameItem::make(const std::string& itemId, int quantity, int extra) const {
    if (category_ == item_category::kArtifact || category_ == item_category::kHeroSkin)
        make(engine::Value(itemId).asInt(), quantity + extra);
}

void registerItemMakers() {
    goods::setMaker(
        [](int category, int itemId, int quantity) {
            ItemFactory::create(static_cast<uint16_t>(category)).make(itemId, quantity);
        },
        [](int category, int quantity) {
            ItemFactory::create(static_cast<uint16_t>(category)).make(quantity);
        });
}
