#include "modes/DailyModeController.h"

#include "engine/app/Scheduler.h"

void DailyModeController::join(int, Answer done) {
    engine::Scheduler::instance().post([done] { done(false); });
}

void DailyModeController::showRewardPopup() {}
