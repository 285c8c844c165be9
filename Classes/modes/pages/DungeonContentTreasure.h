#pragma once

#include "data/BigInteger.h"
#include "modes/pages/DungeonContentContainer.h"

namespace DB {
struct TEventDungeonData;
struct TEventDungeonLevelData;
}  // namespace DB

// The treasures: coins, rubies, the stone, in four steps each, a few times a day. Whoever has won
// one may take the next for rubies, without playing.
class DungeonContentTreasure : public DungeonContentContainer {
public:
    static DungeonContentTreasure* create() { return engine::create<DungeonContentTreasure>(); }
    bool init() override;

protected:
    void fill() override;

private:
    void beginDay();
    void choose(DB::TEventDungeonData& dungeon);
    void showSteps();
    void choose(DB::TEventDungeonLevelData& level);
    void showWays();
    void showTask();
    void showReward();
    void enter();
    void finishAtOnce();

    ContentSelector doors_, steps_;
    DB::TEventDungeonData* dungeon_ = nullptr;  // the tables'
    DB::TEventDungeonLevelData* level_ = nullptr;
};
