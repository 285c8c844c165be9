/*
 * Fits the common item table to weapons: the constructor gives `ItemTable` the names, requests and
 * queries to work with, and `init` loads the rows. What is particular here is the hero: lists and
 * stats are picked by him, and the two overrides carry a change of a weapon on to his stats and
 * notices.
 */
#include "tables/WeaponData.h"

#include "app/Events.h"
#include "app/Ids.h"
#include "app/Links.h"
#include "net/Request.h"
#include "stats/StatController.h"

namespace DB {

WeaponData::WeaponData()
    : ItemTable([]() -> const Manner& {
          // The base keeps to one description for all its work, matched by position, so the order
          // of these entries matters. It is static, so the reference handed to the base stays
          // valid after the lambda has returned. The stat query renames `WeaponId` to `ItemId`.
          static constexpr Manner kManner{
              "weapon",
              "WeaponID",
              "BuildupItem",
              GameServer::Request::GetUserWeaponList,
              GameServer::Request::BuildUpUserWeapon,
              GameServer::Request::UpgradeUserWeapon,
              "SELECT WeaponNum, Grade, Quantity FROM tb_item_weapon_upgrade",
              "SELECT WeaponId AS ItemId, Grade, StatGroupGrouping FROM tb_item_weapon_stat"};
          return kManner;
      }()) {
    // Both registrations below get their own copy of this lambda, so the plain list and the
    // callback list give the same weapons.
    const auto ofHero = [this](const engine::ValueMap& wanted) {
        return weaponsOf(need(wanted, "Hero"));
    };
    listByMap("HeroWeaponList", ofHero);
    callbackListed("HeroWeaponList", ofHero);
    // The result of `addCopies` becomes a code: 0 when it succeeds, -1 when not.
    setByMap("AddItems", [this](const engine::ValueMap& items) {
        return addCopies(need(items, "Id"), need(items, "Quantity")) ? 0 : -1;
    });
    callbackByMap("ItemData", [this](engine::ValueMap wanted, Done done) {
        done(refreshed(need(wanted, "Id")));
    });
    callbackListed("WeaponStatList", [this](const engine::ValueMap& wanted) {
        return ownedStats(need(wanted, "Hero"));
    });
    callbackListed("ViewWeaponStatList", [this](const engine::ValueMap& wanted) {
        return allStats(need(wanted, "Hero"));
    });
    sync("SyncUserWeaponList", [this](const JsonValue& list) { return syncItems(list); });
}

bool WeaponData::init(TSqliteConnection* connections) {
    static const Columns<TItemData> kColumns{
        {"Id", &TItemData::Id},         {"WeaponName", &TItemData::Name},
        {"Icon", &TItemData::Icon},     {"ImageA", &TItemData::ImageA},
        {"ImageB", &TItemData::ImageB}, {"WeaponNum", &TItemData::WeaponNum},
        {"Hero", &TItemData::Hero}};
    loadItems(connections, "SELECT * FROM tb_item_weapon ORDER BY Id, WeaponNum DESC", kColumns);
    return true;
}

// Looks through all items and keeps their order. The pointers lead to the table's own records, so
// a change made through one is seen everywhere; a hero without weapons gives an empty list.
std::vector<TItemData*> WeaponData::weaponsOf(int hero) const {
    std::vector<TItemData*> weapons;
    for (TItemData* weapon : items_)
        if (weapon->Hero == hero) weapons.push_back(weapon);
    return weapons;
}

std::vector<TItemData*> WeaponData::ownedWeaponsOf(int hero) const {
    std::vector<TItemData*> weapons = weaponsOf(hero);
    // Only the list made here is thinned out; the records stay in the table.
    std::erase_if(weapons, [](const TItemData* weapon) { return weapon->Quantity == 0; });
    return weapons;
}

// The hero's stats are refreshed as a whole, not just by this weapon's share.
void WeaponData::applyStats(const TItemData& weapon) {
    StatController::getInstance()->updateHeroStat(weapon.Hero);
}

void WeaponData::announce(const TItemData& weapon, int quantity) {
    // The weapon is noted with its quantity, then the hero's tab with 1, however many came: hero 3
    // marks `kWeaponTab` + 3. The event comes last, when both notices are in place.
    notice(2, weapon.Id, quantity);
    notice(1, content_id::kWeaponTab + weapon.Hero, 1);
    events::post(events::noticeHero);
}

}  // namespace DB
