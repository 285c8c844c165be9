#pragma once

#include "data/Records.h"
#include "data/Rows.h"
#include "tables/SideBattleData.h"

namespace DB {

// One dungeon for each weekday.
struct TDailyDungeonData {
    int Id = 0;
    int16_t DayType = -1;  // 0 = Sunday
    int16_t EnterLimit = 0, ResetType = 0;
    int16_t EnterCount = 0;  // today's, as the server tells it
};

struct TDailyDungeonLevelData : TSideBattleData {
    int DungeonID = 0;
    int DropCode = 0;
    int16_t DayType = -1, EnterLimit = 0, ResetType = 0;
    TDailyDungeonData* DungeonInfo = nullptr;  // the level's own copy
};

// What a level may hold.
struct TDailyDungeonExpectedRewardData {
    int ID = 0;  // the level
    int16_t Rate = 0, Quantity = 0;
    int DropItemId = 0;
    int16_t ItemCategory = 0;
    std::string Name, Icon, InboxIcon;
};

// The dungeon of the day: a boss with helpers, for goods that a level may hold.
class DailyDungeonData : public UnitData {
public:
    DailyDungeonData();
    static DailyDungeonData* get() { return typed<DailyDungeonData>(Type::DailyDungeonData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override { rewards_.clear(); }
    void reset() override {}

    const std::vector<TDailyDungeonData*>& dungeons() const { return dungeons_.list(); }
    TDailyDungeonData* dungeon(int weekday) const {  // 0 = Sunday
        return dungeons_.find(&TDailyDungeonData::DayType, weekday);
    }
    std::vector<TDailyDungeonLevelData*> levels(int dungeon) const {
        return levels_.of(&TDailyDungeonLevelData::DungeonID, dungeon);
    }
    TDailyDungeonLevelData* level(int id) const {
        return levels_.find(&TDailyDungeonLevelData::ID, id);
    }
    std::vector<TDailyDungeonExpectedRewardData*> expectedRewards(int level) const {
        return expected_.of(&TDailyDungeonExpectedRewardData::ID, level);
    }
    bool isOpen() const;  // today, as last told
    // `done` gets the server's result code; above 0 nothing may be entered.
    void beginPlay(int target, int beginValue, std::function<void(int code)> done);
    void endPlay(int time, int result, std::function<void(int code)> done);
    const std::vector<TRewardItemData>& rewards() const { return rewards_; }  // of the battle now

private:
    int syncDungeon(const JsonValue& reply);
    int syncRewards(const JsonValue& list);

    std::shared_ptr<TUserPlayData> play_ = std::make_shared<TUserPlayData>();
    Rows<TDailyDungeonData> dungeons_, copies_;
    Rows<TDailyDungeonLevelData> levels_;
    Rows<TDailyDungeonExpectedRewardData> expected_;
    std::vector<TRewardItemData> rewards_;
};

}  // namespace DB
