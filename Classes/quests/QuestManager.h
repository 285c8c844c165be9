#pragma once

#include <functional>
#include <vector>

#include "app/Ids.h"
#include "data/BigInteger.h"
#include "data/Records.h"

// What a player does counts for his quests through this: everybody reports here what was done, as a
// goal and an amount. Also leads the quest popup through lists, rewards and the server's counters.
class QuestManager {
public:
    using RecordDone = std::function<void(void*)>;
    using ListDone = std::function<void(std::vector<void*>&)>;
    using PlainDone = std::function<void()>;

    static QuestManager* getInstance();
    virtual ~QuestManager() = default;

    // Counts anew what can be claimed.
    void reset();

    // Advances the first daily quest and the first achievement of this goal, and those of the
    // platform's board.
    void work(int goalType, int amount);
    void work(int goalType, const BigInteger& amount);
    void workDailyQuest(int goalType, int amount);
    void workAchievement(int goalType, int amount);
    void workGameCenterAchievement(int goalType, int amount);

    void callbackDailyQuestList(const ListDone& done);
    void callbackAchievementList(const ListDone& done);
    void callbackDailyQuestData(DB::TQuestDailyData* quest, const RecordDone& done);
    void callbackAchievementData(DB::TQuestAchievementData* achievement, const RecordDone& done);

    // `done` gets a value map with "ReturnCode".
    void rewardDailyQuest(DB::TQuestDailyData* quest, const RecordDone& done);
    void rewardAchievement(DB::TQuestAchievementData* achievement, const RecordDone& done);

    // When more can be claimed than before, the server's counters are fetched first.
    void callbackRewardCount(int kind, const PlainDone& done);
    void setNewReward(int kind, bool isNew);
    bool isNewReward(int kind) const { return kind == 1 ? daily_.isNew : achievements_.isNew; }
    void setPrevRewardCount(int kind, int count) { of(kind).claimable = count; }
    int getPrevRewardCount(int kind) const {
        return kind == 1 ? daily_.claimable : achievements_.claimable;
    }

    // Closes the play section, so that the server counts it, opens the next one, and fetches the
    // counters.
    void syncQuestList(const PlainDone& done) { endStage(done); }
    void endStage(const PlainDone& done);
    void beginStage(const PlainDone& done);
    void resetDailyQuest(const RecordDone& done);
    void initalizeQuestList();

private:
    struct State {
        int claimable = 0;  // when last looked
        bool isNew = false;
    };
    State& of(int kind) { return kind == 1 ? daily_ : achievements_; }
    static int countClaimable(int kind);
    void fetchCounters(std::function<void()> done);

    State daily_, achievements_;
};
