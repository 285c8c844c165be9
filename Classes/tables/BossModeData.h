#pragma once

#include "data/Records.h"
#include "data/Rows.h"
#include "tables/SideBattleData.h"

namespace DB {

// A rank of a lair, with what the player has made of it.
struct TBossBattleData : TSideBattleData {
    int ZoneSettingId = 0;  // the lair
    int Quantity = 0;       // keys that a won battle costs
    std::string DetailsText;
    int DropCode = 0;
    int HeroMaxLevel = 0;  // of all heroes
    bool Clear = false;
    int ClearTime = 0;  // seconds, of the best
};

// Boss battles: which levels there are, which the player has cleared, and the battle under way.
// What it costs and brings is settled once, when the server has taken its end.
//
//   DB::BossModeData::loadBattles(lair, [](std::vector<DB::TBossBattleData> ranks) { ... });
class BossModeData : public UnitData {
public:
    BossModeData();
    static BossModeData* get() { return typed<BossModeData>(Type::BossModeData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override { rewards_.clear(); }
    void reset() override {}

    struct Result {
        int time = 0, result = 0, endValue = 0, stages = 0;
    };
    // `count` battles at once. Above 0 the server refused: nothing may be entered.
    void beginPlay(int level, int count, std::function<void(int code)> done);
    void endPlay(const Result& result, std::function<void(int code)> done);
    void saveClear(int level, int seconds);
    const std::vector<TRewardItemData>& rewards() const { return rewards_; }  // of the battle now

    // Who lives in the lairs, as value maps of the content's columns.
    const std::vector<engine::ValueMap>& bosses() const { return bosses_; }
    // Read beside the main thread, the easiest first.
    using Battles = std::vector<TBossBattleData>;
    static void loadBattle(int level, std::function<void(TBossBattleData)> done);  // ID 0: none
    static void loadBattles(int zoneSetting, std::function<void(Battles)> done);
    static void loadAllBattles(std::function<void(Battles)> done);
    static void loadZone(const std::string& id, ValueMapHandler done);

private:
    static void pay(int64_t level, int count);

    std::shared_ptr<TUserPlayData> play_ = std::make_shared<TUserPlayData>();
    std::vector<engine::ValueMap> bosses_;
    std::vector<TRewardItemData> rewards_;
};

}  // namespace DB
