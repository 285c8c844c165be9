#pragma once

#include "data/Records.h"
#include "ui/Screen.h"

namespace engine {
class Skeleton;
}

// A row of the quests: what to do, how far the player is, and the reward to claim. It shows a copy
// of its record, as it was when the list was made. A claim that the server has taken pays the
// player whatever has become of the row meanwhile; after a refused one the server's counters are
// fetched, and "update.quest.list" makes the rows anew.
class SlotQuestBase : public Screen {
protected:
    using Screen::init;
    bool init(int id);

    enum class State { InProgress, Claimable, Done };
    struct Quest {
        const std::string &icon, &name;
        int64_t work, goal;
        int category, reward;
        State state;
        const char* notice;  // what a tap says unless it can be claimed
    };
    void show(const Quest& quest);
    void showCount(const std::string& count);

    virtual void setUI() = 0;  // shows the record
    virtual void rewardQuest() = 0;
    void fill() override;
    void languageChanged() override { setUI(); }

    // The reward of a claim that the server has taken.
    static void addRewardItem(int property, int amount);
    bool busy_ = false;  // from a claim until its answer; after a refusal, as long as the row lives

private:
    void claim();
    void setRewardIcon(int property);

    State state_ = State::InProgress;
    const char* notice_ = "";
    engine::Skeleton* glow_ = nullptr;  // on the claim button
};

class SlotDailyQuest : public SlotQuestBase {
public:
    static SlotDailyQuest* create(const DB::TQuestDailyData& quest) {
        return engine::create<SlotDailyQuest>(quest);
    }
    using SlotQuestBase::init;
    bool init(const DB::TQuestDailyData& quest);

protected:
    void setUI() override;
    void rewardQuest() override;

private:
    DB::TQuestDailyData quest_;
};

// An achievement at its current level. Claimed, the row goes on with the next one.
class SlotAchievement : public SlotQuestBase {
public:
    static SlotAchievement* create(const DB::TQuestAchievementData& achievement) {
        return engine::create<SlotAchievement>(achievement);
    }
    using SlotQuestBase::init;
    bool init(const DB::TQuestAchievementData& achievement);

protected:
    void setUI() override;
    void rewardQuest() override;

private:
    DB::TQuestAchievementData achievement_;
};
