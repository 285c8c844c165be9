#pragma once

#include "engine/scene/Node.h"

// What a newcomer sees before the first stage: how the hedge grew, and why the knight went to look.
// Without pictures it goes on to the stage at once.
class PrologueScene : public engine::Scene {
public:
    static engine::Scene* createScene() { return engine::create<PrologueScene>(); }
    bool init() override;

private:
    void initPrologueScene();
    void loadIntroAnimation();
    void showStillcut();
    static void gotoNextScene();
};
