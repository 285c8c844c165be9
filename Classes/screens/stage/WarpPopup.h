#pragma once

#include "app/TimerEventController.h"
#include "ui/TorvoPopupBasic.h"

// The way stone: leads the party back to the farthest stage that it has reached in this zone. Free
// once in five minutes, for rubies in between. The fight waits while it is open.
class WarpPopup : public TorvoPopupBasic, public TimerDelegate {
public:
    static WarpPopup* create() { return engine::create<WarpPopup>(); }
    void openOnStage();
    void onExit() override;
    void onTimer(int timerId, int secondsLeft) override;

private:
    void showRest(int secondsLeft);
    void offerFree();
    void offerPaid();
    void recall(bool paid);
    static bool canRecall();      // says why not
    static void leave(int code);  // with the answer to the payment
    static void completeRequest();

    bool called_ = false;  // one tap, one way
};
