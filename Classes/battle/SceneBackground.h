#pragma once

#include <string>

#include "battle/ParallaxScrollNode.h"
#include "engine/draw/Sprite.h"

class AtlasComponent;

// Where the battle takes place: either the four layers of a zone, which pass each other while the
// party walks from one stage to the next, or the still picture of a side mode. The pictures lie on
// the screen's layer and are loaded only while they show.
//
// The battle's scene registers it as the HUD "SceneBackground", by which the play modes find it.
class SceneBackground : public engine::Layer {
public:
    static SceneBackground* create() { return engine::create<SceneBackground>(); }
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;

    void showScrollBackground(const std::string& name);  // "stage_01" to "stage_10"
    void removeScrollBackground();
    void showBackground(const std::string& picture);  // below res/local/sprite/bg_mode/
    void removeBackground();
    void showShake(float duration, float strengthX, float strengthY);

private:
    void createScrollBackground(const std::string& name);
    void scroll(bool on);

    bool scrolling_ = false;
    AtlasComponent* atlas_ = nullptr;
    std::string still_, moving_;                   // what shows
    engine::Ref<engine::Sprite> stageBackground_;  // on the screen's layer
    engine::Ref<ParallaxScrollNode> scrollNode_;
};
