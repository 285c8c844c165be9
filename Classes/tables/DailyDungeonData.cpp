/*
 * Runs the dungeon of the day, from its content tables to the request that claims its goods. init
 * reads dungeons, levels and expected rewards; the server's replies then bring today's entry count
 * and the rewards of the battle. beginPlay starts a fresh play record and endPlay completes that
 * same record, so they must be called in that order. Between them syncRewards fills the list that
 * endPlay claims from. Whether today's dungeon is open is kept in the settings, under a key for
 * the weekday.
 */
#include "tables/DailyDungeonData.h"

#include "app/SettingKeys.h"
#include "app/TimeManager.h"
#include "engine/base/Text.h"
#include "engine/files/Settings.h"
#include "net/ServerManager.h"
#include "tables/MonsterData.h"
#include "tables/ResourceItemData.h"

using GameServer::Request;

namespace DB {

namespace {

// Sent as PlayType with both requests, so that begin and end speak of the same kind of play.
constexpr int8_t kDailyPlay = 4;

int today() {
    return TimeManager::getInstance()->getWeekDay();
}
// The weekday is part of the key, so what was stored on a Monday does not answer for a Tuesday.
std::string openKey() {
    return engine::format(setting::kDailyDungeon, today());
}

}  // namespace

DailyDungeonData::DailyDungeonData() {
    list("RewardItemDataList", [this] { return rewards_; });
    getByValue<TDailyDungeonData>("DungeonData", [this](int weekday) { return dungeon(weekday); });
    list("DataList", [this] { return dungeons(); });
    listByValue("LevelDataList", [this](int dungeon) { return levels(dungeon); });
    listByValue("ExpectedRewardItems", [this](int level) { return expectedRewards(level); });
    callbackByMap("BeginPlay", [this](engine::ValueMap play, Done done) {
        beginPlay(need(play, "PlayTarget"), need(play, "BeginValue"), codeTo(done));
    });
    callbackByMap("EndPlay", [this](engine::ValueMap play, Done done) {
        endPlay(need(play, "PlayTime"), need(play, "PlayResult"), codeTo(done));
    });
    // Answers from the stored setting alone; the server is not asked.
    predicate("CheckAvailable", [this](const engine::ValueMap&) { return isOpen(); });
    sync("SyncDailyDungeon", [this](const JsonValue& reply) { return syncDungeon(reply); });
    sync("SyncRewardData", [this](const JsonValue& list) { return syncRewards(list); });
    mapListCallback("SpawnMonsters", [](engine::ValueMap wanted, ValueMapVectorHaldler done) {
        using Monsters = std::vector<engine::ValueMap>;
        // Without a race there is nothing to search for: the empty list is handed over within this
        // call, and no database is opened.
        if (!wanted.contains("race")) {
            Monsters none;
            return done(none);
        }
        // The race is taken out of the map before the work moves to the background, so the map
        // need not outlive this call.
        inBackground<Monsters>(
            [race = need(wanted, "race")](const OpenDatabases& open) {
                return monstersOfRace(open, race);
            },
            [done](Monsters monsters) { done(monsters); });
    });
}

bool DailyDungeonData::init(TSqliteConnection* connections) {
    *play_ = {};
    static const Columns<TDailyDungeonData> kDungeons{
        {"Id", &TDailyDungeonData::Id},
        {"DayType", &TDailyDungeonData::DayType},
        {"EnterLimit", &TDailyDungeonData::EnterLimit},
        {"ResetType", &TDailyDungeonData::ResetType}};
    // On false the rows at hand are kept and only their entry counts go back to 0. Levels and
    // expected rewards are not read again on this path, so copies_ gets no second set.
    if (!dungeons_.read(connections->game, "SELECT * FROM tb_dungeon_daily_info ORDER BY ID",
                        kDungeons)) {
        for (TDailyDungeonData& dungeon : dungeons_) dungeon.EnterCount = 0;
        return true;
    }

    using Level = TDailyDungeonLevelData;
    static const Columns<Level> kLevels =
        sideBattleColumns<Level>({{"ID", &Level::ID},
                                  {"DungeonID", &Level::DungeonID},
                                  {"DropCode", &Level::DropCode},
                                  {"DayType", &Level::DayType},
                                  {"EnterLimit", &Level::EnterLimit},
                                  {"ResetType", &Level::ResetType}});
    // The joins are inner ones: a level whose dungeon, zone setting or boss is missing does not
    // appear at all. Day, limit and reset type come from the dungeon, the battle's looks and
    // strengths from the zone setting and the boss.
    levels_.read(connections->game,
                 "SELECT a.*, b.DayType, b.EnterLimit, b.ResetType, c.BossId, c.BossAT, c.BossDT, "
                 "c.EliteAT, c.EliteDT, c.Background, c.BGM, c.Race, d.BossName, d.Motion, d.Audio FROM tb_dungeon_daily_level a INNER JOIN "
                 "tb_dungeon_daily_info b ON a.DungeonID=b.ID INNER JOIN tb_zone_setting c ON "
                 "a.ZoneSettingID=c.Id INNER JOIN tb_boss d ON c.BossId=d.Id",
                 kLevels);
    // copies_ holds these records and the level only points at its own. The count starts at 0, and
    // syncDungeon later writes to dungeons_, not to these copies.
    for (Level& level : levels_)
        level.DungeonInfo =
            copies_.add({level.DungeonID, level.DayType, level.EnterLimit, level.ResetType, 0});

    using Expected = TDailyDungeonExpectedRewardData;
    static const Columns<Expected> kExpected{{"ID", &Expected::ID},
                                             {"Rate", &Expected::Rate},
                                             {"Quantity", &Expected::Quantity},
                                             {"DropItemId", &Expected::DropItemId},
                                             {"ItemCategory", &Expected::ItemCategory},
                                             {"Name", &Expected::Name},
                                             {"Icon", &Expected::Icon},
                                             {"InboxIcon", &Expected::InboxIcon}};
    expected_.read(connections->game, "SELECT * FROM vw_daily_dungeon_reward_items", kExpected);
    return true;
}

bool DailyDungeonData::isOpen() const {
    return engine::settings::getBool(openKey());
}

int DailyDungeonData::syncDungeon(const JsonValue& reply) {
    const int entered = reply["EnterCount"].integer();
    TDailyDungeonData* dungeon = this->dungeon(today());
    // Open means that an entry is left: with a limit of 3, two entries keep it open and the third
    // closes it. A weekday without a dungeon is stored as closed.
    engine::settings::setBool(openKey(), dungeon && entered < dungeon->EnterLimit);
    if (dungeon) dungeon->EnterCount = static_cast<int16_t>(entered);
    return 0;
}

int DailyDungeonData::syncRewards(const JsonValue& list) {
    // Replaces the former list rather than adding to it. endPlay claims exactly what the last sync
    // left here.
    rewards_ = ResourceItemData::get()->rewards(list);
    return 0;
}

void DailyDungeonData::beginPlay(int target, int beginValue, std::function<void(int)> done) {
    *play_ = {};
    play_->PlayType = kDailyPlay;
    play_->PlayTarget = target;
    play_->BeginValue = beginValue;
    // Has to come before the request: rewards synced for this battle would be lost if the list
    // were emptied later, and without it those of the battle before could still be claimed.
    clear();
    ServerManager::getInstance()->sendServer(Request::BeginUserDailyDungeon, std::move(done),
                                             play_);
}

// Adds time and result to the record begun by beginPlay, so the target and begin value set there
// go to the server again.
void DailyDungeonData::endPlay(int time, int result, std::function<void(int)> done) {
    play_->PlayType = kDailyPlay;
    play_->PlayTime = static_cast<int16_t>(time);
    // Zero is a defeat; any other value claims the goods.
    play_->PlayResult = static_cast<int16_t>(result);
    // A lost battle pays nothing.
    ServerManager::getInstance()->claim(
        Request::EndUserDailyDungeon,
        result != 0 ? ResourceItemData::goods(rewards_) : std::vector<Ledger::Goods>(),
        std::move(done), play_);
}

}  // namespace DB
