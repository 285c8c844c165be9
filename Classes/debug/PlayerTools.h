#pragma once

#include "debug/DebugLayer.h"
#include "tables/DailyGiftData.h"
#include "tables/UserMessageData.h"

// Tools for what comes to the player: letters, gifts and quests.

// All his letters, page after page.
class DebugMessageList : public DebugLayer {
public:
    using Letter = DB::UserMessageData::Letter;
    bool init() override { return load("debug_message_list", "Mailbox"); }
    void onExit() override;

    void deleteMessageAll();  // those that were received
    void deleteMessage();     // the marked ones
    void onUpdateItem(const Letter& letter);
    void onDeleteItem(const Letter& letter);

protected:
    void fill() override;

private:
    void loadUserMessageList();
    void loadNextPageList();
    void showLetters();
    static engine::Widget* makeRow(const Letter& letter);
    engine::Widget* rowOf(const Letter& letter);
    void openMessage(int row);
    engine::ListView* list() { return part<engine::ListView>("data_list"); }

    int page_ = 1, jumpTo_ = 10;
    bool loads_ = false;
};

// One of them, with what came along.
class DebugMessageBody : public DebugLayer {
public:
    using Letter = DB::UserMessageData::Letter;
    using DebugLayer::init;
    bool init(DebugMessageList* list, const Letter& letter);

protected:
    void fill() override;

private:
    void letCollect(bool can);
    void showLetter();
    void receiveMessage();
    void deleteMessage();

    engine::Weak<DebugMessageList> list_;
    Letter letter_;
    std::vector<DB::TMessageItemData> goods_;
};

// Notices, which the server doesn't have yet.
class DebugNotice : public DebugLayer {
public:
    bool init() override { return load("debug_notice_list", "Notice"); }
};

// The calendar of gifts for showing up.
class DebugDailyGift : public DebugLayer {
public:
    bool init() override { return load("debug_daily_gift", "Daily Gift"); }

protected:
    void fill() override;

private:
    void loadListView();
    void changeUserDailyGift();
    int nextPart_ = 0;
};

// Daily quests and achievements: steps ahead, rewards, and a new beginning.
class DebugQuest : public DebugLayer {
public:
    bool init() override { return load("debug_quest", "Quests"); }

protected:
    void fill() override;

private:
    void loadQuestList();
    void loadAchievementList();
    void rewardDailyQuest(DB::TQuestDailyData& quest);
    void rewardAchievement(DB::TQuestAchievementData& achievement);
};
