#pragma once

#include "ui/TorvoPopup.h"

// What a zone has in store: its master, and its gift. The zone's number is the popup's tag; told
// "update.navigator.info", an open one shows another zone.
class NavigatorInfoPopup : public TorvoPopup {
public:
    static NavigatorInfoPopup* create() { return engine::create<NavigatorInfoPopup>(); }
    bool init() override;

protected:
    void fill() override;

private:
    void showZone();
    void showMaster(int zone);
    void showReward(int zone);
};
