#pragma once

#include <functional>

#include "app/Ids.h"
#include "engine/scene/Node.h"

// The empty scene between two scenes. It hands over, while it enters, to the scene that the game's
// state names, so that the old one is gone before the next begins. It is never drawn.
class TransferScene : public engine::Scene {
public:
    static engine::Scene* createScene();
    // Sets the scene type and hands over.
    static void handOver(SceneType next);
    // Each scene's owner names its maker at launch.
    static void setMaker(SceneType type, std::function<engine::Scene*()> maker);

    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    void setup() {}
    void runNextScene();
};
