#pragma once

#include "data/Records.h"
#include "data/Rows.h"

namespace DB {

// Boss battles: which levels there are, which the player has cleared, and the battle under way.
// What it costs and brings is settled once, when the server has taken its end.
//
//   DB::BossModeData::get()->loadBattles(boss.at("ZoneSettingId").asString(), [](auto& battles) {
//   ...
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

    // Bosses and their levels as value maps of the content's columns, levels with what the player
    // has made of them ("Clear", "ClearTime"). All but the first are read beside the main thread.
    const std::vector<engine::ValueMap>& bosses() const { return bosses_; }
    static void loadBattle(const std::string& level, ValueMapHandler done);
    static void loadBattles(const std::string& zoneSetting, ValueMapVectorHaldler done);
    static void loadAllBattles(ValueMapVectorHaldler done);
    static void loadMonsters(int race, ValueMapVectorHaldler done);
    static void loadZone(const std::string& id, ValueMapHandler done);

private:
    static void pay(int64_t level, int count);

    std::shared_ptr<TUserPlayData> play_ = std::make_shared<TUserPlayData>();
    std::vector<engine::ValueMap> bosses_;
    std::vector<TRewardItemData> rewards_;
};

}  // namespace DB
