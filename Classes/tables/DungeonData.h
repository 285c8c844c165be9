#pragma once

#include "app/Ledger.h"
#include "data/Records.h"
#include "data/Rows.h"

namespace DB {

// A treasure dungeon: of coins, rubies or stones.
struct TEventDungeonData {
    int Id = 0;
    int8_t DungeonType = 0;  // TreasureKind
    int8_t EnterLimit = 0, EnterCount = 0;
    int8_t EnterLevel = 0;  // 0: the harder levels are still closed
    std::string DungeonIcon, Background, Motion, BGM;
};

struct TEventDungeonLevelData {
    int Id = 0, DungeonID = 0;
    int8_t Difficulty = 0;
    int RewardItemID = 0, ItemCategory = 0;
    int16_t QuantityLimit = 0, QuantityOnce = 0, QuantityMax = 0;
    int16_t TimeLimit = 0;        // seconds
    int16_t InstantQuantity = 0;  // rubies for a quick clear
    int16_t MoveSpeed = 0, RespawnPoint = 0, RespawnTimeMin = 0, RespawnTimeMax = 0,
            RespawnTimeGap = 0;
    std::string Icon, MobSkin, Audio, ActionGuide;
};

// The treasure dungeons: runs for coins, rubies or stones, so often a day.
class DungeonData : public UnitData {
public:
    DungeonData();
    static DungeonData* get() { return typed<DungeonData>(Type::DungeonData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    const std::vector<TEventDungeonData*>& dungeons() const { return dungeons_.list(); }
    TEventDungeonData* dungeon(int id) const { return dungeons_.find(&TEventDungeonData::Id, id); }
    std::vector<TEventDungeonLevelData*> levels(int dungeon) const {
        return levels_.of(&TEventDungeonLevelData::DungeonID, dungeon);
    }

    struct Result {
        int dungeon = 0, level = 0;
        int time = 0;    // seconds
        int result = 0;  // 0 = failed, which uses no entry; 2 = done at once, for its price
        int endValue = 0, stages = 0;
    };
    // `done` gets the server's code; above 0 nothing may be entered.
    void beginPlay(int dungeon, int level, std::function<void(int code)> done);
    // The rubies or stones of the run (Links::dungeonGains) come with the answer.
    void endPlay(const Result& result, std::function<void(int code)> done);
    void resetEnterCount();

private:
    static std::vector<Ledger::Goods> gains(const TEventDungeonLevelData* level, int result);
    void incEnterCount(int id);
    int syncLevels(const JsonValue& list);

    std::shared_ptr<TUserPlayData> play_ = std::make_shared<TUserPlayData>();
    Rows<TEventDungeonData> dungeons_;
    Rows<TEventDungeonLevelData> levels_;
};

}  // namespace DB
