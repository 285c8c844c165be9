// Pauses, speed, and what the player owns.
#include "app/GameController.h"

#include <gmock/gmock.h>

#include "app/BattleGround.h"
#include "app/Events.h"
#include "app/Ledger.h"
#include "app/Links.h"
#include "app/SettingKeys.h"
#include "data/Tables.h"
#include "tables/Content.h"

using namespace testing;

namespace {

GameController& game() {
    return *GameController::getInstance();
}

// Writes down, in order, what the currencies set off: told_ has the name of each update event,
// quests_ the goal and amount of quest work, logs_ the four numbers of a log entry. Setting a
// balance tells nobody, so these lists show only what was added or taken.
class Currencies : public Content {
protected:
    void SetUp() override {
        Content::SetUp();
        const std::pair<const char*, events::Plain> all[] = {{"coin", events::updateCoin},
                                                             {"gem", events::updateGem},
                                                             {"key", events::updateKey},
                                                             {"stone", events::updateStone}};
        // The lambda takes its own copy of the name, since a structured binding cannot be captured
        // directly in C++17. The pointer leads to a literal and so outlives the local array.
        for (const auto& [name, event] : all)
            events::hear(event, 1, [this, name = name] { told_.emplace_back(name); });
        // Amounts are kept as text because they can be larger than any built-in integer.
        Links::get().questWork = [this](int goal, const BigInteger& amount) {
            quests_.emplace_back(goal, amount.to_string());
        };
        Links::get().sendLog = [this](int kind, int category, int item, int value) {
            logs_.push_back({kind, category, item, value});
        };
    }
    // The game is killed, and started anew.
    static Ledger& kill() {
        // A frame passes before the ledger is dropped, so a change has to survive only once a
        // frame has gone by. References to the old ledger or its entries are dangling afterwards;
        // use the one returned.
        frames::one();
        Ledger::deleteInstance();
        return *Ledger::getInstance();
    }

    std::vector<std::string> told_;
    std::vector<std::pair<int, std::string>> quests_;
    std::vector<std::vector<int>> logs_;
};

}  // namespace

TEST(GameState, PausesAreCountedAndTheLastResumeRunsTheBattle) {
    int woken = 0;
    // Counts only deaths without a hero: a null hero is the signal that the last resume sends to
    // set the battle going again.
    events::hear(events::heroDeath, 1, [&](GameObject* hero) { woken += hero == nullptr; });
    game().pause();
    game().pause();
    // Two pauses less one resume leave one, so the game still stands and no signal goes out.
    game().resume();
    EXPECT_FALSE(game().isPlaying());
    EXPECT_EQ(woken, 0);
    game().resume();
    EXPECT_TRUE(game().isPlaying());
    EXPECT_EQ(woken, 1);
    game().resume();  // one too many
    EXPECT_EQ(game().getPauseCount(), 0);
    game().pause();
    EXPECT_FALSE(game().isPlaying()) << "the surplus resume must not be saved up";

    // Nothing runs behind the popup of a lost connection.
    bool isLost = true;
    Links::get().isNetworkConnectionError = [&] { return isLost; };
    // A reset would normally leave no pause, but with the connection lost it leaves exactly one. A
    // single resume is then enough once the connection is back.
    game().resetPlayState();
    EXPECT_FALSE(game().isPlaying());
    EXPECT_EQ(game().getPauseCount(), 1);
    isLost = false;
    game().resume();
    EXPECT_TRUE(game().isPlaying());
}

TEST(GameState, TheGroundIsGoneWithItsScene) {
    struct Ground : BattleGround {
        bool isStageMonster() const override { return true; }
    };
    engine::Ref<Ground> ground(new Ground());
    ground->release();  // the maker's own reference
    game().setStageLayer(ground.get());
    EXPECT_TRUE(game().isStageMonster());
    // This was the only reference, so the ground is destroyed here. The controller does not keep
    // it alive, and must answer null and false instead of following a stale pointer.
    ground = nullptr;
    EXPECT_EQ(game().getStageLayer(), nullptr);
    EXPECT_FALSE(game().isStageMonster());
}

TEST(GameState, SpeedComesFromTheModeAndTheBuff) {
    EXPECT_EQ(game().getSpeedRate(), 1.0f);
    // Buffs 2 and 3 have no part in the speed; only buff 1 doubles it.
    game().setBuffOnOff(2, 1);
    game().setBuffOnOff(3, 1);
    EXPECT_EQ(game().getSpeedRate(), 1.0f);
    game().setBuff({{"FunctionType", 1}, {"LimitTime", 90}, {"FunctionState", 1}});
    EXPECT_EQ(game().getSpeedRate(), 2.0f);
    EXPECT_EQ(game().getBuffTime(1), 90);
    // Initialising again must not wipe a buff that is running: its 90 stays.
    game().initBuff();
    EXPECT_EQ(game().getBuffTime(1), 90);

    game().setBuffState(false);
    EXPECT_EQ(game().getSpeedRate(), 1.0f);
    // Boss and Daily run at double speed although the buff is off. Event falls back to 1, and the
    // tutorial raises it to 2 again while the mode type is still Event.
    for (const auto mode : {PlayModeType::Boss, PlayModeType::Daily}) {
        game().setPlayModeType(mode);
        EXPECT_EQ(game().getSpeedRate(), 2.0f);
    }
    game().setPlayModeType(PlayModeType::Event);
    EXPECT_EQ(game().getSpeedRate(), 1.0f);
    game().setGamePlayMode(GamePlayMode::Tutorial);
    EXPECT_EQ(game().getSpeedRate(), 2.0f);

    // What the server forgets to say changes nothing; there is no fourth buff.
    game().setBuff({{"FunctionType", 1}, {"LimitTime", 5}});
    // Buffs are numbered 1 to 3. A number beyond that is dropped when set and reads as 0 and off,
    // and the incomplete message before it leaves the time at 90 instead of 5.
    game().setBuff({{"FunctionType", 4}, {"LimitTime", 5}, {"FunctionState", 1}});
    EXPECT_EQ(game().getBuffTime(1), 90);
    EXPECT_EQ(game().getBuffTime(4), 0);
    EXPECT_FALSE(game().getBuffOnOff(4));
}

TEST_F(Currencies, WhatIsEarnedIsCountedApartAndSurvivesAKill) {
    game().setProperty(property::kCoin, std::string("5000"));
    EXPECT_THAT(told_, IsEmpty());
    // 10^20 does not fit into 64 bits, hence the text. The balance becomes 5000 + 10^20 + 50,
    // while the play count takes only the 10^20: plain coins are left out of it, though they do
    // count for the quest. As an int the balance is cut to INT32_MAX.
    game().addProperty(property::kCoin, std::string("100000000000000000000"), 0);
    game().addPlainCoin(50);
    EXPECT_EQ(game().getCoin(), BigInteger("100000000000000005050"));
    EXPECT_EQ(game().getPlayCoin(), BigInteger("100000000000000000000"));
    EXPECT_EQ(game().getPropertyToInt(property::kCoin), INT32_MAX);
    EXPECT_THAT(told_, ElementsAre("coin", "coin"));
    EXPECT_THAT(quests_, ElementsAre(Pair(8, "100000000000000000000"), Pair(8, "50")));

    // Asks for one coin more than there is; the balance stops at 0 instead of turning negative.
    game().subProperty(property::kCoin, game().getCoin() + 1);
    EXPECT_EQ(game().getCoin(), 0);
    game().addDungeonKey(3);
    game().resetProperty(property::kCoin);  // the next play begins
    kill();
    EXPECT_EQ(game().getPlayCoin(), BigInteger("100000000000000000000"));
    EXPECT_EQ(game().getPlayDungeonKey(), 3);
    // What the server has yet to book comes on top of its balance.
    game().setProperty(property::kCoin, 7);
    game().setProperty(property::kDungeonKey, 7);
    // 7 from the server plus the 10^20 earned. Neither the 50 plain coins nor the amount taken by
    // subProperty enters into it. Keys work alike: 7 + 3 = 10.
    EXPECT_EQ(game().getCoin(), BigInteger("100000000000000000007"));
    EXPECT_EQ(game().getDungeonKey(), 10);
}

TEST_F(Currencies, TheSmallOnesEndAtZeroAndAtTheirLargestNumber) {
    const std::tuple<int, const char*, int> all[] = {{property::kRuby, "gem", 4},
                                                     {property::kDungeonKey, "key", 2},
                                                     {property::kBuildStone, "stone", 4}};
    for (const auto& [id, event, count] : all) {
        // The list is shared by all three rounds. Each round expects three entries, one for taking
        // and two for adding; setProperty adds none.
        told_.clear();
        game().setProperty(id, count);
        game().subProperty(id, count + 6);
        EXPECT_EQ(game().getPropertyToInt(id), 0) << event;
        game().addProperty(id, INT32_MAX, 0);
        // The balance is already at INT32_MAX, and the text is too large for an int: the sum has
        // to stay at the limit and not wrap round.
        game().addProperty(id, std::string("99999999999999999999"), 0);
        EXPECT_EQ(game().getPropertyToInt(id), INT32_MAX) << event;
        EXPECT_THAT(told_, ElementsAre(event, event, event));
    }
    // Only keys have a quest and a count of what play brought; only rubies tell where they are
    // from.
    EXPECT_THAT(quests_, Each(Pair(9, _)));
    EXPECT_EQ(game().getPlayDungeonKey(), INT32_MAX);
    EXPECT_THAT(logs_, IsEmpty());
    Ledger::getInstance()->forgetSpentRubies();  // the server is asked, and answers
    // The loop left the rubies at their limit, where 5 more would not show. From 0 the score must
    // read exactly 5.
    game().setCash(0);
    game().addProperty(property::kRuby, 5, 80000);
    game().addProperty(property::kDungeonKey, 2, 12345);
    // The third argument of addProperty reaches the log as its category. The keys added with 12345
    // leave no entry.
    EXPECT_THAT(logs_, ElementsAre(ElementsAre(4, 80000, 3993, 5)));
    EXPECT_EQ(tables::score(property::kRuby)->IntVar, 5);

    told_.clear();
    // An id that is no currency is ignored: nothing is stored and no event goes out.
    game().addProperty(4711, 5, 0);
    EXPECT_EQ(game().getPropertyToInt(4711), 0);
    EXPECT_THAT(told_, IsEmpty());
}

// Earned 107, spent 40; the report tells of 100 and pays 30.
TEST_F(Currencies, AReportOnItsWayIsNeitherLostNorCountedTwice) {
    game().setProperty(property::kCoin, 1000);
    game().addCoin(100);
    game().subCoin(30);
    Ledger::Entry report;
    report.id = "first";
    // Quotes, braces and a letter outside ASCII have to come back unchanged after the ledger was
    // written and read anew.
    report.values = {{"text", "{\"a\": \"ü\"}"}};
    Ledger::getInstance()->tell(report, property::kCoin);
    Ledger::getInstance()->pay(report, property::kCoin);
    report.brings = {{property::kDungeonKey, 30100004, 5}};
    // Written last, so that the stored entry includes what it brings. From here on the 100 and 30
    // belong to the report, and new steps are counted apart from it.
    Ledger::getInstance()->write(report);
    game().addCoin(7);
    game().subCoin(10);
    EXPECT_EQ(game().getPlayCoin(), 7);
    game().setProperty(property::kCoin, 1000);
    // 1000 + 100 - 30 for the report on its way, + 7 - 10 for the steps after it.
    EXPECT_EQ(game().getCoin(), 1067);

    // Somebody else plays in between. Steps that were not reported are neither taken nor paid.
    Ledger::getInstance()->open(2);
    EXPECT_EQ(game().getPlayCoin(), 0);
    game().addCoin(1);
    kill().open(0);
    ASSERT_EQ(Ledger::getInstance()->entries().size(), 1u);
    const Ledger::Entry& kept = Ledger::getInstance()->entries().front();
    EXPECT_EQ(kept.values, report.values);
    ASSERT_EQ(kept.brings.size(), 1u);
    EXPECT_EQ(kept.brings[0].quantity, 5);
    game().setProperty(property::kCoin, 1000);
    // 1000 + 100 - 30 + 7: the 10 spent after the report is not paid after the kill, and the coin
    // earned under 2 stays there.
    EXPECT_EQ(game().getCoin(), 1077);

    // The server has booked it, and its answer was lost.
    game().setProperty(property::kCoin, 1070);
    // The balance has risen by 70, just what the report comes to, so the report is not added
    // again: 1070 + 7. Counting it twice would give 1147.
    EXPECT_EQ(game().getCoin(), 1077);
    Ledger::getInstance()->settle("first", true);
    EXPECT_TRUE(kill().entries().empty());
    // With the report settled and gone only the 7 unreported coins come on top, so the sum is the
    // same as before.
    game().setProperty(property::kCoin, 1070);
    EXPECT_EQ(game().getCoin(), 1077);
}

// The flag does not settle the folder alone: with true, 3992 comes from the item pictures but 3996
// from the common icons. 3997 ends at the blank picture.
TEST(GameState, IconsOfCurrencies) {
    EXPECT_EQ(GameController::getPropertyIcon(3995, false),
              "res/dev/ui/common/icon/img/icon_stone.png");
    EXPECT_EQ(GameController::getPropertyIcon(3992, true),
              "res/dev/ui/item/normal/img/icon_coin.png");
    EXPECT_EQ(GameController::getPropertyIcon(3996, true),
              "res/dev/ui/common/icon/img/icon_adv.png");
    EXPECT_EQ(GameController::getPropertyIcon(3997, true),
              "res/dev/ui/common/base/img/img_blank.png");
}
