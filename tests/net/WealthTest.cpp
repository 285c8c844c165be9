// What the server gives and takes agrees with what the game does by itself at the same time.
#include "Online.h"
#include "app/GameController.h"
#include "app/Ids.h"
#include "data/Records.h"
#include "items/ItemFactory.h"
#include "tables/Register.h"
#include "tables/UserMessageData.h"

namespace {

// Each test starts with a logged-in player of known balances, sends requests as the game does, and
// then reads the outcome from the server's database or compares it with what GameController shows.
// A request answers with a code: 0 when it is done, another number when it is refused or has
// nothing left to do.
class Wealth : public Online {
protected:
    // The amounts are written last, so nothing that the login gives or takes can shift the sums
    // the tests count from.
    void SetUp() override {
        registerTables();
        registerItemMakers();
        Online::SetUp();
        logIn();
        server_->steer("sql UPDATE player SET Ruby = 120, Stone = 0, DungeonKey = 5");
    }
    // The text is used as an SQL expression, so a bare column and a bracketed SELECT both work.
    // The value comes back as text, which can also hold sums too long for an integer type.
    std::string own(const std::string& what) const { return server_->player(what); }
    std::string buff(int type) const {
        // While State is 1, LimitTime is the moment of the end, and what remains is LimitTime -
        // now(). Otherwise it holds the remaining seconds themselves, which don't shrink as time
        // goes by.
        return own(
            "(SELECT CASE State WHEN 1 THEN 'on ' || (LimitTime - now()) ELSE 'off ' || "
            "LimitTime END FROM buff WHERE Type = " +
            std::to_string(type) + ")");
    }
    void pass(int seconds) { engine::clock::advance(seconds); }
};

TEST_F(Wealth, EachWayBackToTheFurthestStageHasItsPrice) {
    const engine::ValueMap warp = {{"requestActionID", 1}};
    EXPECT_EQ(call(Request::DoUserRequest, warp), 0);
    EXPECT_EQ(call(Request::DoUserRequest, warp), 0);
    // The first two warps took 100 of the 120 rubies. The 20 that are left don't pay for a third,
    // and the refusal must leave them untouched.
    EXPECT_EQ(call(Request::DoUserRequest, warp), 2006);
    EXPECT_EQ(call(Request::DoUserRequest, {{"requestActionID", 2}}), 2002);
    EXPECT_EQ(own("Ruby"), "20");
}

TEST_F(Wealth, ADungeonThatIsClearedAtOnceCostsRubies) {
    const auto run = std::make_shared<DB::TUserPlayData>();
    run->PlayType = 2;
    run->PlayTarget = 3;
    run->BeginValue = run->EndValue = 41100301;
    for (const int result : {0, 1, 2}) {
        ASSERT_EQ(call(Request::BeginUserPlay, {}, run), 0);
        run->PlayResult = static_cast<int16_t>(result);
        ASSERT_EQ(call(Request::EndUserPlaySimple, {}, run), 0);
        EXPECT_EQ(call(Request::EndUserPlaySimple, {}, run), 2008);
        // The balance isn't reset between the rounds, so the result that costs 10 has to come
        // last: 120, 120, then 110. The repeated report just before must not charge a second time.
        EXPECT_EQ(own("Ruby"), result == 2 ? "110" : "120");
    }
    // Three runs were begun and ended, but just two count as entries for type 2 and target 3.
    EXPECT_EQ(own("(SELECT Times FROM entered WHERE Kind = 2 AND Id = 3)"), "2");
}

TEST_F(Wealth, ABuffRunsOutOnlyWhileItIsOn) {
    const auto turn = [](int state) {
        return call(Request::ChangeUserFunctionState,
                    {{"FunctionType", 1}, {"FunctionState", state}});
    };
    // The offer that brings half an hour.
    ASSERT_TRUE(server_->steer("sql INSERT INTO goods VALUES(3012, 30200101, 1)"));
    EXPECT_EQ(buff(1), "on 1800");
    pass(600);
    EXPECT_EQ(turn(0), 0);
    pass(5000);
    // It ran for 600 of its 1800 seconds before it was turned off. The 5000 seconds since then
    // cost nothing, so 1200 remain.
    EXPECT_EQ(buff(1), "off 1200");
    EXPECT_EQ(turn(1), 0);
    // Turning on what is already on is accepted, but must not move the end. The sum further down
    // would show it.
    EXPECT_EQ(turn(1), 0);
    pass(200);
    ASSERT_TRUE(server_->steer("sql INSERT INTO goods VALUES(3012, 30200101, 1)"));
    // Time bought while the buff runs is added to the rest: 1200 - 200 + 1800 = 2800.
    EXPECT_EQ(buff(1), "on 2800");
    pass(5000);
    ASSERT_TRUE(server_->steer("sql INSERT INTO goods VALUES(3012, 30200101, 1)"));
    // The 2800 seconds ran out during the 5000, so the new half hour counts from now. Added to the
    // old end it would give 1800 - 2200, which is already over.
    EXPECT_EQ(buff(1), "on 1800");
}

TEST_F(Wealth, TimeAwayIsPaidOnceAndDoubledOnce) {
    pass(2 * 3600 + 60);
    ASSERT_EQ(call(Request::GetUserOffTime), 0);
    // Logoff is kept in seconds since 1970. The session gets the same moment as a date text, so
    // both sides mean the same absence.
    session().setLogoffTime(own("strftime('%Y-%m-%dT%H:%M:%S', Logoff, 'unixepoch')"));
    // Thirty digits are more than a 64-bit integer or a double can hold exactly, so a sum that
    // went through either would show.
    const engine::ValueMap coins = {{"rewardCoin", "123456789012345678901234567890"}};
    EXPECT_EQ(call(Request::DoUserOffReward, coins), 0);
    EXPECT_EQ(call(Request::DoUserOffReward, coins), 2008);
    EXPECT_EQ(own("Coin"), "123456789012345678901234567890");
    EXPECT_EQ(call(Request::DoUserOffRewardAdvertise), 0);
    EXPECT_EQ(call(Request::DoUserOffRewardAdvertise), 2008);
    // The video pays the same amount once more, exactly twice the first sum. The refused repeats
    // have added nothing.
    EXPECT_EQ(own("Coin"), "246913578024691357802469135780");
    EXPECT_EQ(own("Ruby"), "125");  // the video's own five
}

TEST_F(Wealth, LettersOpenedAtOnceKeepTheirGoodsApart) {
    ASSERT_EQ(call(Request::DoUserDailyGift), 0);
    DB::UserMessageData& mail = *DB::UserMessageData::get();
    using Letter = DB::UserMessageData::Letter;
    std::vector<Letter> letters, read;
    mail.loadPage(1, [&](const std::vector<Letter>& page) { letters = page; });
    ASSERT_TRUE(frames::until([&] { return letters.size() == 2; }));
    // Both letters are asked for before either answer can arrive, so the two answers have to be
    // kept apart.
    for (const Letter& letter : letters)
        mail.read(letter, [&](const Letter& shown) { read.push_back(shown); });
    // The reset falls while the answers are still on their way. Each read must call back all the
    // same, or the wait below would never see two.
    mail.reset();
    ASSERT_TRUE(frames::until([&] { return read.size() == 2; }));
    EXPECT_EQ(read[0], nullptr);  // the player has gone on
    ASSERT_EQ(read[1], letters[1]);
    EXPECT_EQ(read[1]->ID, 1);
    // Goods of the other letter that slipped in would make the list longer than one.
    ASSERT_EQ(read[1]->ItemList->size(), 1u);
    EXPECT_EQ(read[1]->ItemList->front()->Quantity, 50);
}

TEST_F(Wealth, ALetterDeletedWhileItIsReadBringsNothing) {
    DB::UserMessageData& mail = *DB::UserMessageData::get();
    DB::UserMessageData::Letter letter;
    mail.loadPage(1, [&](const auto& page) { letter = page.at(0); });
    ASSERT_TRUE(frames::until([&] { return letter != nullptr; }));
    int answers = 0, received = 0;
    mail.read(letter, [&](const auto&) { ++answers; });
    // The removal is sent while the read is still open. Both callbacks must come, whatever the
    // read brings, which is why the wait is for two answers.
    mail.remove(letter, [&](bool isGone) {
        EXPECT_TRUE(isGone);
        ++answers;
    });
    ASSERT_TRUE(frames::until([&] { return answers == 2; }));
    EXPECT_FALSE(mail.letter(1));
    // The test still holds the letter, though the mailbox has dropped it. Zero in received means
    // no answer yet, which works because the code expected here is 2002.
    mail.receive(letter, [&](int code) { received = code; });
    ASSERT_TRUE(frames::until([&] { return received != 0; }));
    EXPECT_EQ(received, 2002);
    EXPECT_EQ(own("Ruby"), "120");
}

// A look at the balances loses nothing that the server has yet to hear of.
TEST_F(Wealth, WhatWasGainedInPlayIsKeptUntilItIsReported) {
    GameController& player = *GameController::getInstance();
    server_->steer("sql UPDATE player SET Coin = '1000'");
    player.addCoin(30);
    player.addDungeonKey(2);
    // It looks twice because a gain could be dropped, giving 1000, or added again at each look,
    // giving 1060 at the second. The keys are 5 + 2 = 7.
    for (int look = 0; look < 2; ++look) {
        ASSERT_EQ(call(Request::GetUserInfoData), 0);
        EXPECT_EQ(player.getCoin().to_string(), "1030");
        EXPECT_EQ(player.getDungeonKey(), 7);
    }
    const auto run = std::make_shared<DB::TUserPlayData>();
    run->PlayType = 2;
    run->PlayTarget = 1;
    run->BeginValue = run->EndValue = 41100101;
    run->PlayResult = 1;
    ASSERT_EQ(call(Request::BeginUserPlay, {}, run), 0);
    ASSERT_EQ(call(Request::EndUserPlaySimple, {}, run), 0);
    // The end of the run carries the 30 coins to the server. From then on they are in its balance,
    // and the next look must not add them again.
    EXPECT_EQ(own("Coin"), "1030");
    ASSERT_EQ(call(Request::GetUserInfoData), 0);
    EXPECT_EQ(player.getCoin().to_string(), "1030");
}

TEST_F(Wealth, AKeyOfTheOpenSectionPaysForAMaster) {
    const auto play = [](int type, int target, int begin, int end) {
        const auto made = std::make_shared<DB::TUserPlayData>();
        made->PlayType = static_cast<int8_t>(type);
        made->PlayTarget = target;
        made->BeginValue = begin;
        made->EndValue = end;
        made->PlayResult = 1;
        return made;
    };
    GameController& player = *GameController::getInstance();
    // The section is begun first and ended last, so the battles against the master all fall inside
    // it.
    const auto section = play(1, 50110001, 1, 10), battle = play(3, 21100101, 1, 1);
    ASSERT_EQ(call(Request::BeginUserPlay, {}, section), 0);
    server_->steer(
        "sql UPDATE player SET DungeonKey = 3; UPDATE play_stage SET KeyCount = Stage = 3");
    ASSERT_EQ(call(Request::GetUserInfoData), 0);
    player.addDungeonKey(1);
    // Three keys on the server and one gained in the section make four, too few for value 2. After
    // the gift of four it is let in, while value 3 is still refused.
    EXPECT_EQ(call(Request::BeginUserPlay, {}, play(3, 21100101, 2, 2)), 2006);
    server_->steer("sql INSERT INTO goods VALUES(3994, 30100004, 4)");  // a gift does as well
    EXPECT_EQ(call(Request::BeginUserPlay, {}, play(3, 21100101, 2, 2)), 0);
    EXPECT_EQ(call(Request::BeginUserPlay, {}, play(3, 21100101, 3, 3)), 2006);
    ASSERT_EQ(call(Request::BeginUserPlay, {}, battle), 0);
    ASSERT_EQ(call(Request::EndUserPlaySimple, {}, battle), 0);
    player.subDungeonKey(4);
    ASSERT_EQ(call(Request::GetUserInfoData), 0);
    // The game has now taken four keys off on its own side too. The look must bring both accounts
    // together at 0, and the section's report below must leave the server there.
    EXPECT_EQ(player.getDungeonKey(), 0);
    ASSERT_EQ(call(Request::EndUserPlaySimple, {}, section), 0);
    EXPECT_EQ(own("DungeonKey"), "0");
}

TEST_F(Wealth, TheDaysGiftLiesInTheMailbox) {
    EXPECT_EQ(call(Request::DoUserDailyGift), 0);
    // A second request on the same day gets 1, and rubies come from neither, since the gift waits
    // in a letter.
    EXPECT_EQ(call(Request::DoUserDailyGift), 1);
    EXPECT_EQ(own("Ruby"), "120");
    const auto letter = std::make_shared<DB::TUserMessageData>();
    // The newest letter has the highest ID, so this finds the one just sent.
    letter->ID = std::atoll(own("(SELECT max(ID) FROM letter)").c_str());
    EXPECT_EQ(call(Request::ReceiveUserMessage, {}, letter), 0);
    EXPECT_TRUE(letter->M_Receive);
    // Receiving pays 20 rubies on top of the 120. The second attempt is refused and pays nothing.
    EXPECT_EQ(own("Ruby"), "140");
    EXPECT_EQ(call(Request::ReceiveUserMessage, {}, letter), 2008);
    EXPECT_EQ(own("Ruby"), "140");
}

}  // namespace
