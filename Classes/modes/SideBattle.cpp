/*
 * Holds the two rows that tell a lair from the day's dungeon, and the steps both controllers share
 * on the way in. A controller sends its request with the callback from `whenTaken`; once the
 * server accepts, `go` starts what follows. `enter` then names the mode and the battle in an event
 * and clears the menu away. The rows are read later by the run, its HUD and the factories, which
 * hold on to their addresses.
 */
#include "modes/SideBattle.h"

#include "app/Events.h"
#include "modes/BossModeController.h"
#include "modes/ClearBar.h"
#include "modes/DailyModeController.h"
#include "modes/FeverBar.h"
#include "modes/SideMonsters.h"
#include "net/ServerManager.h"
#include "screens/menu/DetailLayer.h"
#include "tables/HeroData.h"

namespace {

using Place = std::function<void(int hero, int slot)>;

// Who fights on the road, alive or not.
void placeRoadParty(Place place) {
    for (const DB::THeroData* hero : DB::HeroData::get()->ownedHeroes())
        if (hero->ActiveState != DB::HeroData::kAway) place(hero->Id, hero->PositionId);
}

// The party that the player has chosen for this kind of day.
void placeDaysParty(Place place) {
    const DB::TDailyDungeonLevelData* const level =
        DailyModeController::getInstance()->getDailyDungeonData();
    // Without a level for the day nobody is placed, and the party stays empty.
    if (!level) return;
    // Slots count from 1, in the order of the chosen party: its first hero gets 1, its second 2.
    int slot = 0;
    for (const int hero : DailyModeController::party(level->DayType)) place(hero, ++slot);
}

}  // namespace

const SideBattleKind kLair{
    .mode = "BossMode",
    .controller = []() -> SideBattleController& { return *BossModeController::getInstance(); },
    .placeParty = placeRoadParty,
    .master = kLairMaster,
    .helper = kLairHelper,
    .bar = []() -> SideBar* { return FeverBar::create(); },
    .barPlace = {"BossModeClearBar", 20000, {0.5f, 0.83f}, {}, {0.5f, 0.5f}},
    .clockPlace = {"BossModeTimer", 20000, {0.55f, 0.73f}, {}, {0.5f, 0.5f}},
    .taps = true,
    .wayBack = 1,
    .won = "BossDungeonClear",
    .lost = "BossDungeonFail"};
const SideBattleKind kDaysDungeon{
    .mode = "DailyMode",
    .controller = []() -> SideBattleController& { return *DailyModeController::getInstance(); },
    .placeParty = placeDaysParty,
    .master = kDaysMaster,
    .helper = kDaysHelper,
    .bar = []() -> SideBar* { return ClearBar::create(); },
    .barPlace = {"DailyModeClearBar", 20000, {0.5f, 0.85f}, {}, {0.5f, 0.5f}},
    .clockPlace = {"DailyModeTimer", 20000, {0.55f, 0.75f}, {}, {0.5f, 0.5f}},
    .taps = false,
    .wayBack = 2,
    .won = "DailyDungeonClear",
    .lost = "DailyDungeonFail"};

std::function<void(int)> SideBattleController::whenTaken(Answer done, std::function<void()> go) {
    events::post(events::showIndicator);
    // The controller itself is captured, so it must outlive the answer. `done` hears the answer
    // before `go` runs, so that whoever asked can finish first; refused, `go` isn't called and
    // `hasWon_` keeps its value.
    return [this, done = std::move(done), go = std::move(go)](int code) {
        events::post(events::closeIndicator);
        const bool isTaken = ServerManager::isTaken(code);
        if (isTaken) hasWon_ = false;  // its goods take the place of those won before
        if (done) done(isTaken);
        if (isTaken) go();
    };
}

void SideBattleController::enter(const SideBattleKind& kind, int battle) {
    // The id travels as text, and `SideBattleMode::onAdd` turns it back into a number.
    events::post(
        events::playMode,
        {{"play.mode", kind.mode}, {"battle.type", "dps"}, {"battle.id", std::to_string(battle)}});
    DetailLayerController::getInstance()->close();
    events::post(events::hideMenu);
}
