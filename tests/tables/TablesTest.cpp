// What the game knows, on its real content.
#include <gmock/gmock.h>

#include <chrono>
#include <optional>

#include "Content.h"
#include "app/GameController.h"
#include "app/Links.h"
#include "data/Query.h"
#include "quests/QuestManager.h"
#include "stats/StatController.h"
#include "stats/StatData.h"
#include "tables/ArtifactData.h"
#include "tables/HeroData.h"
#include "tables/PassiveItemData.h"
#include "tables/QuestData.h"
#include "tables/RewardItemData.h"
#include "tables/SkillData.h"
#include "tables/StageModeData.h"
#include "tables/TutorialData.h"
#include "tables/UserMessageData.h"
#include "tables/WeaponData.h"

using DB::UnitData;
using engine::ValueMap;
using testing::ElementsAre;

namespace {

constexpr int kKnight = 10100001, kSword = 30210101;

GameController& player() {
    return *GameController::getInstance();
}

}  // namespace

TEST_F(Content, AHeroIsWorthWhatHisStatsSay) {
    DB::HeroData& heroes = *DB::HeroData::get();
    heroes.syncData("SyncUserHero", json(R"([{"ID":1,"HeroID":10100001,"BuildUp":0,"Lv":1,
        "ActiveState":2,"PositionID":1,"SkillSlotNum":0,"SkinNum":1}])")
                                        .root());
    StatController& stats = *StatController::getInstance();
    stats.applyToTarget(kKnight);
    const Stat first = stats.getFinalStat(kKnight);
    EXPECT_GT(first.getAD(), BigInteger(0));
    EXPECT_GT(first.getHP(), first.getAD());

    // Each source adds: levels, a weapon, a blessing. Taking a level back takes its share back.
    heroes.setLevel(kKnight, 50);
    const BigInteger atFifty = stats.getFinalStat(kKnight).getAD();
    EXPECT_GT(atFifty, first.getAD() * BigInteger(50));
    DB::WeaponData::get()->addCopies(kSword, 1);
    const BigInteger armed = stats.getFinalStat(kKnight).getAD();
    EXPECT_GT(armed, atFifty);
    DB::PassiveItemData::get()->syncData("SyncUserData",
                                         json(R"([{"PassiveID":32701001,"BuildUp":100}])").root());
    stats.updateAllHeroStat();
    EXPECT_GT(stats.getFinalStat(kKnight).getAD(), armed);
    DB::PassiveItemData::get()->syncData("SyncUserData",
                                         json(R"([{"PassiveID":32701001}])").root());
    stats.updateAllHeroStat();
    EXPECT_EQ(stats.getFinalStat(kKnight).getAD(), armed);
    EXPECT_GT(stats.getCombatPower(kKnight), BigInteger(0));
}

// It would heal him with each tap on "level up".
TEST_F(Content, OnlyWhatThePartySharesReachesAFighterAtOnce) {
    std::vector<int> told;
    Links::get().heroStatsChanged = [&](int hero, bool isHealed) {
        EXPECT_TRUE(isHealed);
        told.push_back(hero);
    };
    DB::HeroData::get()->setLevel(kKnight, 50);
    DB::WeaponData::get()->addCopies(kSword, 1);
    EXPECT_THAT(told, ElementsAre());
    DB::ArtifactData::get()->addCopies(30700001, 1);
    EXPECT_EQ(told.size(), DB::HeroData::get()->heroes().size());
    Links::get().heroStatsChanged = nullptr;
}

TEST_F(Content, WhoOutgrowsTheLastLevelKeepsItsStrength) {
    const DB::StatData& stats = *DB::StatData::get();
    EXPECT_GT(stats.heroFactor(18000), stats.heroFactor(17999));
    EXPECT_EQ(stats.heroFactor(25000), stats.heroFactor(18000));
}

TEST_F(Content, TheNextPlayerInheritsNoStrength) {
    const JsonDocument hero = json(R"([{"HeroID":10100001,"Lv":50,"ActiveState":2}])");
    StatController& stats = *StatController::getInstance();
    const auto begin = [&] {
        DB::HeroData::get()->syncData("SyncUserHero", hero.root());
        stats.applyToTarget(kKnight);
        return stats.getFinalStat(kKnight).getAD();
    };
    const BigInteger alone = begin();
    DB::ArtifactData::get()->syncData(
        "SyncUserData",
        json(R"([{"ArtifactID":30700001,"Quantity":3,"Grade":3,"BuildUp":9}])").root());
    DB::WeaponData::get()->syncData(
        "SyncUserWeaponList",
        json(R"([{"WeaponID":30210101,"Quantity":3,"Grade":3,"BuildUp":9}])").root());
    EXPECT_GT(begin(), alone);
    player().setBuff({{"FunctionType", 1}, {"LimitTime", 600}, {"FunctionState", 1}});

    ASSERT_TRUE(DB::DataHelper::getInstance()->initialize(nullptr));
    EXPECT_TRUE(frames::until([] { return !player().getBuffOnOff(1); }));
    EXPECT_EQ(stats.getFinalStat(kKnight).getAD(), BigInteger(0));
    EXPECT_EQ(begin(), alone);
    // Also a grade begins anew.
    DB::WeaponData::get()->addCopies(kSword, 1);
    EXPECT_EQ(stats.getFinalStat(kKnight).getAD(), alone + alone * BigInteger(1500) / 10000);
}

TEST_F(Content, LevelsAreBoughtUpToSevenThousand) {
    DB::HeroData& heroes = *DB::HeroData::get();
    heroes.setLevel(kKnight, 6999);
    heroes.levelUpByCoin(kKnight, 100);
    EXPECT_EQ(heroes.hero(kKnight)->Lv, 7099);
    heroes.levelUpByCoin(kKnight, 1);
    EXPECT_EQ(heroes.hero(kKnight)->Lv, 7099);
}

TEST_F(Content, ANewPartyLeavesTheOthersOutAndTheDeadDead) {
    DB::HeroData& heroes = *DB::HeroData::get();
    heroes.syncData("SyncUserHero",
                    json(R"([{"HeroID":10100001,"Lv":1,"ActiveState":2,"PositionID":1},
        {"HeroID":10100002,"Lv":1,"ActiveState":2,"PositionID":2},
        {"HeroID":10100003,"Lv":1,"ActiveState":1}])")
                        .root());
    DB::THeroData *first = heroes.hero(10100001), *second = heroes.hero(10100002),
                  *third = heroes.hero(10100003), *stranger = heroes.hero(10100004);
    second->ActiveState = 4;
    DB::THeroData joins = *third;
    joins.ActiveState = 2;
    joins.PositionId = 3;
    heroes.setPositions({first, &joins});  // one of them the table's own record
    const auto stands = [](const DB::THeroData* hero) {
        return std::pair<int, int>(hero->ActiveState, hero->PositionId);
    };
    EXPECT_EQ(stands(first), std::pair(2, 1));
    EXPECT_EQ(stands(second), std::pair(4, 0));
    EXPECT_EQ(stands(third), std::pair(2, 3));
    EXPECT_EQ(stands(stranger), std::pair(0, 0));
    EXPECT_EQ(third->PositionY, 512);
}

TEST_F(Content, ARowGrowsWithItsBuildLevel) {
    struct {
        const char* amount;
        int growth, level;
        const char* worth;
    } const cases[] = {
        {"200", 1000, 5, "300"},
        {"200", 1000, 0, "200"},
        {"7", 1, 3, "7"},
        {"123456789012345678901234567890", 10000, 1, "246913578024691357802469135780"}};
    for (const auto& each : cases) {
        DB::TStatData row;
        row.BasicRate = BigInteger(each.amount);
        row.BuildupRate = each.growth;
        EXPECT_EQ(statValueAt(row, each.level).to_string(), each.worth);
    }
}

TEST_F(Content, StagesTellWhatWalksInThem) {
    const auto stageData = [](const char* operation, ValueMap wanted) {
        std::optional<ValueMap> answer;
        DB::StageModeData::get()->callbackData(operation, wanted,
                                               [&](const ValueMap& row) { answer = row; });
        EXPECT_TRUE(frames::until([&] { return answer.has_value(); })) << operation;
        return answer.value_or(ValueMap());
    };
    const ValueMap here{{"Zone", 1}, {"Stage", 10}}, nowhere{{"Zone", 1}, {"Stage", 4711}};
    ValueMap normal = stageData("NormalMobStageData", here);
    EXPECT_GT(normal["Quantity"].asInt(), 0);
    EXPECT_GT(BigInteger(normal["MobHP"].asString()), BigInteger(0));
    ValueMap none = stageData("NormalMobStageData", nowhere);
    EXPECT_EQ(none.at("Quantity").asInt(), 0);
    EXPECT_EQ(none["CoinDrop"].asString(), "");
    EXPECT_FALSE(stageData("BossMobStageData", {{"Zone", 1}, {"Stage", 100}}).contains("Quantity"));

    std::optional<std::vector<ValueMap>> all;
    DB::StageModeData::get()->callbackList("StageMobList", here,
                                           [&](std::vector<ValueMap>& rows) { all = rows; });
    ASSERT_TRUE(frames::until([&] { return all.has_value(); }));
    ASSERT_FALSE(all->empty());
    EXPECT_EQ(all->front()["NorQuantity"], normal["Quantity"]);

    // Where the player was last is found again.
    ask(UnitData::Type::StageModeData, "StageModeData", {{"Zone", 3}, {"Stage", 27}});
    ValueMap last = stageData("LastStageData", {});
    EXPECT_EQ(last["Zone"].asString(), "3");
    EXPECT_EQ(last["Stage"].asInt(), 27);
}

TEST_F(Content, DropsFollowTheirRates) {
    // A draw rolls 1 to 10000 and picks evenly among what the roll reaches.
    constexpr int kCode = 1109;
#ifdef ORRIN_SANITIZED
    constexpr int kDraws = 10'000;
#else
    constexpr int kDraws = 100'000;
#endif
    std::map<int, double> expected;
    int entries = 0;
    {
        const DB::OpenDatabases open;
        for (DB::Query drops(open.game(), "SELECT DropGroupGrouping FROM tb_drop WHERE Code=?",
                             {int64_t{kCode}});
             drops.next();) {
            ++entries;
            std::vector<std::pair<int, int>> items;
            for (DB::Query group(open.game(),
                                 "SELECT DropItemId, Rate FROM tb_drop_group WHERE Grouping=?",
                                 {int64_t{drops.integer(0)}});
                 group.next();)
                items.emplace_back(group.integer(0), group.integer(1));
            for (int roll = 1; roll <= 10000; ++roll) {
                double reached = 0;
                for (const auto& [id, rate] : items) reached += rate >= roll;
                for (const auto& [id, rate] : items)
                    if (rate >= roll) expected[id] += 1 / reached / 10000;
            }
        }
    }
    ASSERT_GT(entries, 4);
    std::map<int, int> drawn;
    const int rounds = kDraws / entries;
    for (int round = 0; round < rounds; ++round) {
        ask(UnitData::Type::DropItemData, "MakeRewardItems", {{"Code", kCode}});
        const DB::OpenDatabases open;
        for (DB::Query rows(open.user(), "SELECT ItemId FROM main.tb_reward_item"); rows.next();)
            ++drawn[rows.integer(0)];
    }
    for (const auto& [item, chance] : expected) {
        const double wanted = chance * rounds, spread = 5 * std::sqrt(wanted) + 1;
        EXPECT_NEAR(drawn[item], wanted, spread) << item;
    }
    for (const auto& [item, times] : drawn) EXPECT_TRUE(expected.contains(item)) << item;
}

TEST_F(Content, QuestsCountWhatIsDoneAndNoMore) {
    QuestManager& quests = *QuestManager::getInstance();
    DB::QuestData& data = *DB::QuestData::get();
    DB::TQuestDailyData* hunt = data.dailyQuests().find(&DB::TQuestDailyData::GoalType, 1);
    DB::TQuestAchievementData* hunter =
        data.achievements().find(&DB::TQuestAchievementData::GoalType, 1);
    ASSERT_TRUE(hunt && hunter);
    EXPECT_EQ(hunter->GoalQuantity, 100);
    quests.work(1, 150);
    EXPECT_EQ(hunt->Work, 150);
    EXPECT_EQ(hunter->Work, 150);
    quests.work(1, BigInteger("99999999999999999999"));
    EXPECT_EQ(hunt->Work, hunt->GoalQuantity);
    EXPECT_TRUE(quests.isNewReward(1));

    // After a level the same progress counts for the next one; the last level stays.
    data.syncData("SyncAchievementReward",
                  json(R"({"AchieveID":33200001,"ReachDifficulty":1})").root());
    EXPECT_EQ(hunter->Difficulty, 2);
    EXPECT_EQ(hunter->GoalQuantity, 300);
    data.syncData("SyncAchievementReward",
                  json(R"({"AchieveID":33200001,"ReachDifficulty":12})").root());
    EXPECT_EQ(hunter->Difficulty, 12);
    quests.setNewReward(2, false);
    quests.work(1, 100);
    EXPECT_FALSE(quests.isNewReward(2)) << "nothing is left to claim";

    // Paid, it counts no more, until the next day.
    data.syncData("SyncQuestReward", json(R"({"QuestDailyID":33100001})").root());
    EXPECT_EQ(data.workDailyQuest(hunt->Id, 5), 0);
    data.resetDailyQuest();
    EXPECT_EQ(hunt->Work, 0);
    EXPECT_EQ(data.workDailyQuest(hunt->Id, 5), 5);
}

// New letters push the older ones on to the next page.
TEST_F(Content, ALetterOnTwoPagesIsOneLetter) {
    DB::UserMessageData& mail = *DB::UserMessageData::get();
    mail.reset();
    mail.syncData("SyncUserMessageList", json(R"([{"ID":9},{"ID":8}])").root());
    mail.syncData("SyncUserMessageList", json(R"([{"ID":8,"M_Receive":1},{"ID":7}])").root());
    ASSERT_EQ(mail.letters().size(), 3u);
    EXPECT_EQ(mail.letters()[2]->ID, 7);
    EXPECT_TRUE(mail.letter(8)->M_Receive);
    mail.reset();
}

TEST_F(Content, BossesAreKnownByTheirLevels) {
    DB::UnitData& bosses = *DB::table(UnitData::Type::BossModeData);
    const auto list = [&](const char* operation, const ValueMap& wanted) {
        std::vector<ValueMap> rows;
        bosses.callbackList(operation, wanted, [&](std::vector<ValueMap>& found) { rows = found; });
        EXPECT_TRUE(frames::until([&] { return !rows.empty(); })) << operation;
        return rows;
    };
    const auto battle = [&](int id) {
        ValueMap row;
        bosses.callbackData("EventBattle", ValueMap{{"Id", id}},
                            [&](const ValueMap& found) { row = found; });
        EXPECT_TRUE(frames::until([&] { return !row.empty(); }));
        return row;
    };
    const ValueMap boss = bosses.getList("EventBossList", ValueMap()).front();
    const std::vector<ValueMap> levels =
        list("EventBattleList", {{"ZoneSettingId", boss.at("ZoneSettingId")}});
    for (std::size_t i = 1; i < levels.size(); ++i)
        EXPECT_LT(levels[i - 1].at("Lv").asInt(), levels[i].at("Lv").asInt());
    EXPECT_EQ(levels[0].at("BossId").type(), engine::Value::Type::Text);
    EXPECT_EQ(list("EventBattleFullList", {})[0].at("BossId").type(), engine::Value::Type::Int);
    for (const ValueMap& monster : list("EventMonsterList", levels[0]))
        EXPECT_EQ(monster.at("Race").asInt(), levels[0].at("Race").asInt());

    // A slower win leaves the best time as it is.
    const int first = levels[0].at("Id").asInt();
    EXPECT_EQ(battle(first).at("Clear").asInt(), 0);
    bosses.syncData("SyncBossBattleList",
                    json((R"([{"BossBattleLevelID":)" + std::to_string(first) +
                          R"(,"BestTime":42},{"BossBattleLevelID":7}])")
                             .c_str())
                        .root());
    EXPECT_EQ(battle(first).at("Clear").asInt(), 1);
    EXPECT_EQ(battle(first).at("ClearTime").asInt(), 42);
    for (const auto& [seconds, best] : {std::pair(60, 42), {17, 17}}) {
        ask(UnitData::Type::BossModeData, "ClearBossBattle",
            {{"Id", std::to_string(first)}, {"ClearTime", seconds}});
        EXPECT_EQ(battle(first).at("ClearTime").asInt(), best);
    }
    EXPECT_EQ(battle(7).at("Clear").asInt(), 0);
    EXPECT_EQ(battle(7).at("BossName").asString(), "");
}

TEST_F(Content, TheTutorialFollowsTheServersNumber) {
    DB::TutorialData& tutorial = *DB::TutorialData::get();
    const auto stepsOf = [&](int stage) {
        ValueMap wanted{{"Stage", stage}};
        return tutorial.getList("LoadStageTutorialList", &wanted).size();
    };
    const std::size_t all = stepsOf(1);
    EXPECT_GT(all, 11u);  // several zones have a first stage
    EXPECT_TRUE(tutorial.isOpen(40410601));
    tutorial.syncData("SyncUserTutorial", json("[]").root());
    EXPECT_FALSE(tutorial.isKnown());
    tutorial.syncData("SyncUserTutorial", json(R"([{"TutorialNum":40410105}])").root());
    EXPECT_EQ(stepsOf(1), all - 5);
    EXPECT_FALSE(player().getPlayPrologue());
    tutorial.syncData("SyncUserTutorial", json(R"([{}])").root());
    EXPECT_TRUE(player().getPlayPrologue());
    EXPECT_EQ(stepsOf(1), all - 5);  // what is done stays done
}

// A screen shows what a build-up brought: it keeps the stats from before while it asks anew.
TEST_F(Content, AnItemsStatsCanBeComparedWithWhatTheyWere) {
    DB::WeaponData& weapons = *DB::WeaponData::get();
    ValueMap hero{{"Hero", kKnight}};
    const auto ask = [&](const std::function<void(std::vector<void*>&)>& done) {
        weapons.callbackList("ViewWeaponStatList", &hero, done);
    };
    std::vector<void*> before;
    ask([&](std::vector<void*>& rows) { before = rows; });
    ASSERT_FALSE(before.empty());
    weapons.syncData("SyncUserWeaponList",
                     json(R"([{"WeaponID":30210101,"Quantity":1,"Grade":2,"BuildUp":7}])").root());
    bool hasRisen = false;
    ask([&](std::vector<void*>& now) {
        ask([&](std::vector<void*>& again) { EXPECT_EQ(again, now); });
        ASSERT_EQ(now.size(), before.size());
        for (std::size_t i = 0; i < now.size(); ++i) {
            const auto& is = *static_cast<DB::TStatData*>(now[i]);
            const auto& was = *static_cast<DB::TStatData*>(before[i]);
            EXPECT_EQ(is.ItemId, was.ItemId);
            hasRisen = hasRisen || (is.ItemId == kSword && is.BasicRate > was.BasicRate);
        }
    });
    EXPECT_TRUE(hasRisen);
}

TEST_F(Content, MoreCopiesThanCanBeCountedStayMany) {
    DB::WeaponData& weapons = *DB::WeaponData::get();
    weapons.syncData("SyncUserWeaponList",
                     json(R"([{"WeaponID":30210101,"Quantity":32768,"Grade":1}])").root());
    EXPECT_EQ(weapons.item(kSword)->Quantity, 32767);
    weapons.addCopies(kSword, 2'000'000'000);
    EXPECT_EQ(weapons.item(kSword)->Quantity, 32767);
}

TEST_F(Content, SkillsRiseInSteps) {
    DB::SkillData& skills = *DB::SkillData::get();
    struct {
        int build, grade;
    } const cases[] = {{0, 1}, {4, 1}, {5, 2}, {99, 8}, {130, 10}, {9999, 15}};
    for (const auto& each : cases) {
        const DB::THeroActiveSkill* skill = skills.heroSkill(kKnight, each.build, 0);
        ASSERT_TRUE(skill);
        EXPECT_EQ(skill->Grade, each.grade) << each.build;
    }
    EXPECT_EQ(skills.heroSkills(kKnight, 50).size(), 2u);
}

// A reply may hold anything: the tables take what makes sense, and stay whole.
TEST_F(Content, TablesSurviveEveryReply) {
    const char* const replies[] = {
        "null",
        "7",
        "\"x\"",
        "{}",
        "[]",
        "[null]",
        "[7,\"x\",[],{}]",
        "[[[[[[]]]]]]",
        R"([{"HeroID":10100001,"Lv":99999999999999999999,"PositionID":-7,"BuildUp":"x"}])",
        R"([{"ID":-1,"Id":1e99,"ZoneID":0,"WeaponID":30210101,"Quantity":-1,"Grade":77}])",
        R"({"EnterCount":{},"ResponseObject":[],"Ruby":[],"Coin":"12x","QuestDailyID":true})"};
    const struct {
        UnitData::Type table;
        std::vector<const char*> operations;
    } tables[] = {
        {UnitData::Type::HeroData, {"SyncUserHero", "FormationList"}},
        {UnitData::Type::WeaponData, {"SyncUserWeaponList"}},
        {UnitData::Type::ArtifactData, {"SyncUserData"}},
        {UnitData::Type::PassiveItemData, {"SyncUserData"}},
        {UnitData::Type::ItemSkinData, {"SyncUserHeroSkinList"}},
        {UnitData::Type::QuestData,
         {"SyncUserAchieveList", "SyncUserAchieveLevelList", "SyncQuestAtNow", "SyncQuestReward",
          "SyncAchievementReward"}},
        {UnitData::Type::RankingData,
         {"RankEvents", "SyncRewardList", "UserRankEventList", "RankEventDataList"}},
        {UnitData::Type::ShopData,
         {"SyncShopNormalList", "SyncShopBoxList", "SyncUserShopBoxList", "SyncShopSpecialList",
          "SyncUserShopSpecialList", "SyncDailyItems", "SyncUserDailyRecord",
          "SyncDoUserBuyReward"}},
        {UnitData::Type::DungeonData, {"SyncPlayData", "SyncDungeonLevelList"}},
        {UnitData::Type::DailyDungeonData, {"SyncDailyDungeon", "SyncRewardData"}},
        {UnitData::Type::BossModeData, {"SyncBossBattleList", "SyncRewardData"}},
        {UnitData::Type::StageModeData, {"SyncStageRewardList", "SyncUserZoneList"}},
        {UnitData::Type::ResFactoryData, {"SyncUserFactoryList"}},
        {UnitData::Type::RewardItemData, {"RewardAction", "SyncOfflineReward"}},
        {UnitData::Type::DailyGiftData, {"SyncUserDailyGiftInfo"}},
        {UnitData::Type::AdvertiseData, {"SyncGetUserAdvertiseRewardData"}},
        {UnitData::Type::FunctionItemData, {"SyncUserData"}},
        {UnitData::Type::NoticeInfoData, {"SyncEmergencyNoticeData"}},
        {UnitData::Type::JourneyData, {"UserData", "UserPlayDataList", "UserPlayData"}},
        {UnitData::Type::TutorialData, {"SyncUserTutorial", "SyncUserHero"}},
        {UnitData::Type::UserServiceData,
         {"SyncUserInfoData", "SyncUserNickname", "SyncOffRewardDefaultData", "SyncUserOffTime"}},
        {UnitData::Type::UserMessageData, {"SyncUserMessageList", "SyncUserMessageItemList"}},
    };
    for (const auto& [table, operations] : tables)
        for (const char* operation : operations)
            for (const char* reply : replies) {
                SCOPED_TRACE(std::string(operation) + " " + reply);
                DB::table(table)->syncData(operation, json(reply).root());
            }
    EXPECT_EQ(DB::HeroData::get()->heroes().size(), 6u);
}
