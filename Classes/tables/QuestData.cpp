/*
 * Counts the work done for daily quests, achievements and game centre achievements, and claims
 * their rewards from the server. init reads the goals from the game database and the day's
 * progress from the user's. The work methods then add to the counters in memory, and the sync
 * handlers overwrite them with the server's totals. Claiming only sends a request; the next level
 * of an achievement and the paid mark of a daily quest come through syncLevel and syncPaid, except
 * that the quick reward marks its quest at once. Achievement levels live in levels_, and showLevel
 * copies the current one into the achievement.
 */
#include "tables/QuestData.h"

#include <algorithm>

#include "app/Links.h"
#include "app/TimeManager.h"
#include "net/ServerManager.h"
#include "platform/PlayServices.h"

using GameServer::Request;

namespace DB {

namespace {

constexpr int kDoneByItself = 10;  // the goal of a quest that only waits to be claimed

}  // namespace

QuestData::QuestData() {
    // The id is passed by pointer and may be null; done is called in either case, with null when
    // there is no such quest.
    callbackByRecord<int>("DailyQuestData", [this](int* id, Done done) {
        done(id ? dailyQuests_.find(&TQuestDailyData::Id, *id) : nullptr);
    });
    callbackByRecord<int>("AchievementData", [this](int* id, Done done) {
        done(id ? achievements_.find(&TQuestAchievementData::Id, *id) : nullptr);
    });
    callbackListed("DailyQuestList",
                   [this](const engine::ValueMap&) { return dailyQuests_.list(); });
    callbackListed("AchievementList",
                   [this](const engine::ValueMap&) { return achievements_.list(); });
    // The caller's record carries just the id and the amount in AddWork; the count is kept in the
    // table's own row.
    setByRecord<TQuestDailyData>("WorkDailyQuest", [this](TQuestDailyData& quest) {
        return workDailyQuest(quest.Id, quest.AddWork);
    });
    setByRecord<TQuestAchievementData>("WorkAchievement", [this](TQuestAchievementData& quest) {
        return workAchievement(quest.Id, quest.AddWork);
    });
    setByMap("WorkGameCenterAchievement", [this](const engine::ValueMap& work) {
        workGameCenterAchievement(need(work, "GoalType"), need(work, "Work"));
        return 0;
    });
    // Without a quest there is nothing to send, so the caller gets -1 straight away instead of
    // waiting for an answer.
    callbackByRecord<TQuestDailyData>("RewardDailyQuest",
                                      [this](TQuestDailyData* quest, Done done) {
                                          const Answer answer = codeTo(done, "ReturnCode");
                                          quest ? claimDailyQuest(*quest, answer) : answer(-1);
                                      });
    setByRecord<TQuestDailyData>("QuickRewardDailyQuest", [this](TQuestDailyData& quest) {
        // Nobody waits for this answer. The table's own row is marked as paid at once, which also
        // stops workDailyQuest from counting on; the result is 1 when the quest is unknown.
        claimDailyQuest(quest, {});
        TQuestDailyData* own = dailyQuests_.find(&TQuestDailyData::Id, quest.Id);
        if (own) own->Payment = 1;
        return own ? 0 : 1;
    });
    callbackByRecord<TQuestAchievementData>(
        "LevelupAchievement", [this](TQuestAchievementData* achievement, Done done) {
            const Answer answer = codeTo(done, "ReturnCode");
            achievement ? claimAchievement(*achievement, answer) : answer(-1);
        });
    callbackByMap("ResetDailyQuest", [this](engine::ValueMap, Done done) {
        resetDailyQuest();
        done(nullptr);
    });
    callbackByMap("ResetAchievement", [](engine::ValueMap, Done done) {
        resetAchievements([done] { done(nullptr); });
    });
    sync("SyncUserAchieveList", [this](const JsonValue& list) { return syncProgress(list); });
    sync("SyncUserAchieveLevelList", [this](const JsonValue& list) {
        for (const JsonValue& entry : list.items()) syncLevel(entry);
        return 0;
    });
    sync("SyncAchievementReward", [this](const JsonValue& entry) { return syncLevel(entry); });
    // All that were paid today. A reward claimed before midnight may have been answered after it.
    sync("SyncQuestAtNow", [this](const JsonValue& list) {
        // The list names the paid quests alone, so the marks are cleared first; otherwise one from
        // yesterday would stay.
        for (TQuestDailyData& quest : dailyQuests_) quest.Payment = 0;
        for (const JsonValue& entry : list.items()) syncPaid(entry);
        return 0;
    });
    sync("SyncQuestReward", [this](const JsonValue& entry) { return syncPaid(entry); });
}

bool QuestData::init(TSqliteConnection* connections) {
    using Level = TQuestAchievementLevelData;
    static const Columns<Level> kLevels{{"Id", &Level::Id},
                                        {"AchieveId", &Level::AchieveId},
                                        {"GoalType", &Level::GoalType},
                                        {"Difficulty", &Level::Difficulty},
                                        {"GoalQuantity", &Level::GoalQuantity},
                                        {"RewardQuantity", &Level::RewardQuantity}};
    // GoalType belongs to the achievement, not to its level, hence the join. The levels must be
    // read before the achievements, because showLevel searches them further down.
    levels_.read(connections->game,
                 "SELECT a.*, b.GoalType FROM tb_quest_achieve_level a JOIN tb_quest_achieve b ON "
                 "a.AchieveId=b.Id",
                 kLevels);

    // Yesterday's progress has to go before the query below joins it in, or its work and payments
    // would count for today.
    if (!TimeManager::getInstance()->isSameAsDateOfGamePlay())
        Query(connections->user, "DELETE FROM tb_quest_daily").run();
    using Daily = TQuestDailyData;
    static const Columns<Daily> kDaily{{"Id", &Daily::Id},
                                       {"RewardQuantity", &Daily::RewardQuantity},
                                       {"GoalQuantity", &Daily::GoalQuantity},
                                       {"GoalType", &Daily::GoalType},
                                       {"ItemCategory", &Daily::ItemCategory},
                                       {"Work", &Daily::Work},
                                       {"Payment", &Daily::Payment},
                                       {"Description", &Daily::Description},
                                       {"Icon", &Daily::Icon}};
    // Runs on the user's connection, where the content is attached as "game": the table without a
    // prefix is the player's progress. The left join keeps quests on which nothing has been done
    // yet.
    static constexpr const char* kDailySql =
        "SELECT a.Id, a.GoalQuantity, a.GoalType, a.ItemCategory, a.RewardQuantity, a.Description, "
        "a.Icon, z.Work, z.Payment FROM game.tb_quest_daily a LEFT JOIN tb_quest_daily z ON "
        "a.Id=z.QuestId ORDER BY a.Id";
    // On a repeated init the rows are already there, so just work and payment are copied into them
    // by id; goals, rewards and texts stay as first read.
    if (!dailyQuests_.read(connections->user, kDailySql, kDaily)) {
        Query progress(connections->user, kDailySql);
        kDaily.forEach(progress, [this](const Daily& read) {
            if (Daily* quest = dailyQuests_.find(&Daily::Id, read.Id)) {
                quest->Work = read.Work;
                quest->Payment = read.Payment;
                quest->AddWork = 1;
            }
        });
    }

    // Such a quest needs no action of the player, so its one piece of work is entered here, as
    // resetDailyQuest and syncProgress do too.
    for (Daily& quest : dailyQuests_)
        if (quest.GoalType == kDoneByItself) quest.Work = 1;

    using Achievement = TQuestAchievementData;
    static const Columns<Achievement> kAchievements{{"Id", &Achievement::Id},
                                                    {"GoalType", &Achievement::GoalType},
                                                    {"ItemCategory", &Achievement::ItemCategory},
                                                    {"Description", &Achievement::Description},
                                                    {"Icon", &Achievement::Icon},
                                                    {"MaxDifficulty", &Achievement::MaxDifficulty}};
    achievements_.read(connections->game, "SELECT * FROM tb_quest_achieve ORDER BY Id ASC",
                       kAchievements);
    for (Achievement& achievement : achievements_) {
        achievement.Work = 0;
        achievement.AddWork = 0;
        // Shows goal and reward of the first level. showLevel also sets Difficulty to 1, so the 0
        // must come after it; until the server reports a level, 0 stands, and workAchievement
        // treats it as 1.
        showLevel(achievement, 1);
        achievement.Difficulty = 0;
    }

    using Board = TGameCenterAchievementData;
    static const Columns<Board> kBoard{
        {"Id", &Board::Id}, {"GoalType", &Board::GoalType}, {"GoalQuantity", &Board::GoalQuantity}};
    boardAchievements_.read(connections->game, "SELECT * FROM tb_gamecenter_achievement", kBoard);
    for (Board& achievement : boardAchievements_) achievement.Work = 0;

    // Comes last, so that whoever listens finds all the tables filled.
    if (const auto& tell = Links::get().questsRead) tell();
    return true;
}

// --- progress ---

int QuestData::workDailyQuest(int id, int amount) {
    TQuestDailyData* quest = dailyQuests_.find(&TQuestDailyData::Id, id);
    if (!quest) return -1;
    // A paid quest takes no more work. The 0 returned here differs from the -1 of an unknown id.
    if (quest->Payment > 0) return 0;
    // The count stops at the goal: 3 done plus 4 with a goal of 5 gives 5, and 5 is returned.
    quest->Work = std::min<int64_t>(quest->Work + amount, quest->GoalQuantity);
    return static_cast<int>(quest->Work);
}

// Goes on counting beyond the current level, up to the goal of the highest.
int QuestData::workAchievement(int id, int amount) {
    TQuestAchievementData* achievement = achievements_.find(&TQuestAchievementData::Id, id);
    if (!achievement) return -1;
    // The cap is the goal of the highest level, so work beyond the current goal is not lost for
    // later levels. An achievement without levels counts nothing and gives 0.
    const TQuestAchievementLevelData* highest = highestLevel(id);
    if (!highest) return 0;
    achievement->Work = std::min<int64_t>(achievement->Work + amount, highest->GoalQuantity);
    // The result is the work once the current goal is reached, otherwise 0. With goals 10 and 50
    // at level 1, 8 plus 5 gives 13 and returns 13; 3 plus 5 gives 8 and returns 0, though 8 is
    // kept.
    const TQuestAchievementLevelData* current = level(id, std::max(achievement->Difficulty, 1));
    return current && achievement->Work >= current->GoalQuantity
               ? static_cast<int>(achievement->Work)
               : 0;
}

void QuestData::workGameCenterAchievement(int goalType, int amount) {
    // Goal type 0 is passed over, as in syncProgress.
    if (goalType == 0) return;
    for (TGameCenterAchievementData& achievement : boardAchievements_) {
        if (achievement.GoalType != goalType || achievement.Work > achievement.GoalQuantity)
            continue;
        // The sum is made in 64 bits and cut to INT32_MAX before it goes back into an int, which
        // could overflow otherwise.
        achievement.Work =
            static_cast<int>(std::min<int64_t>(int64_t{achievement.Work} + amount, INT32_MAX));
        if (achievement.Work >= achievement.GoalQuantity)
            External::SdkboxModule::GameCenter::getInstance()->unlockAchievement(achievement.Id);
    }
}

// Changes the rows in memory only. Quests that just wait to be claimed start again with their work
// done, so they can be claimed anew.
void QuestData::resetDailyQuest() {
    for (TQuestDailyData& quest : dailyQuests_) {
        quest.Work = quest.GoalType == kDoneByItself ? 1 : 0;
        quest.Payment = quest.AddWork = quest.IntVar = 0;
        quest.StrVar.clear();
    }
}

// Changes the table in the user's database and leaves the achievements in memory as they are. done
// is called without a check once the update has run, so it must not be empty.
void QuestData::resetAchievements(std::function<void()> done) {
    inBackground<bool>(
        [](const OpenDatabases& open) {
            return Query(open.user(), "UPDATE tb_quest_achieve SET Work=0, Difficulty=1").run();
        },
        [done = std::move(done)](bool) { done(); });
}

// Null when the achievement has no level of this difficulty, which callers use to notice the end
// of the levels. The pointer leads into levels_.
const TQuestAchievementLevelData* QuestData::level(int achievement, int difficulty) const {
    for (const TQuestAchievementLevelData& row : levels_)
        if (row.AchieveId == achievement && row.Difficulty == difficulty) return &row;
    return nullptr;
}

// Compares all rows, so the order of the table does not matter. Null when the achievement has no
// levels at all.
const TQuestAchievementLevelData* QuestData::highestLevel(int achievement) const {
    const TQuestAchievementLevelData* highest = nullptr;
    for (const TQuestAchievementLevelData& row : levels_)
        if (row.AchieveId == achievement && (!highest || row.Difficulty > highest->Difficulty))
            highest = &row;
    return highest;
}

// The highest level when there is none so high.
void QuestData::showLevel(TQuestAchievementData& achievement, int difficulty) {
    // Past the top the highest level is shown again: with five levels, asking for 6 gives the goal
    // and reward of 5. Without any level the achievement stays unchanged.
    const TQuestAchievementLevelData* shown = level(achievement.Id, difficulty);
    if (!shown) shown = highestLevel(achievement.Id);
    if (!shown) return;
    achievement.RewardQuantity = shown->RewardQuantity;
    achievement.Difficulty = shown->Difficulty;
    achievement.GoalQuantity = shown->GoalQuantity;
}

// --- the server ---

int QuestData::syncProgress(const JsonValue& list) {
    for (const JsonValue& entry : list.items()) {
        const int goal = entry["GoalType"].integer();
        if (goal == 0) continue;
        // The total over all time goes to achievements and game centre achievements, the separate
        // "Daily" count to the daily quest. These values replace the counters rather than add to
        // them, so syncing twice does no harm.
        const int64_t total = entry["Quantity"].integer64();
        if (TQuestDailyData* quest = dailyQuests_.find(&TQuestDailyData::GoalType, goal))
            quest->Work = goal == kDoneByItself
                              ? 1
                              : std::min<int64_t>(entry["Daily"].integer64(), quest->GoalQuantity);
        if (TQuestAchievementData* achievement =
                achievements_.find(&TQuestAchievementData::GoalType, goal))
            achievement->Work = total;
        // Several of these can share a goal type with different goals, so all of them are gone
        // through. Their counter is an int, hence the cut.
        for (TGameCenterAchievementData& board : boardAchievements_)
            if (board.GoalType == goal)
                board.Work = static_cast<int>(std::min<int64_t>(total, INT32_MAX));
    }
    return 0;
}

// After a level comes the next one; the same progress is measured against its goal.
int QuestData::syncLevel(const JsonValue& entry) {
    // A reply without an entry is no failure, so it gives 0 and changes nothing.
    if (!entry.isObject()) return 0;
    // ReachDifficulty is the level already attained, so the one shown is one higher: 2 reached of
    // 5 shows level 3. With 5 of 5 the sum is 6, and showLevel falls back to level 5. Work is left
    // alone.
    if (TQuestAchievementData* achievement =
            achievements_.find(&TQuestAchievementData::Id, entry["AchieveID"].integer()))
        showLevel(*achievement,
                  std::min(entry["ReachDifficulty"].integer(), achievement->MaxDifficulty) + 1);
    return 0;
}

// Only sets the mark and never clears it; clearing is up to SyncQuestAtNow and resetDailyQuest. An
// unknown quest is ignored.
int QuestData::syncPaid(const JsonValue& entry) {
    if (!entry.isObject()) return 0;
    if (TQuestDailyData* quest =
            dailyQuests_.find(&TQuestDailyData::Id, entry["QuestDailyID"].integer()))
        quest->Payment = 1;
    return 0;
}

template <class Quest>
void QuestData::claim(int request, const Quest& quest, Answer done) {
    // The reward is made from the record's category and quantity. The quest is copied into a
    // shared pointer, so the caller's record need not live until the answer comes.
    ServerManager::getInstance()->claim(
        static_cast<Request::Type>(request), {{quest.ItemCategory, 0, quest.RewardQuantity}},
        std::move(done), std::make_shared<Quest>(quest), {}, ServerManager::Grants::Caller);
}

// Does not look at Work or Payment, so whether the goal is reached has to be checked by the caller
// or the server.
void QuestData::claimDailyQuest(const TQuestDailyData& quest, Answer done) {
    claim(Request::DoUserQuestDaily, quest, std::move(done));
}
// Leaves the achievement at its level; the next one is shown when syncLevel receives the reached
// difficulty.
void QuestData::claimAchievement(const TQuestAchievementData& achievement, Answer done) {
    claim(Request::DoUserAchieveLevel, achievement, std::move(done));
}

}  // namespace DB
