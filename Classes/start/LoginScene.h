#pragma once

#include "engine/scene/Node.h"
#include "start/Steps.h"

// The first scene of every launch. Each step is a component that starts when it is added and calls
// back with the next one: language, logo, splash, login, terms. Three seconds after the last the
// game goes on to its data, or to the maintenance scene.
class LoginScene : public engine::Scene, public ReadyDelegate {
public:
    static engine::Scene* createScene();
    bool init() override;
    void onEnter() override;
    void nextStep(SceneStep step) override;

private:
    void setModule();
    void setup() { nextStep(Language); }
    void gotoScene();
    void closeApplication();
};
