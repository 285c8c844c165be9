#pragma once

#include "data/Singleton.h"
#include "modes/SideBattle.h"
#include "tables/BossModeData.h"

// The way into a master's lair. The menu hands over the rank that was chosen and asks to join; the
// server takes it or refuses, and says so itself. Keys are paid when the battle is won.
class BossModeController : public SideBattleController, public Singleton<BossModeController> {
public:
    void setBossDungeonData(const DB::TBossBattleData& battle);
    const DB::TBossBattleData& getBossDungeonData() const { return battle_; }  // ID 0: none yet

    void join(Answer done);
    // So many battles at once, won without a blow, for those who have been fast enough. What they
    // bring is there when `done` comes.
    void instanceJoin(int count, Answer done);
    int getBeginCount() const { return beginCount_; }  // battles that were begun last, together
    int getBestBossClearTime() const { return bestTime_; }  // seconds; the whole time before a win

    // What was won since it was last asked; the lairs' page calls it whenever it opens, and after
    // an `instanceJoin`.
    void showRewardPopup();
    void rewardsAreSeen() { hasWon_ = false; }  // also when they were won from their band

    int getUISelectSlotIndex() const { return selected_; }  // the card that was chosen last
    void setUISelectSlotIndex(int index) { selected_ = index; }

    void findBattle(int id, Found found) override;
    void reportWin(float seconds, std::function<void()> done) override;

private:
    void begin(int count, Answer done, std::function<void()> go);
    void end(int stages, std::function<void(bool told)> done);

    DB::TBossBattleData battle_;
    int beginCount_ = 1, bestTime_ = 1, selected_ = 0;
};
