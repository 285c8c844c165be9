#include "modes/BossModeController.h"

#include <algorithm>

#include "engine/app/Scheduler.h"

void BossModeController::setBossDungeonData(const DB::TBossBattleData& battle) {
    const DB::TBossBattleData chosen = battle;  // perhaps the one that is held
    battle_ = chosen;
    bestTime_ = std::max(1, battle_.Clear ? battle_.ClearTime : battle_.BattleTime);
}

void BossModeController::join(Answer done) {
    engine::Scheduler::instance().post([done] { done(false); });
}

void BossModeController::instanceJoin(int, Answer done) {
    engine::Scheduler::instance().post([done] { done(false); });
}

void BossModeController::showRewardPopup() {}
