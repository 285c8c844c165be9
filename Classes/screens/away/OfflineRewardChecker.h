#pragma once

#include "play/StartContentComponent.h"

// Shows what the time away was worth when a battle begins, and then has the timed buffs told anew,
// which went on meanwhile. A part of the stage layer, which tells it when.
class OfflineRewardChecker : public RewardChecker {
public:
    static OfflineRewardChecker* create() { return engine::create<OfflineRewardChecker>(); }
    bool init() override;
    void showReward() override;

private:
    static void loadOfflineTime();
    void userFunctionList();

    bool shown_ = false;  // under way
};
