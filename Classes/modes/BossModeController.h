#pragma once

#include "data/Singleton.h"
#include "modes/SideBattle.h"
#include "tables/BossModeData.h"

// The way into a master's lair. The menu hands over the rank that was chosen and asks to join; the
// server takes it or refuses, and says so itself. What won battles cost and brought stays here
// until it was shown.
class BossModeController : public SideBattleController, public Singleton<BossModeController> {
public:
    void setBossDungeonData(const DB::TBossBattleData& battle);
    const DB::TBossBattleData& getBossDungeonData() const { return battle_; }  // ID 0: none yet

    void join(Answer done);
    // So many battles at once, won without a blow, for those who have been fast enough.
    void instanceJoin(int count, Answer done);
    int getBeginCount() const { return beginCount_; }  // battles that were begun last, together
    int getBestBossClearTime() const { return bestTime_; }  // seconds; the whole time before a win

    // What was won since it was last asked; the lairs' page calls it whenever it opens.
    void showRewardPopup();

    int getUISelectSlotIndex() const { return selected_; }  // the card that was chosen last
    void setUISelectSlotIndex(int index) { selected_ = index; }

private:
    DB::TBossBattleData battle_;
    int beginCount_ = 1, bestTime_ = 1, selected_ = 0;
};
