#pragma once

#include "data/Records.h"
#include "data/Rows.h"

namespace DB {

// One level of an achievement.
struct TQuestAchievementLevelData {
    int Id = 0, AchieveId = 0, GoalType = 0;
    int16_t Difficulty = 0;
    int GoalQuantity = 0;
    int16_t RewardQuantity = 0;
};

// An achievement on the platform's own board.
struct TGameCenterAchievementData {
    std::string Id;  // the platform's
    int8_t GoalType = 0;
    int GoalQuantity = 0;
    int Work = 0;
};

// Daily quests and achievements with the player's progress. Progress is counted here while he plays
// and comes from the server at the start and when a day begins; rewards are the server's to give.
class QuestData : public UnitData {
public:
    QuestData();
    static QuestData* get() { return typed<QuestData>(Type::QuestData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    // Who shows them goes through `QuestManager`.
    const Rows<TQuestDailyData>& dailyQuests() const { return dailyQuests_; }
    const Rows<TQuestAchievementData>& achievements() const { return achievements_; }
    // The new progress; 0 when the quest is paid, or the achievement's level not yet reached; -1
    // for an unknown one.
    int workDailyQuest(int id, int amount);
    int workAchievement(int id, int amount);
    void workGameCenterAchievement(int goalType, int amount);
    void resetDailyQuest();
    // In the player's own file; the lists here keep what they show.
    static void resetAchievements(std::function<void()> done);

    // The reward of a quest or of an achievement's level. `done` gets the server's code, and
    // whoever asked grants the goods when it is 0.
    using Answer = std::function<void(int code)>;
    void claimDailyQuest(const TQuestDailyData& quest, Answer done);
    void claimAchievement(const TQuestAchievementData& achievement, Answer done);

private:
    const TQuestAchievementLevelData* level(int achievement, int difficulty) const;
    const TQuestAchievementLevelData* highestLevel(int achievement) const;
    void showLevel(TQuestAchievementData& achievement, int difficulty);
    int syncProgress(const JsonValue& list);
    int syncLevel(const JsonValue& entry);
    int syncPaid(const JsonValue& entry);
    template <class Quest>
    void claim(int request, const Quest& quest, Answer done);

    Rows<TQuestDailyData> dailyQuests_;
    Rows<TQuestAchievementData> achievements_;
    Rows<TQuestAchievementLevelData> levels_;
    Rows<TGameCenterAchievementData> boardAchievements_;
};

}  // namespace DB
