/*
 * Answers named requests about treasure dungeons and their levels, and reports a run to the server
 * at its start and at its end. The constructor ties the names to the methods. Init reads both
 * tables into memory, and the sync handlers then write the server's numbers over those rows, so
 * they need init to have run. A run is carried by one shared record, play_: beginPlay empties it
 * and endPlay fills in the outcome. The entry and the price of a run are booked only once the
 * server has answered with 0.
 */
#include "tables/DungeonData.h"

#include <algorithm>

#include "app/GameController.h"
#include "app/Links.h"
#include "net/ServerManager.h"

using GameServer::Request;

namespace DB {

namespace {

constexpr int8_t kTreasurePlay = 2;
constexpr int kAtOnce = 2;  // a result

}  // namespace

DungeonData::DungeonData() {
    callbackByMap("BeginEventPlay", [this](engine::ValueMap play, Done done) {
        beginPlay(need(play, "DungeonID"), need(play, "Id"), codeTo(done));
    });
    callbackByMap("EndEventPlay", [this](engine::ValueMap play, Done done) {
        endPlay({.dungeon = need(play, "DungeonID"),
                 .level = need(play, "Id"),
                 .time = need(play, "PlayTime"),
                 .result = need(play, "PlayResult"),
                 .endValue = need(play, "EndValue"),
                 .stages = need(play, "StageCount")},
                codeTo(done));
    });
    // Looks in the rows held in memory and gives null for an unknown Id. The map callback of the
    // same name below reads another table, tb_dungeon, and searches by MobImage.
    getByMap<TEventDungeonData>("DungeonData", [this](const engine::ValueMap& wanted) {
        return dungeon(need(wanted, "Id"));
    });
    list("DungeonDataList", [this] { return dungeons(); });
    listByMap("DungeonLevelDataList",
              [this](const engine::ValueMap& wanted) { return levels(need(wanted, "Id")); });
    mapCallback("DungeonData", [](engine::ValueMap wanted, ValueMapHandler done) {
        // The image name is copied out of the map now, because the query runs in the background,
        // after this handler may have returned.
        inBackground<engine::ValueMap>(
            [image = wanted.at("MobImage").asString()](const OpenDatabases& open) {
                engine::ValueMap result;
                Query row(open.game(), "SELECT * FROM tb_dungeon WHERE MobImage=?", {image});
                const bool found = row.next();
                // A failed query gives an empty map. A query that finds no row goes on and fills
                // the keys with 0 and empty text, so the receiver can tell the two apart.
                if (row.failed()) return result;
                for (const char* key : {"Id", "EnterLimit"})
                    result[key] = found ? row.integer(key) : 0;
                for (const char* key : {"DungeonIcon", "MobImage", "Background"})
                    result[key] = found ? row.text(key) : std::string();
                return result;
            },
            [done](engine::ValueMap row) { done(row); });
    });
    mapCallback("DropCoin", [](engine::ValueMap wanted, ValueMapHandler done) {
        inBackground<engine::ValueMap>(
            [zone = need(wanted, "Zone"),
             stage = need(wanted, "Stage")](const OpenDatabases& open) -> engine::ValueMap {
                // The request gives the zone's number, but tb_stage keeps the zone's Id, so
                // tb_zone is joined to get from one to the other. CoinDrop comes from the level
                // row that NorStageLevelId points to.
                Query row(open.game(),
                          "SELECT a.Id, a.Stage, a.ZoneId, b.CoinDrop FROM tb_stage a JOIN "
                          "tb_stage_level b ON a.NorStageLevelId=b.Id JOIN tb_zone c ON "
                          "a.ZoneId=c.Id WHERE c.Zone=? AND a.Stage=?",
                          {zone, stage});
                const bool found = row.next();
                if (row.failed()) return {};
                if (!found) return {{"Id", 0}, {"Stage", 0}, {"ZoneId", ""}, {"CoinDrop", ""}};
                // Columns are read by their place in the SELECT above, so a change to its order
                // has to be made here too.
                return {{"Id", row.integer(0)},
                        {"Stage", row.integer(1)},
                        {"ZoneId", row.text(2)},
                        {"CoinDrop", row.text(3)}};
            },
            [done](engine::ValueMap row) { done(row); });
    });
    sync("SyncPlayData", [this](const JsonValue& list) {
        for (const JsonValue& entry : list.items()) {
            TEventDungeonData* dungeon = this->dungeon(entry["DungeonID"].integer());
            // Dungeons that the table doesn't have are skipped: the server's list can change rows
            // but not add them.
            if (!dungeon) continue;
            dungeon->EnterCount = static_cast<int8_t>(entry["EnterCount"].integer());
            dungeon->EnterLevel = static_cast<int8_t>(entry["EnterLevel"].integer());
        }
        return 0;
    });
    // The list is accepted and left unread; 0 is the answer whatever it holds.
    sync("SyncRewardData", [](const JsonValue&) { return 0; });
    sync("SyncDungeonLevelList", [this](const JsonValue& list) { return syncLevels(list); });
    set("ResetEnterCount", [this] {
        resetEnterCount();
        return 0;
    });
}

bool DungeonData::init(TSqliteConnection* connections) {
    *play_ = {};
    using Dungeon = TEventDungeonData;
    static const Columns<Dungeon> kDungeons{{"Id", &Dungeon::Id},
                                            {"DungeonType", &Dungeon::DungeonType},
                                            {"EnterLimit", &Dungeon::EnterLimit},
                                            {"DungeonIcon", &Dungeon::DungeonIcon},
                                            {"Background", &Dungeon::Background},
                                            {"Motion", &Dungeon::Motion},
                                            {"BGM", &Dungeon::BGM}};
    dungeons_.read(connections->game, "SELECT * FROM tb_dungeon_info ORDER BY Id ASC", kDungeons);
    // Neither field is among the columns above, so both are set to 0 by hand on each init and stay
    // so until SyncPlayData brings the player's own counts.
    for (Dungeon& dungeon : dungeons_) dungeon.EnterCount = dungeon.EnterLevel = 0;

    using Level = TEventDungeonLevelData;
    // RewardItemID and QuantityMax are not read from the table. They come only from the server,
    // through syncLevels.
    static const Columns<Level> kLevels{{"Id", &Level::Id},
                                        {"DungeonID", &Level::DungeonID},
                                        {"Difficulty", &Level::Difficulty},
                                        {"ItemCategory", &Level::ItemCategory},
                                        {"QuantityLimit", &Level::QuantityLimit},
                                        {"QuantityOnce", &Level::QuantityOnce},
                                        {"TimeLimit", &Level::TimeLimit},
                                        {"InstantQuantity", &Level::InstantQuantity},
                                        {"MoveSpeed", &Level::MoveSpeed},
                                        {"RespawnPoint", &Level::RespawnPoint},
                                        {"RespawnTimeMin", &Level::RespawnTimeMin},
                                        {"RespawnTimeMax", &Level::RespawnTimeMax},
                                        {"RespawnTimeGap", &Level::RespawnTimeGap},
                                        {"Icon", &Level::Icon},
                                        {"MobSkin", &Level::MobSkin},
                                        {"Audio", &Level::Audio},
                                        {"ActionGuide", &Level::ActionGuide}};
    levels_.read(connections->game, "SELECT * FROM tb_dungeon_level", kLevels);
    return true;
}

int DungeonData::syncLevels(const JsonValue& list) {
    for (const JsonValue& entry : list.items()) {
        // The server writes "ID" where the table has "Id". Speed, respawn, picture and sound
        // fields are not in this list and keep the table's values.
        auto* level = levels_.find(&TEventDungeonLevelData::Id, entry["ID"].integer());
        if (!level) continue;
        // Narrows to 16 bits, as the fields are: a value above 32767 would not survive.
        const auto number = [&entry](const char* key) {
            return static_cast<int16_t>(entry[key].integer());
        };
        level->DungeonID = entry["DungeonID"].integer();
        level->Difficulty = static_cast<int8_t>(entry["Difficulty"].integer());
        level->RewardItemID = entry["RewardItemID"].integer();
        level->ItemCategory = entry["ItemCategory"].integer();
        level->QuantityLimit = number("QuantityLimit");
        level->QuantityOnce = number("QuantityOnce");
        level->QuantityMax = number("QuantityMax");
        level->TimeLimit = number("TimeLimit");
        level->InstantQuantity = number("InstantQuantity");
    }
    return 0;
}

// The record is emptied first, so that the time, result and counts of the run before don't go out
// with the new one.
void DungeonData::beginPlay(int dungeon, int level, std::function<void(int)> done) {
    *play_ = {};
    play_->PlayType = kTreasurePlay;
    play_->PlayTarget = dungeon;
    play_->BeginValue = play_->EndValue = level;
    // The request shares play_ with this object instead of taking a copy, so later writes to the
    // record show in both.
    ServerManager::getInstance()->sendServer(Request::BeginUserPlay, std::move(done), play_);
}

// Expects beginPlay to have run for the same dungeon. The record isn't emptied here: fields that
// are not set below go out as they were left.
void DungeonData::endPlay(const Result& result, std::function<void(int)> done) {
    play_->PlayType = kTreasurePlay;
    play_->PlayTarget = result.dungeon;
    play_->BeginValue = play_->EndValue = result.level;
    play_->PlayTime = static_cast<int16_t>(result.time);
    play_->EndCount = static_cast<int16_t>(result.endValue);
    play_->PlayResult = static_cast<int16_t>(result.result);
    play_->StageCount = static_cast<int16_t>(result.stages);
    // Null for an unknown level. The run is then still reported, but with no price and no goods.
    const auto* level = levels_.find(&TEventDungeonLevelData::Id, result.level);
    // Only a run done at once has a price. With an InstantQuantity of 30, result 2 costs 30
    // rubies, while results 0 and 1 cost nothing.
    const int price = level && result.result == kAtOnce ? level->InstantQuantity : 0;
    ServerManager::getInstance()->claim(
        Request::EndUserPlaySimple, gains(level, result.result),
        [this, dungeon = result.dungeon, isFailed = result.result == 0, price,
         done = std::move(done)](int code) {
            if (code == 0 && !isFailed) incEnterCount(dungeon);  // a failed run uses no entry
            // Paid after the server has agreed, so a refused quick clear leaves the player's
            // rubies alone.
            if (code == 0 && price > 0) GameController::getInstance()->subPlainCash(price);
            if (done) done(code);
        },
        play_);
}

std::vector<Ledger::Goods> DungeonData::gains(const TEventDungeonLevelData* level, int result) {
    const auto& gains = Links::get().dungeonGains;
    // The link is called only for a known level and a run that didn't fail. When it isn't set, the
    // quantity is 0 and the claim goes out without goods.
    const int quantity = level && gains && result != 0 ? gains() : 0;
    if (quantity <= 0) return {};
    const int source =
        result == kAtOnce ? ruby_source::kInstantTreasure : ruby_source::kRubyDungeon;
    // Only rubies are logged, under a source that tells a quick clear from a played run. Other
    // goods pass without an entry.
    if (const auto& log = Links::get().sendLog; log && level->ItemCategory == property::kRuby)
        log(static_cast<int>(AnalyticsKind::Credits), source, property::kRuby, quantity);
    return {{.category = level->ItemCategory, .quantity = quantity}};
}

void DungeonData::incEnterCount(int id) {
    TEventDungeonData* dungeon = this->dungeon(id);
    if (!dungeon) return;
    // Stops at the limit: with an EnterLimit of 3, a count of 2 becomes 3, and a count of 3 stays
    // 3.
    dungeon->EnterCount =
        std::min(static_cast<int8_t>(dungeon->EnterCount + 1), dungeon->EnterLimit);
    dungeon->EnterLevel = static_cast<int8_t>(id);
}

void DungeonData::resetEnterCount() {
    for (TEventDungeonData& dungeon : dungeons_) dungeon.EnterCount = 0;
}

}  // namespace DB
