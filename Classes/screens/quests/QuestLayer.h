#pragma once

#include <string>

#include "app/Ids.h"
#include "app/TimerEventController.h"
#include "ui/TorvoPopup.h"

class SubMenuTabButton;
class NoticeUI;

// The quests: the day's, with the time until new ones come, and the achievements. Whoever has it
// open at midnight sees the new day's at once. The battle waits meanwhile.
class QuestLayer : public TorvoPopup, public TimerDelegate {
public:
    static QuestLayer* create() { return engine::create<QuestLayer>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void onTimer(int timerId, int secondsLeft) override;

protected:
    void fill() override;
    void languageChanged() override { loadList(); }

private:
    struct Tab {
        QuestKind kind;
        int content;               // its lock, and its red dot
        const char *place, *icon;  // in the layout; with a number for whether it is open
        const char* tip;
        SubMenuTabButton* button = nullptr;  // children of the layout
        NoticeUI* badge = nullptr;
    };
    void addTab(Tab& tab);
    void initalize();  // shows the day's quests, after making them new on a new day
    void showNewDay();
    void setQuestType(QuestKind kind);
    void setButtonState();
    void loadList();
    void setList();
    void showTime();  // until the day's quests change
    void addTimer();
    void removeTimer();
    Tab& tab() { return tabs_[kind_ == QuestKind::Achievement ? 1 : 0]; }

    Tab tabs_[2] = {
        {QuestKind::Daily, content_id::kDailyQuests, "btn_daily", "quest", "ui_0055_05"},
        {QuestKind::Achievement, content_id::kAchievements, "btn_achievement", "archivement",
         "ui_0056_02"}};
    QuestKind kind_{};  // none at first
    bool shown_ = false;
};
