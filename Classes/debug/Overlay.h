#pragma once

#include <limits>

#include "engine/scene/Node.h"

// Takes every touch, and keeps it from what lies beneath.
class imguiDebugLayer : public engine::Layer {
public:
    bool init() override;
    bool onTouchBegan(const engine::Touch& touch) override;
    void close();
};

// The developers' window "DEBUG" over whatever runs: who plays, the clock, the screen's measures,
// and the way to all other tools. Each "debug.test" brings another one; the window is the last
// one's.
class imguiDebug : public imguiDebugLayer {
public:
    // Of all tools: above the game, and under what keeps the finger off while a server is asked.
    static constexpr int kZ = std::numeric_limits<int>::max() - 1;

    static imguiDebug* create() { return engine::create<imguiDebug>(); }
    static void open();  // over the running scene
    void onEnter() override;
    void onExit() override;

    static void openOldDebug();  // the menu
    static void onTest();        // of large numbers

protected:
    ~imguiDebug() override { hideWindows(); }  // the game may end without an exit

private:
    void showWindows();
    void hideWindows();
    void draw();
    void drawFacts() const;

    std::string device_;
    int freeSpace_ = 0, totalSpace_ = 0, busySpace_ = 0;  // megabytes
};
