#include "modes/DailyModeController.h"

#include "modes/RewardBands.h"
#include "net/ServerManager.h"

void DailyModeController::join(int level, Answer done) {
    DB::DailyDungeonData::get()->beginPlay(
        level, 1, whenTaken(std::move(done), [level] { enter(kDaysDungeon, level); }));
}

void DailyModeController::findBattle(int id, Found found) {
    level_ = DB::DailyDungeonData::get()->level(id);
    found(level_);
}

void DailyModeController::reportWin(float seconds, std::function<void()> done) {
    DB::DailyDungeonData::get()->endPlay(static_cast<int>(seconds), 1, [this, done](int code) {
        hasWon_ = ServerManager::isTaken(code);
        done();
    });
}

void DailyModeController::showRewardPopup() {
    if (std::exchange(hasWon_, false)) openPopup<SimpleRewardDailyDungeon>();
}
