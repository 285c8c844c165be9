#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/Events.h"
#include "engine/ui/Widgets.h"
#include "ui/HUD.h"

// What lies over the normal battle. The HUD itself is empty: its parts are children of the screen's
// layer, each in its band, so that menus and popups can lie between them. Which parts there are
// stands in a table (StageHud.cpp); those of rooms above come by name (`play_parts`), and whoever
// nobody has brought is left out.
//
// "hud.state" shows and hides parts, for the lessons.
class StageHud : public HUD {
public:
    static StageHud* create() { return engine::create<StageHud>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;

    void setHudState(std::string_view name, bool visible);

private:
    void addHUD();
    void createStageTouch();
    void hudState(int state);
    void showAll(bool visible);  // all that a lesson hides

    std::vector<engine::Weak<engine::Node>> parts_;
    engine::Weak<engine::Panel> stageTouch_;  // keeps the player's taps off the battle
    engine::Ref<engine::EventListener> listener_;
};
