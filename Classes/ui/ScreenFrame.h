#pragma once

#include "engine/scene/Node.h"

// What lies around the stage on a screen that is taller or wider than it: a hedge as far as the
// screen goes, above everything else of a scene. A screen of the stage's own shape shows none of
// it.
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
    void addSide(const engine::Rect& side);
};
