#pragma once

#include <functional>

#include "engine/scene/Node.h"
#include "start/Steps.h"

class LoadingLayer;

// Shows the loading picture while the game gets its data, in four steps: the tables, the player's
// state from the server, the red dots, and on to the prologue or the stage.
class InitalizeDataScene : public engine::Scene, public InitCompleteDelegate {
public:
    static engine::Scene* createScene();
    bool init() override;
    void onEnter() override;
    void complete(InitStep step) override;

    // Computes the red dots and then calls `complete(Finish)`; named at launch by their owner.
    static void setNoticeStep(std::function<void(InitCompleteDelegate*)> step);

private:
    void setup();
    void checkInternetConnection();
    void asyncTimeStamp();
    void createLayout();
    void createScreenFrame();
    void createLoadingLayer();
    void setComponent();
    void startInitData();
    void finishInitData() { gotoNextScene(); }
    void gotoNextScene();

    engine::Node* splash_ = nullptr;
    LoadingLayer* loadingLayer_ = nullptr;
};
