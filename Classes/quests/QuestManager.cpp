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

constexpr int kDaily = static_cast<int>(QuestKind::Daily);
constexpr int kAchievement = static_cast<int>(QuestKind::Achievement);

void raiseNotice(int tab) {
    if (const auto& notice = Links::get().setNotice) notice(1, tab, 1);
    events::post(events::noticeMission);
}

}  // namespace

QuestManager* QuestManager::getInstance() {
    static QuestManager manager;
    return &manager;
}

// The tables' worker calls this when the quests are read.
void QuestManager::reset() {
    daily_ = {countClaimable(kDaily), false};
    achievements_ = {countClaimable(kAchievement), false};
}

int QuestManager::countClaimable(int kind) {
    const QuestData& data = *QuestData::get();
    int count = 0;
    if (kind == kDaily) {
        for (const DB::TQuestDailyData& quest : data.dailyQuests())
            count += quest.Work >= quest.GoalQuantity && quest.Payment <= 0;
    } else {
        for (const DB::TQuestAchievementData& achievement : data.achievements())
            count += achievement.Work >= achievement.GoalQuantity;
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
    if (!quest) return;
    quest->AddWork = amount;
    const int reached = QuestData::get()->workDailyQuest(quest->Id, amount);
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
    if (reached <= 0) return;
    achievements_.isNew = true;
    if (reached >= achievement->GoalQuantity) raiseNotice(content_id::kAchievements);
}

void QuestManager::workGameCenterAchievement(int goalType, int amount) {
    QuestData::get()->workGameCenterAchievement(goalType, amount);
}

// --- lists and records ---

void QuestManager::callbackDailyQuestList(const ListDone& done) {
    events::post(events::showIndicator);
    std::vector<void*> quests = QuestData::get()->dailyQuests().pointers();
    if (done) done(quests);
    events::post(events::closeIndicator);
}

void QuestManager::callbackAchievementList(const ListDone& done) {
    events::post(events::showIndicator);
    std::vector<void*> achievements = QuestData::get()->achievements().pointers();
    if (done) done(achievements);
    events::post(events::closeIndicator);
}

void QuestManager::callbackDailyQuestData(DB::TQuestDailyData* quest, const RecordDone& done) {
    events::post(events::showIndicator);
    QuestData::get()->callbackData("DailyQuestData", quest, done);
    events::post(events::closeIndicator);
}

void QuestManager::callbackAchievementData(DB::TQuestAchievementData* achievement,
                                           const RecordDone& done) {
    events::post(events::showIndicator);
    QuestData::get()->callbackData("AchievementData", achievement, done);
    events::post(events::closeIndicator);
}

// --- rewards ---

void QuestManager::rewardDailyQuest(DB::TQuestDailyData* quest, const RecordDone& done) {
    events::post(events::showIndicator);
    QuestData::get()->callbackData("RewardDailyQuest", quest, [this, done](void* result) {
        if (done) {
            done(result);
            --daily_.claimable;
        }
        events::post(events::closeIndicator);
    });
}

void QuestManager::rewardAchievement(DB::TQuestAchievementData* achievement,
                                     const RecordDone& done) {
    events::post(events::showIndicator);
    QuestData::get()->callbackData("LevelupAchievement", achievement, [this, done](void* result) {
        if (done) {
            done(result);
            --achievements_.claimable;
        }
        events::post(events::closeIndicator);
    });
}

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
    if (kind == kDaily || kind == kAchievement) of(kind).isNew = isNew;
}

// --- the server's counters ---

void QuestManager::endStage(const PlainDone& done) {
    events::post(events::showIndicatorLoading);
    PlayDataManager::getInstance()->setPlayModeResult(1);
    DB::StageModeData::get()->endPlay([this, done] {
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

void QuestManager::fetchCounters(std::function<void()> done) {
    ServerManager::getInstance()->sendServer(Request::GetUserAchieveList,
                                             [done = std::move(done)](int) { done(); });
}

void QuestManager::resetDailyQuest(const RecordDone& done) {
    events::post(events::showIndicator);
    QuestData::get()->resetDailyQuest();
    fetchCounters([this, done] {
        if (done) {
            done(nullptr);
            daily_.claimable = 0;
        }
        events::post(events::closeIndicator);
    });
}

void QuestManager::initalizeQuestList() {
    events::post(events::showIndicator);
    fetchCounters([this] {
        daily_.claimable = 0;
        events::post(events::closeIndicator);
    });
}
