#pragma once

#include "app/GameComponent.h"

// Looks whether something is due to the player, and shows it.
class RewardChecker : public GameComponent {
public:
    virtual void showReward() = 0;
};

// What has to happen when a play begins and when the server's day changes: the pay for the time
// away, the day's gift, fresh daily quests and dungeons. A part of the stage layer.
//
// The two checkers are brought by rooms above, as the parts "OfflineRewardChecker" and
// "DailyGiftRewardChecker".
class StartContentComponent : public GameComponent {
public:
    static StartContentComponent* create() { return engine::create<StartContentComponent>(); }
    void onAdd() override;
    void onRemove() override;

private:
    void startComponents();
    void changeGamePlayDate();
    void takeGift();
    void openDungeon();
    // At midnight everybody asks. A server that has trouble with it is asked again.
    void unlessAnswered(int code, void (StartContentComponent::*ask)());
    RewardChecker* attach(const char* name);

    RewardChecker* offline_ = nullptr;  // parts of the stage layer; may be missing
    RewardChecker* dailyGift_ = nullptr;
};
