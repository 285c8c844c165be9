#pragma once

#include <functional>
#include <string>
#include <vector>

#include "data/BigInteger.h"

class GameObject;
namespace DB {
struct TShopItemData;
}

// What the game's state asks of parts that are built upon it. The owner of each fills it in at
// launch; an empty one does nothing.
struct Links {
    // A quest or achievement that counts this has come further.
    std::function<void(int goal, const BigInteger& amount)> questWork;
    // The quests were read, on the tables' worker: what can be claimed is counted anew.
    std::function<void()> questsRead;
    // An event for the analytics: AnalyticsKind, category, item, value.
    std::function<void(int kind, int category, int item, int value)> sendLog;
    // Tells the player something in passing: a short message over everything else.
    std::function<void(const std::string& text)> showMessage;
    // Whether the popup that tells of a lost connection shows.
    std::function<bool()> isNetworkConnectionError;

    // The application is back: the time away is accounted for.
    std::function<void()> enterForeground;

    // What a hero is worth has changed in a way that counts at once in the battle: with full health
    // by an artifact or a blessing (`healed`), without by a buff.
    std::function<void(int heroId, bool healed)> heroStatsChanged;
    // The same by a level, a build-up or a weapon: attack and health follow with the next stage.
    std::function<void(int heroId)> heroHasGrown;
    // His final stats are about to be summed up: the buffs of skills are set to what he carries.
    std::function<void(int heroId)> readyBuffs;
    // A hero has another level, or another place: for those who show him fighting.
    std::function<void(int heroId)> heroLevelChanged;
    std::function<void(int heroId)> heroPlaceChanged;
    std::function<GameObject*(int heroId)> heroObject;  // null when there is no battle
    // A hero of the battle has come, or has other values: for the screen's place that shows him.
    std::function<void(GameObject* hero)> showHero;
    // Raises a red dot: kind, id, how much is new.
    std::function<void(int kind, int id, int count)> setNotice;

    // When the player left and came back, by the server's clock.
    std::function<void(int64_t left, int64_t returned)> setTimeAway;

    // Shows goods that were just granted.
    std::function<void(const std::vector<DB::TShopItemData*>& items)> showRewards;

    // Rubies or stones that the run through a treasure dungeon has brought so far. Its coins are in
    // the player's purse when the run is reported.
    std::function<int()> dungeonGains;

    static Links& get();
};
