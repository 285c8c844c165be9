#pragma once

#include "engine/scene/Node.h"

// The developers' window "DEBUG" over whatever runs: who plays, the clock, the screen's measures,
// and the way to all other tools. It takes every touch. Each "debug.test" brings another one; the
// window is the last one's.
class imguiDebug : public engine::Layer {
public:
    static imguiDebug* create() { return engine::create<imguiDebug>(); }
    static void open();  // over the running scene
    bool init() override;
    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(const engine::Touch& touch) override;

    void close();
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
