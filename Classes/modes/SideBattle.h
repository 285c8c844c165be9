#pragma once

#include <functional>

#include "data/BigInteger.h"
#include "ui/HUD.h"

struct MobKind;
struct SideBattleKind;
class SideBar;
namespace DB {
struct TSideBattleData;
}

// A side battle takes the party off the road for one fight against the clock: in a master's lair,
// or in the dungeon of the day. Both are one battle, told apart by a row (`SideBattleKind`).
//
//   the menu        -> BossModeController or DailyModeController: begins, enters, reports
//   SideBattleMode  -> one run: ground, music, door, and how it ends
//   SideLineup      -> who fights        SideMonsters -> the four kinds of enemies
//   SideHud         -> what shows in front of it: bar, clock, the way out
//   SideResults     -> won, lost, and what it brought

// How a run ended; the first that happens counts.
enum class Outcome { Won, Fallen, TimeOver, GivenUp };

// Who takes part in a run and hears of it, always in this order: the way out, bar, clock, party,
// wave.
struct RunPart {
    virtual ~RunPart() = default;
    virtual void begin() {}  // the door is open, and everybody has been looked at
    virtual void end(Outcome) {}
};

// What the ways into a lair and into the day's dungeon have in common.
class SideBattleController {
public:
    virtual ~SideBattleController() = default;
    // Whether the server has taken it. Refused, nothing has changed, and the player was told why.
    // The game is covered until then; who asks needs no indicator of his own.
    using Answer = std::function<void(bool accepted)>;

    // The battle of this id, for the run that begins; null when there is none.
    using Found = std::function<void(const DB::TSideBattleData*)>;
    virtual void findBattle(int id, Found found) = 0;
    // Tells the server of a won run. What it brings is shown when the menu asks for it.
    virtual void reportWin(float seconds, std::function<void()> done) = 0;

protected:
    // Covers the game until the answer has come; a battle that was taken begins then.
    std::function<void(int code)> whenTaken(Answer done, std::function<void()> go);
    static void enter(const SideBattleKind& kind, int battle);

    bool hasWon_ = false;  // and not yet seen what it brought
};

// What differs between the two. A third one also needs its place in `registerSideBattles`, in
// `kModes` (play/PlayMode.cpp) and in `kMonsters` (battle/GameObjectPoolMaker.cpp).
struct SideBattleKind {
    const char* mode;  // as "play.mode" names it
    SideBattleController& (*controller)();
    void (*placeParty)(std::function<void(int hero, int slot)> place);
    const MobKind& master;
    const MobKind& helper;
    SideBar* (*bar)();  // what blows feed
    HudPart barPlace, clockPlace;
    bool taps;        // the player strikes along
    float wayBack;    // seconds from the result to the door
    const char* won;  // the results' names
    const char* lost;
};
extern const SideBattleKind kLair, kDaysDungeon;
