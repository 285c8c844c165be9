#pragma once

#include "app/GameComponent.h"

// What has to happen when a play begins and when the server's day changes: the pay for the time
// away, the day's gift, fresh daily quests and dungeons. A part of the stage layer.
//
// The two checkers are brought by rooms above, as the parts "OfflineRewardChecker" and
// "DailyGiftRewardChecker"; told "show.reward", they show what is due.
class StartContentComponent : public GameComponent {
public:
    static StartContentComponent* create() { return engine::create<StartContentComponent>(); }
    void onAdd() override;
    void onRemove() override;

private:
    void startComponents();
    void changeGamePlayDate();
    static void showReward(engine::Component* checker);

    engine::Component* offline_ = nullptr;  // parts of the stage layer; may be missing
    engine::Component* dailyGift_ = nullptr;
};
