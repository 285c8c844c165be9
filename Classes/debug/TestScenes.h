#pragma once

#include "engine/scene/Node.h"
#include "platform/MediationController.h"

// Scenes of our own beside the game's. Nothing in the game leads here; on a desk, "open test" and
// "open gui" do, or "--scene".

// One window of Dear ImGui: videos, the way out of the account and into the game, and what the
// device says about itself.
class imguiDebugScene : public engine::Scene, public External::Ad::MediationDelegate {
public:
    static engine::Scene* createScene() { return engine::create<imguiDebugScene>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void setAdEnabled(bool) override {}

private:
    void draw();
    void button(const char* label, void (*press)());
    bool isBusy_ = false;  // for a second after each press
};

// Buttons for the phone's services and for single steps of the start.
class TestScene : public engine::Scene {
public:
    static engine::Scene* createScene() { return engine::create<TestScene>(); }
    bool init() override;
    void onEnter() override;

    void requestAppVersionData();
    void onShowReview();
    void httpTest();
    void startGame();
    // No button leads to these.
    static void copyDatabaseFile(const std::string& name);  // from the content, beside the player's
    static void downloadTest();                             // of newer content

private:
    struct Button;
    static const Button kButtons[];
    void addModule();
    void loadLayout();
    void showDevelopmentEnvironment();
    void closeApplication();
    bool isTiming_ = false;
};
