#pragma once

#include "debug/DebugLayer.h"

namespace debug {

// The menu of our own tools, over whatever scene runs. Each tool is one row of the table in the
// source: what a play calls it, its button, and what it does. `do tool NAME` in a play reaches all
// of them, also those without a button.
//
// What a tool opens is the menu's child, and goes with it.
class DebugTest : public DebugLayer {
public:
    // The open one, or a new one on the running scene; null when there is no scene.
    static DebugTest* open();
    // Opens the menu and uses a tool. False for an unknown name. `value` is for the few that take
    // one.
    static bool use(std::string_view tool, const std::string& value = "");
    static bool has(std::string_view tool);

    bool init() override;
    void onEnter() override;
    void onExit() override;

    // Opens a page above the menu.
    template <class Page>
    Page* show() {
        Page* const page = engine::create<Page>();
        if (page) addChild(page);
        return page;
    }

    // --- what it does by itself ---
    void removeGameDB();
    void resetUserDefault();
    void closeApp();
    void setHolyMode();
    void saveBattery();
    void changeBackground(const std::string& picture);
    void clearZone();
    void toggleMiniPanel();
    void removeAllEnemyObject();
    void autoCoin();
    void _testShader();

protected:
    void fill() override;

private:
    void setupChecks();
    void showBottomText();
    void say(const std::string& text);

    std::function<void(const std::string&)> messages_;  // the game's own way, while it is open
};

}  // namespace debug
