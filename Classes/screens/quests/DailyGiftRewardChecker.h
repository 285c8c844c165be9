#pragma once

#include "play/StartContentComponent.h"

class DailyGiftPopup;

// Opens the day's gift: with the first start of a day, or at midnight, once the first lessons are
// over. While power saving shows that nobody is there, it waits for the player. A part of the stage
// layer, which tells it when.
class DailyGiftRewardChecker : public RewardChecker {
public:
    static DailyGiftRewardChecker* create() { return engine::create<DailyGiftRewardChecker>(); }
    void onAdd() override;
    void showReward() override;

private:
    void showGift();
    static bool rewardChecker();  // whether it is due; says yes once a day

    engine::Weak<DailyGiftPopup> open_;
    int shownDay_ = 0;  // of the calendar
    bool waits_ = false;
};
