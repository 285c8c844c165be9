#pragma once

#include "app/TimerEventController.h"
#include "ui/TorvoPopup.h"

// Shows the shop's special offers after the day's gift, and leads to the shop with a tap: a
// newcomer's own in his first week, with the days that are left, then those of the day, with a
// countdown to its end. The battle waits meanwhile.
class BannerPopup : public TorvoPopup, public TimerDelegate {
public:
    static BannerPopup* create() { return engine::create<BannerPopup>(); }
    bool init() override;
    void onExit() override;
    void onTimer(int timerId, int secondsLeft) override;

protected:
    void fill() override;

private:
    void setting();
    engine::Node* getNodeContainer(int offerId);
    void setTime(const std::string& text);
    void openShop();

    bool isNewcomer_ = true;
    bool opensShop_ = false;
};
