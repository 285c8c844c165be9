// Calls leave one after another, and each caller hears one answer, whatever the network does.
#include "Online.h"
#include "app/GameController.h"
#include "app/Ids.h"
#include "app/Ledger.h"
#include "app/Links.h"
#include "data/Records.h"
#include "engine/files/Files.h"
#include "items/ItemFactory.h"
#include "net/ServerManager.h"
#include "tables/Register.h"

namespace {

class Line : public Online {
protected:
    void SetUp() override {
        engine::files::setWritableDirectory(folder_.path());
        registerTables();
        registerItemMakers();
        Online::SetUp();
        logIn();
        server_->steer("set Ruby 200");
        Links::get().isNetworkConnectionError = [this] { return asksPlayer_; };
    }
    // Notes what its caller hears.
    void send(const std::string& name, Request::Type kind, const engine::ValueMap& parameters = {},
              std::shared_ptr<void> data = nullptr) {
        ServerManager::getInstance()->sendServer(
            kind, [this, name](int code) { heard_ += name + std::to_string(code) + " "; }, data,
            parameters);
    }
    void rename(const std::string& to) {
        send(to, Request::ChangeUserNickname, {{"nickname", to}});
    }
    void warp() { send("warp", Request::DoUserRequest, {{"requestActionID", 1}}); }
    std::string heard() {
        frames::run(1);
        return std::exchange(heard_, "");
    }
    static std::shared_ptr<DB::TUserPlayData> section() {
        const auto play = std::make_shared<DB::TUserPlayData>();
        play->PlayType = 1;
        play->PlayTarget = kFirstZoneId;
        play->BeginValue = 1;
        play->EndValue = 10;
        return play;
    }
    std::vector<int> kindsSince(std::size_t first) const {
        std::vector<int> kinds;
        for (const auto& call : server_->seen()) kinds.push_back(call.kind);
        return {kinds.begin() + static_cast<std::ptrdiff_t>(first), kinds.end()};
    }
    static ServerManager& line() { return *ServerManager::getInstance(); }

    bool asksPlayer_ = false;  // the popup is open
    std::string heard_;
};

}  // namespace

TEST_F(Line, StandsStillWhileThePlayerIsAskedToTryAgain) {
    asksPlayer_ = true;
    server_->steer("down");
    warp();
    rename("Ada");
    rename("Bob");
    for (int second = 0; second < 3; ++second) {
        line().goOn();
        EXPECT_EQ(heard(), "");
    }
    server_->steer("up");
    server_->steer("drop-reply 15");
    line().goOn();
    EXPECT_EQ(heard(), "");
    const std::size_t before = server_->seen().size();
    line().goOn();
    EXPECT_EQ(heard(), "warp0 Ada0 Bob0 ");
    EXPECT_EQ(kindsSince(before), (std::vector{15, 11, 11}));
    EXPECT_EQ(server_->player("Nickname || Ruby"), "Bob150");
}

// Somebody restarts it, or too many ask at once.
TEST_F(Line, AServerThatIsAwayIsAskedAgain) {
    asksPlayer_ = true;
    server_->steer("status 503");
    rename("Ada");
    EXPECT_EQ(heard(), "");
    server_->steer("heal");
    line().goOn();
    EXPECT_EQ(heard(), "Ada0 ");
}

TEST_F(Line, AKeptReportOfAnUnknownKindHoldsUpNobody) {
    GameController::getInstance()->addCoin(70);
    Ledger::Entry entry;
    entry.id = "of another version";
    entry.kind = 9999;
    entry.told.earned[0] = 70;
    Ledger::getInstance()->write(entry);
    send("begin", Request::BeginUserPlay, {}, section());
    EXPECT_EQ(heard(), "begin0 ");
    EXPECT_EQ(GameController::getInstance()->getPlayCoin(), 70);
}

TEST_F(Line, TellsAtOnceWhenNobodyIsAsked) {
    server_->steer("down");
    rename("Eve");
    rename("Ada");
    EXPECT_EQ(heard(), "Eve-1 Ada-1 ");
    server_->steer("up");
    server_->steer("status 500 11");
    asksPlayer_ = true;
    rename("Eve");
    EXPECT_EQ(heard(), "Eve-1 ");

    // The stage goes, and its popup with it.
    server_->steer("heal");
    server_->steer("down");
    rename("Eve");
    rename("Ada");
    EXPECT_EQ(heard(), "");
    asksPlayer_ = false;
    line().giveUp();
    EXPECT_EQ(heard(), "Eve-1 Ada-1 ");
}

TEST_F(Line, AReportLeavesAgainBeforeWhatCameAfterIt) {
    GameController& player = *GameController::getInstance();
    player.addCoin(500);
    const engine::ValueMap levels = {{"Id", 10100001}, {"Lv", 1}};
    server_->steer("drop-reply 31");
    send("first", Request::LevelUpUserHeroByCoin, levels);
    EXPECT_EQ(heard(), "first-1 ");
    player.addCoin(7);
    const std::size_t before = server_->seen().size();
    send("second", Request::LevelUpUserHeroByCoin, levels);
    EXPECT_EQ(heard(), "second0 ");
    EXPECT_EQ(kindsSince(before), (std::vector{31, 26, 31}));
    EXPECT_TRUE(Ledger::getInstance()->entries().empty());
    EXPECT_EQ(server_->player("(SELECT Lv FROM hero WHERE HeroID = 10100001)"), "3");
    EXPECT_EQ(player.getPlayCoin(), 0);
}

TEST_F(Line, WhatTheServerHasTroubleWithHoldsUpNobody) {
    GameController& player = *GameController::getInstance();
    player.addCoin(500);
    player.subCoin(server_->player("(SELECT Cost FROM game.tb_hero_level WHERE Lv = 1)"));
    const engine::ValueMap levels = {{"Id", 10100001}, {"Lv", 1}};
    server_->steer("trouble 31");
    send("first", Request::LevelUpUserHeroByCoin, levels);
    rename("Ada");
    EXPECT_EQ(heard(), "first5000 Ada0 ");
    std::size_t before = server_->seen().size();
    send("begin", Request::BeginUserPlay, {}, section());
    EXPECT_EQ(heard(), "begin0 ");
    EXPECT_EQ(kindsSince(before), (std::vector{31, 26, 56}));
    EXPECT_EQ(Ledger::getInstance()->entries().size(), 1u);
    // It was booked all the same, and doesn't count twice.
    EXPECT_EQ(player.getCoin().to_string(), server_->player("Coin"));

    // One that can't be reached is another matter: no play begins before it has heard the last one.
    server_->steer("heal");
    server_->steer("drop-reply 31");
    before = server_->seen().size();
    send("begin", Request::BeginUserPlay, {}, section());
    EXPECT_EQ(heard(), "begin-1 ");
    send("begin", Request::BeginUserPlay, {}, section());
    EXPECT_EQ(heard(), "begin0 ");
    EXPECT_EQ(server_->player("(SELECT Lv FROM hero WHERE HeroID = 10100001)"), "2");
}

// The server doubles the last pay that it has booked.
TEST_F(Line, AVideoDoublesThePayThatItWasWatchedFor) {
    const auto comeBack = [this](const char* coins) {
        engine::clock::advance(7200);
        send("back", Request::GetUserOffTime);
        heard();
        session().setLogoffTime(
            server_->player("strftime('%Y-%m-%dT%H:%M:%S', Logoff, 'unixepoch')"));
        send("pay", Request::DoUserOffReward, {{"rewardCoin", coins}});
    };
    const engine::ValueMap doubling = {{"coins", "100"}, {"rubies", "5"}};
    comeBack("100");
    EXPECT_EQ(heard(), "pay0 ");
    server_->steer("code 1003 65");
    send("double", Request::DoUserOffRewardAdvertise, doubling);
    EXPECT_EQ(heard(), "double1003 ");
    server_->steer("heal");
    comeBack("3000");
    EXPECT_EQ(heard(), "pay0 ");
    line().sendReports([] {});
    frames::run(1);
    EXPECT_EQ(server_->player("Coin"), "3200");
    EXPECT_EQ(GameController::getInstance()->getCoin(), 3200);

    // Its trouble with that doesn't hold up the next pay, which is then the one that it doubles.
    comeBack("100");
    EXPECT_EQ(heard(), "pay0 ");
    server_->steer("code 1003 65");
    send("double", Request::DoUserOffRewardAdvertise, doubling);
    EXPECT_EQ(heard(), "double1003 ");
    comeBack("7000");
    EXPECT_EQ(heard(), "pay0 ");
    server_->steer("heal");
    line().sendReports([] {});
    frames::run(1);
    EXPECT_EQ(server_->player("Coin"), "17300");
    EXPECT_EQ(GameController::getInstance()->getCoin(), 17300);
}

// What was refused was never told: the coins go with the next report.
TEST_F(Line, ARefusalGrantsNothingAndLosesNothing) {
    GameController& player = *GameController::getInstance();
    player.addCoin(500);
    server_->steer("code 2006");
    send("levels", Request::LevelUpUserHeroByCoin, {{"Id", 10100001}, {"Lv", 1}});
    line().claim(Request::CollectUserFactory, {{property::kDungeonKey, 30100004, 9}}, {}, nullptr,
                 {{"ItemCategory", property::kDungeonKey}});
    EXPECT_EQ(heard(), "levels2006 ");
    EXPECT_EQ(player.getPlayCoin(), 500);
    EXPECT_EQ(player.getDungeonKey(), 0);
    EXPECT_TRUE(Ledger::getInstance()->entries().empty());
}

// The player keeps a refused level until the next start, and has paid for it as long.
TEST_F(Line, ARefusedLevelIsPaidForAsLongAsThePlayerHasIt) {
    GameController& player = *GameController::getInstance();
    const auto coins = [&player](bool asks) {
        if (asks) line().sendServer(Request::GetUserInfoData);
        frames::run(1);
        return player.getCoin();
    };
    server_->steer("set Coin 1000");
    EXPECT_EQ(coins(true), 1000);
    Ledger::getInstance()->levelsAreHere();
    const engine::ValueMap levels = {{"Id", 10100001}, {"Lv", 1}};
    player.subCoin(10);
    server_->steer("code 2006 31");
    send("refused", Request::LevelUpUserHeroByCoin, levels);
    EXPECT_EQ(coins(true), 990);
    EXPECT_EQ(heard(), "refused2006 ");

    // The next one was on its way when the game ended: the next start hears that it is refused.
    player.subCoin(20);
    server_->steer("down");
    send("lost", Request::LevelUpUserHeroByCoin, levels);
    EXPECT_EQ(coins(false), 970);
    server_->steer("up");
    server_->steer("code 2006 31");
    Ledger::getInstance()->open(session().getUserPID());
    line().sendReports([] {});
    EXPECT_EQ(coins(true), 1000);
}

// Ten keys for thirty rubies: they come after a kill, too.
TEST_F(Line, WhatWasPaidForComesAfterAKill) {
    const auto keys = std::make_shared<DB::TUserMessageData>();
    server_->steer(
        "sql INSERT INTO letter(ID) VALUES(9); INSERT INTO letter_item VALUES(9, 9, "
        "30100004, 3994, 10)");
    keys->ID = 9;
    server_->steer("drop-reply 21");
    line().claim(
        Request::ReceiveUserMessage, {{property::kDungeonKey, 30100004, 10}}, [](int) {}, keys, {},
        ServerManager::Grants::Caller);
    frames::run(1);
    EXPECT_EQ(GameController::getInstance()->getDungeonKey(), 0);
    Ledger::deleteInstance();
    ServerManager::deleteInstance();

    bool isDone = false;
    line().sendReports([&] { isDone = true; });
    frames::run(1);
    EXPECT_TRUE(isDone);
    EXPECT_EQ(GameController::getInstance()->getPlayDungeonKey(), 10);
    EXPECT_TRUE(Ledger::getInstance()->entries().empty());
}
