#pragma once

#include "battle/Stage.h"

// The scene of every battle. It holds the screen's layer with the ground, the HUDs and the popups;
// the stage itself comes a second later, behind the loading picture.
class StageScene : public engine::Scene {
public:
    static engine::Scene* createScene() { return engine::create<StageScene>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    void compose();
    void addStage();
    engine::Layer* screen_ = nullptr;
};

// The battle's ground with all that plays need: pools, drops, shakes, play modes. It asks for the
// stage mode as soon as it stands, turns taps into "stage.touch" and lets the server's clock tick.
class StageLayer : public Stage {
public:
    static StageLayer* create() { return engine::create<StageLayer>(); }
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    void tapSkill();
    void _showDebugLine();  // or hides them

private:
    void addParts();
    void addTapArea();
    float elapsed_ = 0;  // seconds since the clock's last tick
};
