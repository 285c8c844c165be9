/*
 * Serves boss battles: their levels, the player's clears, and the start and end of a play. Lookups
 * of battles and zones run in the background and hand their result to a callback, as
 * TBossBattleData or as value maps. A play goes through beginPlay, which fills play_, and then
 * endPlay, which reports the same play_ with the rewards from SyncRewardData and charges keys
 * through pay once the server answers with code 0. init must run before SyncBossBattleList, whose
 * updates only reach rows that init has seeded.
 */
#include "tables/BossModeData.h"

#include "app/GameController.h"
#include "data/ValueHelper.h"
#include "net/ServerManager.h"
#include "tables/MonsterData.h"
#include "tables/ResourceItemData.h"

using GameServer::Request;

namespace DB {

namespace {

constexpr int8_t kBossPlay = 3;

// A key of a result: "text:Id" is read as text, "int:Lv" as a number.
struct Key {
    const char* name;
    bool isText;
    const char* column = nullptr;  // when it has another name
};
// As text, BossHP and BossAD reach the caller without passing through an integer, whatever their
// length. A key listed here must be a column of each query that is read with this list.
constexpr Key kLevelKeys[] = {
    {"Id", true},        {"ZoneSettingId", true}, {"BossName", true},       {"Icon", true},
    {"Motion", true},    {"DetailsText", true},   {"DropCode", false},      {"Lv", false},
    {"Quantity", false}, {"BattleTime", false},   {"WeakTime", false},      {"WeakPoint", true},
    {"BossAT", false},   {"BossDT", false},       {"BossAS", false},        {"BossDDR", true},
    {"BossHP", true},    {"BossAD", true},        {"EliteQuantity", false}, {"EliteAT", false},
    {"EliteDT", false},  {"EliteAS", false},      {"EliteDDR", true},       {"EliteHP", true},
    {"EliteAD", true}};
constexpr Key kPlayerKeys[] = {{"BossId", true},    {"Race", false}, {"Background", true},
                               {"Audio", true},     {"BGM", true},   {"Clear", false},
                               {"ClearTime", false}};
// Only the list of one zone setting carries these two; the map of a single battle goes without
// them.
constexpr Key kListKeys[] = {{"Rank", false}, {"HeroMaxLevel", false}};
// BossId is a number here but text in kPlayerKeys, so its type depends on which lookup was asked.
constexpr Key kFullKeys[] = {{"BossId", false}};

// Without a row every key is still there, empty.
template <std::size_t N>
void read(engine::ValueMap& into, const Query& row, bool found, const Key (&keys)[N]) {
    // The row is touched only when found is true, so a query that gave no row can be passed in: Lv
    // becomes 0 and BossName an empty string.
    for (const Key& key : keys) {
        const char* column = key.column ? key.column : key.name;
        if (key.isText)
            into[key.name] = found ? row.text(column) : std::string();
        else
            into[key.name] = found ? row.integer(column) : 0;
    }
}

// Runs on the player's connection, where the content is attached as game and tables without a
// prefix are the player's. The LEFT JOIN keeps a level that has no row in tb_boss_battle. The text
// ends in a space because callers append their WHERE or ORDER BY to it.
const std::string kLevelOfPlayer =
    "SELECT a.*, b.BossId, b.Background, b.BGM, b.Race, b.BossAT, b.BossDT, b.EliteOn, b.EliteAT, "
    "b.EliteDT, c.BossName, c.Icon, c.Motion, c.Audio, (SELECT MAX(Lv) FROM tb_hero) HeroMaxLevel, "
    "z.Clear, z.ClearTime FROM game.tb_boss_battle_level a JOIN game.tb_zone_setting b ON "
    "a.ZoneSettingId=b.Id JOIN game.tb_boss c ON b.BossId=c.Id LEFT JOIN tb_boss_battle z ON "
    "a.Id=z.Id ";

using Maps = std::vector<engine::ValueMap>;

// The text in which becomes part of the SQL, so it must be a fixed clause; values belong in
// parameters, one for each question mark. Both are copied into the task, which may outlive the
// caller's arguments.
void load(const std::string& which, const std::vector<Query::Parameter>& parameters,
          std::function<void(BossModeData::Battles)> done) {
    inBackground<BossModeData::Battles>(
        [which, parameters](const OpenDatabases& open) {
            using Battle = TBossBattleData;
            static const Columns<Battle> kBattles =
                sideBattleColumns<Battle>({{"Id", &Battle::ID},
                                           {"ZoneSettingId", &Battle::ZoneSettingId},
                                           {"Quantity", &Battle::Quantity},
                                           {"DetailsText", &Battle::DetailsText},
                                           {"DropCode", &Battle::DropCode},
                                           {"HeroMaxLevel", &Battle::HeroMaxLevel},
                                           {"Clear", &Battle::Clear},
                                           {"ClearTime", &Battle::ClearTime}});
            Query rows(open.user(), kLevelOfPlayer + which, parameters);
            return DB::load(rows, kBattles);
        },
        std::move(done));
}

// --- the same rows as value maps, for callers that know no more than a name ---

void battleMap(const std::string& level, ValueMapHandler done) {
    inBackground<engine::ValueMap>(
        [level](const OpenDatabases& open) {
            engine::ValueMap battle;
            Query row(open.user(), kLevelOfPlayer + "WHERE a.Id=?", {level});
            const bool found = row.next();
            // A failed query gives a map without keys, while a level that does not exist gives all
            // keys with empty values. The test must stay before the reading, or the two would look
            // the same.
            if (row.failed()) return battle;
            read(battle, row, found, kLevelKeys);
            read(battle, row, found, kPlayerKeys);
            return battle;
        },
        [done = std::move(done)](engine::ValueMap battle) { done(battle); });
}

void battleMaps(const std::string& zoneSetting, ValueMapVectorHaldler done) {
    inBackground<Maps>(
        [zoneSetting](const OpenDatabases& open) {
            Maps battles;
            // The loop ends at the first next() without a row, so an unknown zone setting gives an
            // empty list and done is still called.
            for (Query rows(open.user(), kLevelOfPlayer + "WHERE a.ZoneSettingId=? ORDER BY a.Lv",
                            {zoneSetting});
                 rows.next();) {
                battles.emplace_back();
                read(battles.back(), rows, true, kLevelKeys);
                read(battles.back(), rows, true, kPlayerKeys);
                read(battles.back(), rows, true, kListKeys);
            }
            return battles;
        },
        [done = std::move(done)](Maps battles) { done(battles); });
}

void allBattleMaps(ValueMapVectorHaldler done) {
    inBackground<Maps>(
        [](const OpenDatabases& open) {
            Maps battles;
            // Content only: the rows have no Clear or ClearTime, nor Background and sound, which
            // is why kPlayerKeys cannot be read from them.
            for (Query rows(open.game(),
                            "SELECT a.*, b.BossId, b.BossAT, b.BossDT, b.EliteOn, b.EliteAT, "
                            "b.EliteDT, c.BossName, c.Icon, c.Motion FROM tb_boss_battle_level a "
                            "JOIN tb_zone_setting b ON a.ZoneSettingId=b.Id JOIN tb_boss c ON "
                            "b.BossId=c.Id ORDER BY a.Lv");
                 rows.next();) {
                battles.emplace_back();
                read(battles.back(), rows, true, kLevelKeys);
                read(battles.back(), rows, true, kFullKeys);
            }
            return battles;
        },
        [done = std::move(done)](Maps battles) { done(battles); });
}

}  // namespace

BossModeData::BossModeData() {
    callbackByMap("BeginBossPlay", [this](engine::ValueMap play, Done done) {
        beginPlay(need(play, "Id"), need(play, "BeginValue"), codeTo(done));
    });
    callbackByMap("EndBossPlay", [this](engine::ValueMap play, Done done) {
        // The braces fill Result by position, so time, result, end value and stage count must keep
        // this order.
        endPlay({need(play, "PlayTime"), need(play, "PlayResult"), need(play, "EndValue"),
                 need(play, "StageCount")},
                codeTo(done));
    });
    callbackByMap("ClearBossBattle", [this](engine::ValueMap battle, Done done) {
        // The win is written on the calling thread, before done is called. Without a ClearTime it
        // counts as 60 seconds.
        saveClear(need(battle, "Id"), ValueHelper::tryGetInt(battle, "ClearTime", 60));
        done(nullptr);
    });
    sync("SyncBossBattleList", [](const JsonValue& list) {
        const OpenDatabases open;
        // The server's time replaces the stored one even if it is slower, unlike in saveClear. A
        // battle without a seeded row is passed over, as UPDATE adds none.
        for (const JsonValue& battle : list.items())
            Query(open.user(), "UPDATE tb_boss_battle SET Clear=1, ClearTime=? WHERE Id=?",
                  {battle["BestTime"].integer(), battle["BossBattleLevelID"].integer()})
                .run();
        return 0;
    });
    sync("SyncRewardData", [this](const JsonValue& list) {
        // Each reply replaces the rewards before it. endPlay claims what is here at that moment,
        // so the reply has to arrive first.
        rewards_ = ResourceItemData::get()->rewards(list);
        return 0;
    });
    list("RewardItemDataList", [this] { return rewards_; });
    // The written return type matters: without it the lambda would return a copy of the list
    // instead of a reference to bosses_.
    mapList("EventBossList", [this](const engine::ValueMap&) -> const Maps& { return bosses_; });
    mapCallback("EventBattle", [](engine::ValueMap wanted, ValueMapHandler done) {
        battleMap(wanted.at("Id").asString(), done);
    });
    mapListCallback("EventBattleList", [](engine::ValueMap wanted, ValueMapVectorHaldler done) {
        battleMaps(wanted.at("ZoneSettingId").asString(), done);
    });
    mapListCallback("EventBattleFullList",
                    [](engine::ValueMap, ValueMapVectorHaldler done) { allBattleMaps(done); });
    mapListCallback("EventMonsterList", [](engine::ValueMap wanted, ValueMapVectorHaldler done) {
        inBackground<Maps>(
            [race = need(wanted, "Race")](const OpenDatabases& open) {
                return monstersOfRace(open, race);
            },
            [done](Maps monsters) { done(monsters); });
    });
    mapCallback("ZoneData", [](engine::ValueMap wanted, ValueMapHandler done) {
        loadZone(wanted.at("Zone").asString(), done);
    });
}

bool BossModeData::init(TSqliteConnection* connections) {
    *play_ = {};
    // Cleared first, so that another init rebuilds the list instead of doubling it. Only zone
    // settings with AppearType 2 get in, and the boss's own Race goes before that of the setting.
    bosses_.clear();
    for (Query rows(connections->game,
                    "SELECT a.BossId, a.Id ZoneSettingId, a.ZoneName, a.Background, a.BGM, "
                    "ifnull(b.Race, a.Race) Race, a.BossAT, a.BossDT, a.EliteOn, a.EliteAT, "
                    "a.EliteDT, b.BossName, b.Icon, b.Motion, b.BasicSkill FROM tb_zone_setting a "
                    "JOIN tb_boss b ON a.BossId=b.Id WHERE a.AppearType=2 ORDER BY a.Id");
         rows.next();)
        bosses_.push_back(rowToMap(rows));

    // What was cleared, the server tells anew with each start.
    Query(connections->user, "SAVEPOINT bosses").run();
    // Deleting and seeding belong together: if the first fails the second is not tried, and each
    // level of the content gets a row with Clear and ClearTime at 0.
    const bool isSeeded =
        Query(connections->user, "DELETE FROM tb_boss_battle").run() &&
        Query(connections->user,
              "INSERT INTO tb_boss_battle(Id, Clear, ClearTime) SELECT Id, 0, 0 FROM "
              "game.tb_boss_battle_level")
            .run();
    // Brings back the old rows if either step failed, so the table is not left empty or half
    // filled.
    if (!isSeeded) Query(connections->user, "ROLLBACK TO bosses").run();
    // Needed in both cases, because ROLLBACK TO undoes the changes but leaves the savepoint open.
    Query(connections->user, "RELEASE bosses").run();
    return true;
}

void BossModeData::loadBattle(int level, std::function<void(TBossBattleData)> done) {
    // done is called even if nothing was found, then with a default battle, so the caller has to
    // check what it gets.
    load("WHERE a.Id=?", {level}, [done = std::move(done)](Battles found) {
        done(found.empty() ? TBossBattleData() : std::move(found.front()));
    });
}

void BossModeData::loadBattles(int zoneSetting, std::function<void(Battles)> done) {
    load("WHERE a.ZoneSettingId=? ORDER BY a.Lv", {zoneSetting}, std::move(done));
}

void BossModeData::loadAllBattles(std::function<void(Battles)> done) {
    load("ORDER BY a.Lv", {}, std::move(done));
}

void BossModeData::loadZone(const std::string& id, ValueMapHandler done) {
    inBackground<engine::ValueMap>(
        [id](const OpenDatabases& open) {
            static constexpr Key kKeys[] = {{"Id", true},
                                            {"ZoneName", true},
                                            {"Background", true},
                                            {"Stage", false},
                                            {"StageBoss", false}};
            engine::ValueMap result;
            Query row(open.user(),
                      "SELECT a.*, b.Stage, b.StageBoss FROM game.tb_zone a LEFT JOIN tb_zone b "
                      "ON a.Id=b.Id WHERE b.Id=?",
                      {id});
            const bool found = row.next();
            // After a failed query the map stays without keys; a zone that is not found has all
            // five, with empty texts and zeros.
            if (!row.failed()) read(result, row, found, kKeys);
            return result;
        },
        [done = std::move(done)](engine::ValueMap zone) { done(zone); });
}

void BossModeData::beginPlay(int level, int count, std::function<void(int)> done) {
    *play_ = {};  // no older battle may be reported in this one's place
    // The level and the count stay in play_ until the end of the battle, where endPlay takes from
    // them what has to be paid.
    play_->PlayType = kBossPlay;
    play_->PlayTarget = level;
    play_->BeginValue = count;
    clear();
    ServerManager::getInstance()->sendServer(Request::BeginUserPlay, std::move(done), play_);
}

void BossModeData::endPlay(const Result& result, std::function<void(int)> done) {
    // Only the outcome is filled in here; PlayTarget and BeginValue must still be those of
    // beginPlay. The numbers are narrowed to 16 bits, which hold at most 32767.
    play_->PlayType = kBossPlay;
    play_->PlayTime = static_cast<int16_t>(result.time);
    play_->PlayResult = static_cast<int16_t>(result.result);
    play_->EndCount = static_cast<int16_t>(result.endValue);
    play_->StageCount = static_cast<int16_t>(result.stages);
    // Level and count are copied into the callback now, so a new beginPlay that resets play_
    // before the answer comes does not change what this battle costs.
    ServerManager::getInstance()->claim(
        Request::EndUserPlaySimple, ResourceItemData::goods(rewards_),
        [level = play_->PlayTarget, count = play_->BeginValue, done = std::move(done)](int code) {
            // Keys are taken only for code 0, and before done runs, so the caller already sees the
            // new balance. done itself may be empty.
            if (code == 0) pay(level, count);
            if (done) done(code);
        },
        play_);
}

void BossModeData::pay(int64_t level, int count) {
    const OpenDatabases open;
    Query price(open.game(), "SELECT Quantity FROM tb_boss_battle_level WHERE Id=?", {level});
    // The price of the level is multiplied by the count given at the start: a Quantity of 2 and a
    // count of 3 take 6 keys. A level without a row takes none.
    if (price.next())
        GameController::getInstance()->subProperty(property::kDungeonKey, price.integer(0) * count);
}

// A slower win takes nothing away.
void BossModeData::saveClear(int level, int seconds) {
    const OpenDatabases open;
    // The inner SELECT skips a row whose Clear or ClearTime is 0, so a seeded 0 never passes for a
    // best time. With 50 stored, a win in 62 keeps 50; with only the seeded row, ifnull falls back
    // to the new time and 62 is stored. Using ?1 and ?2 by number lets two parameters fill all the
    // places.
    Query(open.user(),
          "INSERT OR REPLACE INTO tb_boss_battle(Id, Clear, ClearTime) VALUES(?1, 1, min(?2, "
          "ifnull((SELECT ClearTime FROM tb_boss_battle WHERE Id=?1 AND Clear AND ClearTime), "
          "?2)))",
          {level, seconds})
        .run();
}

}  // namespace DB
