#pragma once

#include "modes/pages/ContentSelector.h"
#include "screens/menu/DetailLayer.h"

// A page behind one of the three doors: a row of cards to choose from, and below it what waits
// there and the ways to get it. "btn_back" leads to the list of doors.
class DungeonContentContainer : public DetailContent {
public:
    // The page of a door, on the open menu.
    static void open(Dungeon dungeon);

protected:
    // The page's own layout, what hangs below the row of cards, and the text of "btn_tip".
    bool init(const char* page, const char* content, const char* tip);
    using DetailContent::init;
    void fill() override;
    void onTip(std::string_view button, const char* text);

    engine::ScrollView* row() { return part<engine::ScrollView>("scrollview"); }
    // The red dot has been seen, and the menu opens at its beginning again.
    void welcome(Dungeon dungeon);
    // One way in: green or golden, or grey with the reason, which a touch tells.
    enum Style { Fight = 202, AtOnce = 102, Closed = 302 };
    void setWay(const char* button, Style style, std::string closed, Tap go);

private:
    const char* tip_ = "";
};
