#pragma once

#include <functional>
#include <vector>

#include "app/Ids.h"
#include "data/BigInteger.h"
#include "data/Records.h"
#include "data/Singleton.h"

// What a player does counts for his quests through this: everybody reports here what was done, as a
// goal and an amount. Also leads the quest popup through lists, rewards and the server's counters.
class QuestManager : public Singleton<QuestManager> {
public:
    using PlainDone = std::function<void()>;
    using Answer = std::function<void(int code)>;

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

    // Lists and records are here at once; who shows them passes a function all the same, so that
    // the indicator covers his work.
    void callbackDailyQuestList(
        const std::function<void(const std::vector<DB::TQuestDailyData*>&)>& done);
    void callbackAchievementList(
        const std::function<void(const std::vector<DB::TQuestAchievementData*>&)>& done);
    void callbackDailyQuestData(DB::TQuestDailyData* quest,
                                const std::function<void(DB::TQuestDailyData*)>& done);
    void callbackAchievementData(DB::TQuestAchievementData* achievement,
                                 const std::function<void(DB::TQuestAchievementData*)>& done);

    // `done` gets the server's code, and grants the goods when it is 0.
    void rewardDailyQuest(DB::TQuestDailyData* quest, const Answer& done);
    void rewardAchievement(DB::TQuestAchievementData* achievement, const Answer& done);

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
    void resetDailyQuest(const PlainDone& done);
    void initalizeQuestList();

private:
    struct State {
        int claimable = 0;  // when last looked
        bool isNew = false;
    };
    State& of(int kind) { return kind == 1 ? daily_ : achievements_; }
    static int countClaimable(int kind);
    Answer counted(State& state, const Answer& done);
    void fetchCounters(std::function<void()> done);

    State daily_, achievements_;
};
