#pragma once

#include "engine/ui/Widgets.h"

// Where the road ends until the battle is built: the door of the stage opens on the player's name
// and currencies. It sets the screen up as the stage does: one layer for HUDs and popups, the
// loading indicator, the door, the gestures.
class ArrivalScene : public engine::Scene {
public:
    static engine::Scene* createScene();
    bool init() override;
    void onEnter() override;

private:
    void createHudScreen();
    void createStage();
    void showPlayer();
    void refresh();

    engine::Layer* screen_ = nullptr;
    engine::Label* name_ = nullptr;
    engine::Label* currencies_[4] = {};
};
