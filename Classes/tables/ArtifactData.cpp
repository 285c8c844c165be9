/*
 * Sets up the shared item table for artifacts and adds what is special to them. The constructor
 * hands ItemTable the requests and queries to work with and registers the named lookups, and init
 * loads the rows behind them. Because artifacts count for the whole party, a change of one
 * refreshes the stats of all heroes.
 */
#include "tables/ArtifactData.h"

#include "app/Events.h"
#include "app/Ids.h"
#include "engine/app/Scheduler.h"
#include "net/Request.h"
#include "stats/StatController.h"

namespace DB {

ArtifactData::ArtifactData()
    : ItemTable([]() -> const Manner& {
          // Static, so that the returned reference outlives the lambda. The column aliases matter:
          // the upgrade query supplies a constant 0 as WeaponNum, and the stat query renames
          // ArtifactId to ItemId.
          static constexpr Manner kManner{
              "artifact",
              "ArtifactID",
              "BuildUpItem",
              GameServer::Request::GetUserArtifactList,
              GameServer::Request::BuildUpUserArtifact,
              GameServer::Request::UpgradeUserArtifact,
              "SELECT 0 AS WeaponNum, Grade, Quantity FROM tb_item_artifact_upgrade",
              "SELECT ArtifactId AS ItemId, Grade, StatGroupGrouping FROM tb_item_artifact_stat"};
          return kManner;
      }()) {
    list("ArtifactItemList", [this] { return items_; });
    callbackListed("ArtifactItemList", [this](const engine::ValueMap&) { return items_; });
    callbackByMap("ItemData",
                  [this](engine::ValueMap wanted, Done done) { done(item(need(wanted, "Id"))); });
    callbackListed("ArtifactStatList", [this](const engine::ValueMap&) { return ownedStats(); });
    callbackListed("ViewArtifactStatList", [this](const engine::ValueMap&) { return allStats(); });
    sync("SyncUserData", [this](const JsonValue& list) { return syncItems(list); });
    // Beside the main thread, into the player's own database; nothing reads it there.
    callbackByMap("itemBuildChange", [](engine::ValueMap wanted, Done done) {
        // Both values are taken before the work leaves this thread, and a build above 100 is
        // stored as 100.
        const int id = need(wanted, "Id"), build = std::min(100, need(wanted, "Build"));
        inBackground<bool>(
            [id, build](const OpenDatabases& open) {
                // The cost of one build-up is looked up by the artifact's grade in the attached
                // content and taken from Quantity in the same statement, so level and quantity
                // change together.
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
    // A failure is reported through the scheduler with 1000 added, so code 1 arrives as 1001.
    // Loading goes on all the same.
    if (Query grades(connections->game, "SELECT Grade FROM tb_item_buildup"); grades.failed())
        engine::Scheduler::instance().post([code = grades.code()] {
            events::post(events::databaseError, engine::Value(code + 1000));
        });
    loadItems(connections, "SELECT * FROM tb_item_artifact", kColumns);
    return true;
}

std::vector<TItemData*> ArtifactData::ownedArtifacts() const {
    // A copy of the pointers: erasing from it leaves items_ whole, while the artifacts themselves
    // are shared.
    std::vector<TItemData*> artifacts = items_;
    std::erase_if(artifacts, [](const TItemData* artifact) { return artifact->Quantity == 0; });
    return artifacts;
}

void ArtifactData::applyStats(const TItemData&) {
    StatController::getInstance()->updateAllHeroStat();
}

void ArtifactData::announce(const TItemData& artifact, int quantity) {
    // The event comes last, so whoever handles it finds both notices already given.
    notice(2, artifact.Id, quantity);
    notice(1, content_id::kArtifactTab, 1);
    events::post(events::noticeParty);
}

}  // namespace DB
