#pragma once

#include "data/Singleton.h"
#include "modes/SideBattle.h"
#include "tables/DailyDungeonData.h"

// The way into the day's dungeon, for a party of its own.
class DailyModeController : public SideBattleController, public Singleton<DailyModeController> {
public:
    // The table's; null before one was chosen.
    void setDailyDungeonData(DB::TDailyDungeonLevelData* level) { level_ = level; }
    DB::TDailyDungeonLevelData* getDailyDungeonData() const { return level_; }

    // Whom the player has chosen for a weekday: a hero's id for each place, 0 where nobody is.
    static std::vector<int> party(int weekday);
    static void setParty(int weekday, const std::vector<int>& heroes);

    void join(int level, Answer done);
    void showRewardPopup();  // what was won since it was last asked

    void findBattle(int id, Found found) override;
    void reportWin(float seconds, std::function<void()> done) override;

private:
    DB::TDailyDungeonLevelData* level_ = nullptr;
};
