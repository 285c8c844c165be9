#pragma once

#include <string>
#include <vector>

#include "engine/draw/Sprite.h"

// The picture shown while data loads: one of six at random, with a small motion on it. On the stage
// it lies above everything until "close.loading".
class LoadingLayer : public engine::ColorLayer {
public:
    static constexpr char kSheet[] = "res/dev/loading/sheet_loading.plist";

    static LoadingLayer* create() { return engine::create<LoadingLayer>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void close();

    // How the loading goes; not shown.
    void onStart() {}
    void onProgress(float) {}
    void onWarning(const std::string&) {}
    void onError(const std::string&) {}
    void onEnd(int) {}
    void setMessage(const std::string&) {}
    void updateIndicatorLabel(void*) {}
    void loadTip() {}
    void displayAppVersion() {}

private:
    void setComponent();
    void setup();
    void setEvent();
    void loadBackground();
    void loadMotion();
    void singedNoti();

    std::vector<std::string> illustrationNames_;
    engine::Sprite* backgroundSprite_ = nullptr;
    engine::Sprite* illustrationSprite_ = nullptr;
};
