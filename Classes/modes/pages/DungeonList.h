#pragma once

#include "app/Ids.h"
#include "app/TimerEventController.h"
#include "screens/menu/DetailLayer.h"

class NoticeUI;

// A door on the list: a moving picture of who waits behind it. A closed one is overgrown, still
// shows it, and says when it opens. The day's has a clock to the next day's.
class SlotPlayMode : public Screen, public TimerDelegate {
public:
    static SlotPlayMode* create(Dungeon dungeon) { return engine::create<SlotPlayMode>(dungeon); }
    using Screen::init;
    bool init(Dungeon dungeon);
    void updateNoticeUI();
    void onTimer(int timerId, int secondsLeft) override;

protected:
    void fill() override;

private:
    void loadDailyDungeon();
    void press();

    Dungeon dungeon_ = Dungeon::Boss;
    bool locked_ = false;
    NoticeUI* badge_ = nullptr;  // the button's
};

// The middle button of the menu: the doors in the hedge. After a battle it opens the page that the
// player had left.
class DetailPlayModeList : public DetailContent {
public:
    static DetailPlayModeList* create() { return engine::create<DetailPlayModeList>(); }
    bool init() override;
    void reloadUI() override;

protected:
    void fill() override;

private:
    std::vector<SlotPlayMode*> doors_;  // the view's
};

// Gives the menu its page, and the pages behind the doors their names.
void registerDungeonPages();
