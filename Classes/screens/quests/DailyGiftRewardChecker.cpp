#include "screens/quests/DailyGiftRewardChecker.h"

#include <string_view>

#include "app/Ids.h"
#include "app/SettingKeys.h"
#include "app/TimeManager.h"
#include "screens/quests/DailyGiftPopup.h"
#include "tables/TutorialData.h"

bool DailyGiftRewardChecker::serialize(void* order) {
    if (!order || std::string_view(static_cast<const char*>(order)) != "show.reward") return false;
    showReward();
    return true;
}

void DailyGiftRewardChecker::showReward() {
    if (!rewardChecker()) return;
    if (auto* const popup = openPopup<DailyGiftPopup>()) popup->setBoolenGetItem(true);
}

bool DailyGiftRewardChecker::rewardChecker() {
    const DB::TTutorialData* const lastLesson = DB::TutorialData::get()->step(kTutorialEndStep);
    return lastLesson && lastLesson->completed &&
           !TimeManager::getInstance()->isSameAsDateOfGamePlay(setting::kDailyResetAttendance);
}
