#pragma once

#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Widgets.h"

// Shows that the player has to wait, and keeps the fingers off meanwhile. It counts
// "show.indicator" against "close.indicator". For the first 1.25 s only an invisible layer blocks
// touches, so quick calls do not flicker; then the screen dims and a spinner turns, for 60 s at
// most.
class UISimpleLoading : public engine::Layer {
public:
    static UISimpleLoading* create() { return engine::create<UISimpleLoading>(); }
    void onEnter() override;
    void onExit() override;

    bool isLoading() const { return counter_ > 0; }
    void showTransparentIndicator();
    void showLoading() { showSpinner("loading"); }
    void showRewardLoding() { showSpinner("reward"); }
    void closeIndicator();
    void allCloseIndicator() { resetIndicator(); }
    void resetIndicator();
    bool isSpinning() const { return dimmer_ && dimmer_->isVisible(); }

private:
    void setup() { createIndicator(); }
    void createIndicator();
    void addEventListener();
    void showSpinner(const char* animation);
    void hideSpinner();
    void startIndicatorTimer();
    void startTimeOutTimer();

    int counter_ = 0, waitedBefore_ = 0;  // the latter when the spinner began to turn
    bool spinnerPlays_ = false;
    engine::Panel* blocker_ = nullptr;
    engine::Panel* dimmer_ = nullptr;
    engine::Skeleton* spinner_ = nullptr;
};
