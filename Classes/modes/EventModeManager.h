#pragma once

#include <functional>

#include "data/BigInteger.h"
#include "data/Singleton.h"

namespace DB {
struct TEventDungeonData;
struct TEventDungeonLevelData;
}  // namespace DB

// A run through a treasure of coins, rubies or stones: where it goes, how far it has come, and what
// it has caught. The treasures' page chooses and begins it, the field counts, and its end is
// reported in one step with what it brings.
//
//   EventModeManager& run = *EventModeManager::getInstance();
//   run.setDungeonData(dungeon);
//   run.setDungeonLvData(level);
//   run.beginEventMode([](int code) { if (code == 0) EventModeManager::enterField(); });
//
// Or without playing: `quickEventMode`.
class EventModeManager : public Singleton<EventModeManager> {
public:
    using Done = std::function<void(int code)>;  // the server's; 0 = all is well

    // --- where it goes ---
    void setDungeonData(DB::TEventDungeonData* dungeon) { dungeon_ = dungeon; }
    DB::TEventDungeonData* getDungeonData() const { return dungeon_; }
    void setDungeonLvData(DB::TEventDungeonLevelData* level);  // and with it the goal
    DB::TEventDungeonLevelData* getDungeonLvData() const { return level_; }

    // --- how far it has come: purses, crows, or blows with the hammer ---
    int getLimitCount() const { return limit_; }
    bool isLimit() const { return kills_ >= limit_; }
    int getMonsterKillCount() const { return kills_; }
    void setMonsterKill(int count) { kills_ = count; }
    // One more, up to the goal. Of coins each quarter is told ("event.animation.coin").
    void monsterKill();

    // --- what it has caught ---
    const BigInteger& getTotalCoin() const { return coins_; }  // as caught, not yet doubled
    void addDungeonCoin(const BigInteger& amount) { coins_ += amount; }
    int getTotalCash() const { return goods_; }  // rubies, or the same number as stones
    int getTotalStone() const { return goods_; }
    void addDungeonCash(int amount) { goods_ += amount; }
    void addDungeonStone(int amount);

    bool isStartMode() const { return isPlaying_; }
    void setStartMode(bool playing) { isPlaying_ = playing; }
    float getPlayTime() const { return seconds_; }
    void setPlayTime(float remaining);

    // --- with the server ---
    // Asks to be let in; refused, the player has been told why. It covers the game meanwhile.
    void beginEventMode(Done done);
    // Closes the door and opens it on the field, once a run has begun.
    static void enterField();
    // Tells of the run's end: coins are in the purse at once, rubies and stones come with the
    // answer. Results: 1 won or caught, 0 nothing, 2 done at once, for its price in rubies.
    void endEventMode(Done done, int playResult, int endValue, int stageCount);
    // All of it at once. When `done` comes with 0, what it brought stands above, and the purse is
    // right.
    void quickEventMode(Done done);
    // What one purse holds in full: a monster's coins where the player is now; 0 without a stage.
    static void callbackEventModeDropCoin(std::function<void(const BigInteger& coins)> done);

    void reset();
    void semiReset();  // for another run at the same place

private:
    void refused(int playResult);

    DB::TEventDungeonData* dungeon_ = nullptr;  // the tables'
    DB::TEventDungeonLevelData* level_ = nullptr;
    bool isPlaying_ = false;
    float seconds_ = 0;
    int limit_ = 0, kills_ = 0, quarters_ = 0, goods_ = 0;
    BigInteger coins_;
};
