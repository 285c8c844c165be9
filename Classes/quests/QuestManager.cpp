/*
 * Passes reports of goals and amounts on to the quest tables, and remembers for daily quests and
 * achievements how many rewards could be claimed and whether there is news. Progress raises the
 * news flag, and a reached goal also raises the notice. Lists and records come straight from the
 * tables, while rewards, stage sections and counters wait for an answer; the busy indicator is
 * shown before such work and closed after it. Callbacks hold the manager itself, which as a
 * singleton outlasts a single popup.
 */
#include "quests/QuestManager.h"

#include <algorithm>

#include "app/Events.h"
#include "app/Links.h"
#include "app/PlayDataManager.h"
#include "net/ServerManager.h"
#include "tables/QuestData.h"
#include "tables/StageModeData.h"

using DB::QuestData;
using GameServer::Request;

namespace {

// The header picks the daily state by comparing with a plain 1, so this value has to agree with
// it.
constexpr int kDaily = static_cast<int>(QuestKind::Daily);
constexpr int kAchievement = static_cast<int>(QuestKind::Achievement);

void raiseNotice(int tab) {
    // The link may be unset; the event goes out regardless.
    if (const auto& notice = Links::get().setNotice) notice(1, tab, 1);
    events::post(events::noticeMission);
}

// Runs `done` between showing and closing the indicator, all within the same call. An empty `done`
// still gives the pair of events.
template <class Done, class Records>
void underIndicator(const Done& done, const Records& records) {
    events::post(events::showIndicator);
    if (done) done(records);
    events::post(events::closeIndicator);
}

}  // namespace

// The tables' worker calls this when the quests are read.
void QuestManager::reset() {
    daily_ = {countClaimable(kDaily), false};
    achievements_ = {countClaimable(kAchievement), false};
}

// A daily quest with Work 5 of GoalQuantity 5 counts while its Payment is 0, and no longer once
// that is 1. Achievements have no such mark here: they drop out at their end instead. Each
// comparison adds 0 or 1.
int QuestManager::countClaimable(int kind) {
    const QuestData& data = *QuestData::get();
    int count = 0;
    if (kind == kDaily) {
        for (const DB::TQuestDailyData& quest : data.dailyQuests())
            count += quest.Work >= quest.GoalQuantity && quest.Payment <= 0;
    } else {
        for (const DB::TQuestAchievementData& achievement : data.achievements())
            count += !achievement.isAtItsEnd() && achievement.Work >= achievement.GoalQuantity;
    }
    return count;
}

// --- what was done ---

void QuestManager::work(int goalType, int amount) {
    workDailyQuest(goalType, amount);
    workAchievement(goalType, amount);
    workGameCenterAchievement(goalType, amount);
}

void QuestManager::work(int goalType, const BigInteger& amount) {
    work(goalType, amount.to_number());
}

void QuestManager::workDailyQuest(int goalType, int amount) {
    DB::TQuestDailyData* quest =
        QuestData::get()->dailyQuests().find(&DB::TQuestDailyData::GoalType, goalType);
    // Nothing asks for this goal at present, which is normal: callers report whatever happens.
    if (!quest) return;
    quest->AddWork = amount;
    const int reached = QuestData::get()->workDailyQuest(quest->Id, amount);
    // Zero or less means no progress worth telling. With a goal of 10, a result of 4 only sets the
    // news flag, while 10 raises the notice as well.
    if (reached <= 0) return;
    daily_.isNew = true;
    if (reached >= quest->GoalQuantity) raiseNotice(content_id::kDailyQuests);
}

void QuestManager::workAchievement(int goalType, int amount) {
    DB::TQuestAchievementData* achievement =
        QuestData::get()->achievements().find(&DB::TQuestAchievementData::GoalType, goalType);
    if (!achievement) return;
    achievement->AddWork = amount;
    const int reached = QuestData::get()->workAchievement(achievement->Id, amount);
    // The end is tested after the work was recorded, so the table still receives it, but a
    // finished achievement makes no news.
    if (reached <= 0 || achievement->isAtItsEnd()) return;
    achievements_.isNew = true;
    if (reached >= achievement->GoalQuantity) raiseNotice(content_id::kAchievements);
}

void QuestManager::workGameCenterAchievement(int goalType, int amount) {
    QuestData::get()->workGameCenterAchievement(goalType, amount);
}

// --- lists and records ---

void QuestManager::callbackDailyQuestList(
    const std::function<void(const std::vector<DB::TQuestDailyData*>&)>& done) {
    underIndicator(done, QuestData::get()->dailyQuests().list());
}

void QuestManager::callbackAchievementList(
    const std::function<void(const std::vector<DB::TQuestAchievementData*>&)>& done) {
    underIndicator(done, QuestData::get()->achievements().list());
}

// The record is looked up again by its Id, so `done` gets the table's own entry rather than the
// pointer passed in. It gets null when there was no quest to begin with.
void QuestManager::callbackDailyQuestData(DB::TQuestDailyData* quest,
                                          const std::function<void(DB::TQuestDailyData*)>& done) {
    underIndicator(done,
                   quest ? QuestData::get()->dailyQuests().find(&DB::TQuestDailyData::Id, quest->Id)
                         : nullptr);
}

void QuestManager::callbackAchievementData(
    DB::TQuestAchievementData* achievement,
    const std::function<void(DB::TQuestAchievementData*)>& done) {
    underIndicator(done, achievement ? QuestData::get()->achievements().find(
                                           &DB::TQuestAchievementData::Id, achievement->Id)
                                     : nullptr);
}

// --- rewards ---

// Whoever waits for the answer takes a reward; it counts no longer.
QuestManager::Answer QuestManager::counted(State& state, const Answer& done) {
    // `state` is held by reference, which is sound because it is a member of the singleton; a
    // local State must not be passed.
    return [&state, done](int code) {
        if (done) {
            done(code);
            --state.claimable;
        }
        events::post(events::closeIndicator);
    };
}

void QuestManager::rewardDailyQuest(DB::TQuestDailyData* quest, const Answer& done) {
    events::post(events::showIndicator);
    const Answer answer = counted(daily_, done);
    // Without a quest the answer is given at once with -1, so the caller still hears back and the
    // indicator still closes.
    quest ? QuestData::get()->claimDailyQuest(*quest, answer) : answer(-1);
}

void QuestManager::rewardAchievement(DB::TQuestAchievementData* achievement, const Answer& done) {
    events::post(events::showIndicator);
    const Answer answer = counted(achievements_, done);
    achievement ? QuestData::get()->claimAchievement(*achievement, answer) : answer(-1);
}

// An unknown kind returns without calling `done`. With 1 remembered and 3 counted now, the stage
// section is closed and `done` waits for the counters; with 3 and 3 it runs at once.
void QuestManager::callbackRewardCount(int kind, const PlainDone& done) {
    if (kind != kDaily && kind != kAchievement) return;
    const int count = countClaimable(kind);
    if (of(kind).claimable < count) {
        syncQuestList(done);
        of(kind).claimable = count;
    } else if (done) {
        done();
    }
}

void QuestManager::setNewReward(int kind, bool isNew) {
    // of() takes every kind but 1 for achievements, so other values have to be kept out here.
    if (kind == kDaily || kind == kAchievement) of(kind).isNew = isNew;
}

// --- the server's counters ---

void QuestManager::endStage(const PlainDone& done) {
    events::post(events::showIndicatorLoading);
    // The result is set before endPlay, which closes the section it belongs to.
    PlayDataManager::getInstance()->setPlayModeResult(1);
    DB::StageModeData::get()->endPlay([this, done] {
        // beginStage posts its own pair of indicator events, so two are shown and two closed. Its
        // closing one comes with the counters, later than the one below if that answer takes time.
        beginStage(done);
        events::post(events::closeIndicator);
    });
}

void QuestManager::beginStage(const PlainDone& done) {
    events::post(events::beginStagePlay);
    events::post(events::showIndicatorLoading);
    fetchCounters([done] {
        if (done) done();
        events::post(events::closeIndicator);
    });
}

// The answer's code is ignored, so `done` also runs after a failure. It is called without a test
// and must not be empty; the callers here wrap their own optional callback in a lambda.
void QuestManager::fetchCounters(std::function<void()> done) {
    ServerManager::getInstance()->sendServer(Request::GetUserAchieveList,
                                             [done = std::move(done)](int) { done(); });
}

void QuestManager::resetDailyQuest(const PlainDone& done) {
    events::post(events::showIndicator);
    // The table is reset before the counters are requested, so that what the answer brings is not
    // wiped again.
    QuestData::get()->resetDailyQuest();
    fetchCounters([this, done] {
        if (done) {
            done();
            daily_.claimable = 0;
        }
        events::post(events::closeIndicator);
    });
}

// Fetches the counters as resetDailyQuest does, but leaves the quest table as it is and has nobody
// to notify.
void QuestManager::initalizeQuestList() {
    events::post(events::showIndicator);
    fetchCounters([this] {
        daily_.claimable = 0;
        events::post(events::closeIndicator);
    });
}
