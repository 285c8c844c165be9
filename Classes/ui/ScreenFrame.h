#pragma once

#include "engine/scene/Node.h"

// The frame around the whole picture, above everything else of a scene. It takes no touches.
class ScreenFrame : public engine::Layer {
public:
    static ScreenFrame* create() { return engine::create<ScreenFrame>(); }
    // Puts one on a scene, in the middle of what is visible.
    static void addTo(engine::Scene* scene);

    void onEnter() override;
    void onExit() override;
    void showDevelopmentEnvironment();

private:
    void setup();
    void setComponent();
    void setScreenFrame();
    engine::Node* frame_ = nullptr;
};
