#pragma once

#include <functional>
#include <map>
#include <queue>
#include <string>

#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Widgets.h"

namespace DB {
struct TSceneCartoonData;
}

// Tells a story in pictures. They are the animations of one skeleton, played in the order in which
// it lists them. Its events open and close captions at the bones that they name ("open_text",
// "close_text"), and say when the player may go on ("skip"): then a finger shows, and a tap plays
// the next picture. After the last one, or by the skip button or the back key, the story ends.
//
// It covers the whole screen and has its own music. Whoever opens it holds the battle if there is
// one, and hears of the end exactly once, also when the scene goes meanwhile.
class StillCutLayer : public engine::Layer {
public:
    // Null when its pictures are missing.
    static StillCutLayer* create(const DB::TSceneCartoonData& cartoon) {
        return engine::create<StillCutLayer>(cartoon);
    }
    using Layer::init;
    bool init(const DB::TSceneCartoonData& cartoon);
    void onEnter() override;
    void onExit() override;

    void setCallbackHandler(std::function<void()> ended) { ended_ = std::move(ended); }
    void openOnHud();  // above everything but toasts

    void onTouchEnded(const engine::Touch& touch) override;

private:
    void createStage();
    void start();
    void playAnimation();
    void onEvent(const engine::SkeletonEvent& event);
    void createSpineText(const engine::SkeletonEvent& event);
    void deleteSpineText(const std::string& key);
    void clearSpineText();
    void showNext();
    void hideNext();
    void createSkip();
    void close();
    void end();
    void playBGM();
    void stopBGM();

    std::string textFile_, folder_;
    std::function<void()> ended_;
    std::queue<std::string> playlist_;                // its front plays, or is the next to play
    std::map<std::string, engine::Label*> captions_;  // by the event's text; children of the figure
    bool closed_ = false, busy_ = false, hintShown_ = false;

    // On the HUD screen, above and below this layer. The figure keeps its pictures alive.
    engine::Ref<engine::Skeleton> figure_;
    engine::Ref<engine::Node> stage_, finger_, skip_;
};
