#include "screens/quests/DailyGiftRewardChecker.h"

#include "app/Events.h"
#include "app/Ids.h"
#include "app/SettingKeys.h"
#include "app/TimeManager.h"
#include "play/EcoModeController.h"
#include "screens/away/OfflineController.h"
#include "screens/quests/DailyGiftPopup.h"
#include "tables/TutorialData.h"

void DailyGiftRewardChecker::onAdd() {
    RewardChecker::onAdd();
    hear(events::ecomodeOff, [this] {
        if (std::exchange(waits_, false)) showReward();
    });
}

// Who was away is welcomed back first.
void DailyGiftRewardChecker::showReward() {
    OfflineController::getInstance()->afterwards(
        [self = engine::Weak<DailyGiftRewardChecker>(this)] {
            if (self && self->owner()) self->showGift();
        });
}

void DailyGiftRewardChecker::showGift() {
    // It would hold the fight until the morning.
    if (EcoModeController::getInstance()->isDark()) {
        waits_ = true;
        return;
    }
    const bool isDue = rewardChecker();
    const int day = DB::DailyGiftData::get()->info().DailyCount;
    const bool isNewDay = std::exchange(shownDay_, day) != day;
    if (open_) {
        // The game may have started just before midnight, with the gift of the day before.
        if (isNewDay) open_->showNewDay();
    } else if (isDue) {
        open_ = openPopup<DailyGiftPopup>();
        if (open_) open_->setBoolenGetItem(true);
    }
}

bool DailyGiftRewardChecker::rewardChecker() {
    const DB::TTutorialData* const lastLesson = DB::TutorialData::get()->step(kTutorialEndStep);
    return lastLesson && lastLesson->completed &&
           !TimeManager::getInstance()->isSameAsDateOfGamePlay(setting::kDailyResetAttendance);
}
