#pragma once

#include "engine/base/Value.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Widgets.h"

// The stage's door. It hides the battle while the play mode changes, and keeps the fingers off
// while it is closed. "door.animation" moves it. A door that nobody opens within 45 seconds leaves
// the scene: the connection counts as lost.
class SpineDoor : public engine::Layer {
public:
    static SpineDoor* create() { return engine::create<SpineDoor>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;

    void playAnimation(const engine::ValueMap* payload);
    void setDelayCount();
    void stopDelayCount();
    void exitApplication();
    bool isOpen() const { return door_ && !door_->isVisible(); }

private:
    void setup() { createLayer(); }
    void createLayer();
    void addEvenetListener();
    void onComplete(const std::string& animation);

    engine::Panel* blocker_ = nullptr;
    engine::Skeleton* door_ = nullptr;
    engine::Node* timer_ = nullptr;
    int seconds_ = 0;  // closed
};
