#pragma once

#include <string_view>

#include "engine/scene/Events.h"
#include "engine/ui/Widgets.h"
#include "ui/HUD.h"

// What lies over the normal battle. "hud.state" shows and hides its parts, for the lessons.
class StageHud : public HUD {
public:
    static StageHud* create() { return engine::create<StageHud>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;

    void setHudState(std::string_view name, bool visible);

private:
    void createStageTouch();
    void hudState(int state);
    void showAll(bool visible);  // all that a lesson hides

    engine::Weak<engine::Panel> stageTouch_;  // keeps the player's taps off the battle
    engine::Ref<engine::EventListener> listener_;
};
