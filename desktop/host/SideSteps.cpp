/*
 * Starts a side battle from its level number and later checks that the player's progress on the
 * main road is unchanged. Entering first arranges a snapshot for when the mode changes, then looks
 * for the level among treasures, daily dungeons and bosses. Comparing takes a second snapshot when
 * the previous menu opens and reports 0 or -1. Both waits share a single listener, so a comparison
 * begun before the first snapshot's event has come would cancel that snapshot.
 */
#include "SideSteps.h"

#include "app/Events.h"
#include "app/GameController.h"
#include "app/PlayDataManager.h"
#include "battle/GameObject.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "modes/BossModeController.h"
#include "modes/DailyModeController.h"
#include "modes/EventModeManager.h"
#include "tables/BossModeData.h"
#include "tables/DailyDungeonData.h"
#include "tables/DungeonData.h"
#include "tables/StageModeData.h"

namespace host::side {

namespace {

// The defaulted equality takes in every field, so a new one joins the comparison by itself, but
// has to be added to text() by hand.
struct Road {
    int stage = 0, kills = 0, keys = 0, speed = 0, taps = 0;
    bool operator==(const Road&) const = default;

    std::string text() const {
        return engine::format("stage %d, %d kills, %d keys, %d s of double speed, %d s of taps",
                              stage, kills, keys, speed, taps);
    }
};

// Keys: those that have fallen, and those that still may in this section.
void look(std::function<void(Road)> done) {
    const GameController& game = *GameController::getInstance();
    const PlayDataManager& play = *PlayDataManager::getInstance();
    Road road{play.getCurrentStage(), 0, game.getPlayDungeonKey(), game.getBuffTime(1),
              game.getBuffTime(2)};
    for (const unsigned kind : {class_type::kNormal, class_type::kElite, class_type::kStageBoss})
        road.kills += play.getMonsterScore(kind);
    // The sections arrive through a callback, so the half-filled road travels in the lambda by
    // value, and `mutable` lets it be completed there. With 2 keys in hand and stages that hold 1,
    // 0 and 3, `keys` becomes 6.
    DB::StageModeData::get()->loadSections(
        [done = std::move(done), road](const DB::StageModeData::Stages& stages) mutable {
            for (const auto& stage : stages) road.keys += stage.KeyCount;
            done(road);
        });
}

// As soon as the mode has changed.
void after(const events::Plain& change, std::function<void()> call) {
    // One slot for all waits: a new one removes the one still pending, whose call then never runs.
    static engine::Ref<engine::EventListener> listener;
    if (listener) engine::Events::instance().remove(listener);
    listener = events::hear(change, events::kAfterNodes, [call = std::move(call)] {
        // The slot is emptied before `call` runs, so a wait that `call` itself begins isn't wiped
        // out afterwards. The local reference keeps the listener alive while its own function is
        // still running.
        const engine::Ref<engine::EventListener> heard = std::exchange(listener, nullptr);
        engine::Events::instance().remove(heard);
        call();
    });
}

Road& before() {
    // All zeros until the first snapshot has been taken.
    static Road road;
    return road;
}
void rememberRoad() {
    after(events::buffAllSleep, [] { look([](const Road& road) { before() = road; }); });
}

bool enterTreasure(int level, const Done& done) {
    for (DB::TEventDungeonData* dungeon : DB::DungeonData::get()->dungeons())
        for (DB::TEventDungeonLevelData* row : DB::DungeonData::get()->levels(dungeon->Id)) {
            if (row->Id != level) continue;
            EventModeManager& run = *EventModeManager::getInstance();
            run.setDungeonData(dungeon);
            run.setDungeonLvData(row);
            // The dungeon and its level are set before the mode begins. Only code 0 leads into the
            // field, but `done` hears the code either way. The `true` below means that the level
            // was found, not that the battle has started.
            run.beginEventMode([done](int code) {
                if (code == 0) EventModeManager::enterField();
                done(code);
            });
            return true;
        }
    return false;
}

std::function<void(bool)> asCode(Done done) {
    return [done = std::move(done)](bool accepted) { done(accepted ? 0 : -1); };
}

}  // namespace

void enter(int level, Done done) {
    rememberRoad();
    // The first table that knows the number wins: treasures, then daily dungeons, then bosses.
    if (enterTreasure(level, done)) return;
    if (DB::TDailyDungeonLevelData* const row = DB::DailyDungeonData::get()->level(level)) {
        DailyModeController::getInstance()->setDailyDungeonData(row);
        return DailyModeController::getInstance()->join(level, asCode(done));
    }
    DB::BossModeData::loadBattle(level, [done](const DB::TBossBattleData& battle) {
        // A battle with ID 0 counts as none and is answered with -1, before any controller is
        // touched.
        if (battle.ID == 0) return done(-1);
        BossModeController::getInstance()->setBossDungeonData(battle);
        BossModeController::getInstance()->join(asCode(done));
    });
}

void compareRoad(Done done) {
    after(events::openPrevMenu, [done = std::move(done)] {
        look([done](const Road& road) {
            const bool isSame = road == before();
            if (!isSame)
                engine::log::error("He left with %s, and came back with %s",
                                   before().text().c_str(), road.text().c_str());
            done(isSame ? 0 : -1);
        });
    });
}

}  // namespace host::side
