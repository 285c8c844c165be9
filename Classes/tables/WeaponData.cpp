#include "tables/WeaponData.h"

#include "app/Events.h"
#include "app/Ids.h"
#include "app/Links.h"
#include "engine/app/Scheduler.h"
#include "net/Request.h"
#include "stats/StatController.h"

namespace DB {

namespace {

void notice(int kind, int id, int count) {
    if (const auto& raise = Links::get().setNotice) raise(kind, id, count);
}

}  // namespace

// --- weapons ---

WeaponData::WeaponData()
    : ItemTable([]() -> const Manner& {
          static constexpr Manner kManner{
              "weapon",
              "WeaponID",
              GameServer::Request::BuildUpUserWeapon,
              GameServer::Request::UpgradeUserWeapon,
              "SELECT WeaponNum, Grade, Quantity FROM tb_item_weapon_upgrade",
              "SELECT WeaponId AS ItemId, Grade, StatGroupGrouping FROM tb_item_weapon_stat"};
          return kManner;
      }()) {
    getByMap<TItemData>("ItemData", [this](const engine::ValueMap& wanted) {
        return refreshed(need(wanted, "Id"));
    });
    const auto ofHero = [this](const engine::ValueMap& wanted) {
        return weaponsOf(need(wanted, "Hero"));
    };
    listByMap("HeroWeaponList", ofHero);
    callbackListed("HeroWeaponList", ofHero);
    setByMap("AddItems", [this](const engine::ValueMap& items) {
        return addCopies(need(items, "Id"), need(items, "Quantity")) ? 0 : -1;
    });
    callbackByMap("AddItems", [this](engine::ValueMap items, Done done) {
        if (addCopies(need(items, "Id"), need(items, "Quantity"))) done(nullptr);
    });
    callbackByMap("BuildupItem", [this](engine::ValueMap wanted, Done done) {
        buildUp(need(wanted, "Id"), need(wanted, "Buildup"), codeTo(done));
    });
    callbackByMap("UpgradeItem", [this](engine::ValueMap wanted, Done done) {
        upgrade(need(wanted, "Id"), codeTo(done));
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

std::vector<TItemData*> WeaponData::weaponsOf(int hero) const {
    std::vector<TItemData*> weapons;
    for (TItemData* weapon : items_)
        if (weapon->Hero == hero) weapons.push_back(weapon);
    return weapons;
}

std::vector<TItemData*> WeaponData::ownedWeaponsOf(int hero) const {
    std::vector<TItemData*> weapons = weaponsOf(hero);
    std::erase_if(weapons, [](const TItemData* weapon) { return weapon->Quantity == 0; });
    return weapons;
}

void WeaponData::applyStats(const TItemData& weapon) {
    StatController::getInstance()->applyToTarget(weapon.Hero);
    if (const auto& tell = Links::get().heroStatsChanged) tell(weapon.Hero, false);
}

void WeaponData::announce(const TItemData& weapon, int quantity) {
    notice(2, weapon.Id, quantity);
    notice(1, content_id::kWeaponTab + weapon.Hero, 1);
    events::post(events::noticeHero);
}

// --- artifacts ---

ArtifactData::ArtifactData()
    : ItemTable([]() -> const Manner& {
          static constexpr Manner kManner{
              "artifact",
              "ArtifactID",
              GameServer::Request::BuildUpUserArtifact,
              GameServer::Request::UpgradeUserArtifact,
              "SELECT 0 AS WeaponNum, Grade, Quantity FROM tb_item_artifact_upgrade",
              "SELECT ArtifactId AS ItemId, Grade, StatGroupGrouping FROM tb_item_artifact_stat"};
          return kManner;
      }()) {
    getByMap<TItemData>("ItemData", [this](const engine::ValueMap& wanted) {
        return refreshed(need(wanted, "Id"));
    });
    list("ArtifactItemList", [this] { return items_; });
    callbackListed("ArtifactItemList", [this](const engine::ValueMap&) { return items_; });
    callbackByMap("AddItems", [this](engine::ValueMap items, Done done) {
        if (addCopies(need(items, "Id"), need(items, "Quantity"))) done(nullptr);
    });
    callbackByMap("BuildUpItem", [this](engine::ValueMap wanted, Done done) {
        buildUp(need(wanted, "Id"), need(wanted, "Buildup"), codeTo(done));
    });
    callbackByMap("UpgradeItem", [this](engine::ValueMap wanted, Done done) {
        upgrade(need(wanted, "Id"), codeTo(done));
    });
    callbackByMap("ItemData",
                  [this](engine::ValueMap wanted, Done done) { done(item(need(wanted, "Id"))); });
    callbackListed("ArtifactStatList", [this](const engine::ValueMap&) { return ownedStats(); });
    callbackListed("ViewArtifactStatList", [this](const engine::ValueMap&) { return allStats(); });
    sync("SyncUserData", [this](const JsonValue& list) { return syncItems(list); });
    // Beside the main thread, into the player's own database; nothing reads it there.
    callbackByMap("itemBuildChange", [](engine::ValueMap wanted, Done done) {
        const int id = need(wanted, "Id"), build = std::min(100, need(wanted, "Build"));
        inBackground<bool>(
            [id, build](const OpenDatabases& open) {
                return Query(open.user(),
                             "UPDATE tb_item_artifact SET Build=?, Quantity=Quantity-(SELECT "
                             "Quantity FROM game.tb_item_buildup WHERE Grade=(SELECT Grade FROM "
                             "tb_item_artifact WHERE Id=?)) WHERE Id=?",
                             {build, id, id})
                    .run();
            },
            [done](bool) { done(nullptr); });
    });
}

bool ArtifactData::init(TSqliteConnection* connections) {
    static const Columns<TItemData> kColumns{
        {"Id", &TItemData::Id}, {"ArtifactName", &TItemData::Name}, {"Icon", &TItemData::Icon}};
    if (Query grades(connections->game, "SELECT Grade FROM tb_item_buildup"); grades.failed())
        engine::Scheduler::instance().post([code = grades.code()] {
            events::post(events::databaseError, engine::Value(code + 1000));
        });
    loadItems(connections, "SELECT * FROM tb_item_artifact", kColumns);
    return true;
}

std::vector<TItemData*> ArtifactData::ownedArtifacts() const {
    std::vector<TItemData*> artifacts = items_;
    std::erase_if(artifacts, [](const TItemData* artifact) { return artifact->Quantity == 0; });
    return artifacts;
}

void ArtifactData::applyStats(const TItemData&) {
    StatController::getInstance()->updateAllHeroStat();
}

void ArtifactData::announce(const TItemData& artifact, int quantity) {
    notice(2, artifact.Id, quantity);
    notice(1, content_id::kArtifactTab, 1);
    events::post(events::noticeParty);
}

}  // namespace DB
