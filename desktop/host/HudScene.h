#pragma once

#include <initializer_list>

#include "engine/scene/Node.h"

namespace host {

// A scene of its own with the game's HUD in it, for what needs one: popups, effects, a battle.
class HudScene : public engine::Scene {
public:
    void onEnter() override;

protected:
    using Scene::init;
    // The sheets are named as below "res/dev/ui/", without their ending.
    bool init(const char* name, engine::Size size, std::initializer_list<const char*> sheets);
    // Fills the screen, once, when the HUD stands.
    virtual void build() = 0;

    engine::Layer* screen_ = nullptr;

private:
    bool isBuilt_ = false;
};

}  // namespace host
