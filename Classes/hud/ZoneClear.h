#pragma once

#include "engine/skeleton/Skeleton.h"
#include "ui/Screen.h"

// The thanks for a beaten master: the zone's sign, its gift, and what the next zone will give, one
// after the other. Taking the gift leads to the next zone; who lets it lie for a minute plays the
// zone again, and so does everyone after the last one.
class ZoneClear : public Screen {
public:
    static ZoneClear* create() { return engine::create<ZoneClear>(); }
    bool init() override;

protected:
    void fill() override;

private:
    void show();
    void showRewards();
    void hideAll();
    void playSteps();
    void offer();  // the button, and the countdown
    void tick();
    void receive();
    void end();
    void flash();

    engine::Skeleton* collect_ = nullptr;  // on the button
    int seconds_ = 0;                      // until the gift is left lying
};
