/*
 * Checks the buffs that heroes cast and the timers that belong to the player. A cast goes through
 * GameBuffController::turnOn, raises the final attack kept by StatController and puts a Buff node
 * on the heroes it reaches, so the tests compare attack() and icons() while pass() lets time run.
 * Such buffs follow the game's speed, its scrolling and its pauses. The player's timers come from
 * BuffController, share their times and switches with GameController and count real seconds. They
 * have to be loaded first, and they stand still while the buff state is off.
 */
#include "app/Events.h"
#include "battle/FighterParts.h"
#include "battle/GameObjectCache.h"
#include "skills/Buff.h"
#include "skills/BuffController.h"
#include "skills/GameBuffController.h"
#include "skills/Ground.h"
#include "stats/StatController.h"
#include "tables/BuffData.h"
#include "tables/HeroData.h"

namespace {

constexpr int kHero = 10100001, kFriend = 10100002;
constexpr int kMight = 11320101;    // for the party, 8 s
constexpr int kHawkeye = 11320401;  // for its caster, 10 s

class Buffs : public Ground {
protected:
    void SetUp() override {
        Ground::SetUp();
        // The cache makes its heroes through this factory, so they are Fighters standing on the
        // ground. They are made with id 0 and get their own id right afterwards, because heroOf()
        // and attack() look them up by it.
        GameObjectFactory::add("HeroObject", [this] { return &hero(0); });
        for (int id : {kHero, kFriend}) {
            GameObject* hero = GameObjectCache::getInstance()->make("HeroObject");
            hero->setID(id);
            hero->setActiveType(active_type::kAlive);
            fighterParts::add(*hero, "BuffFrameComponent");
            const int stats = DB::HeroData::get()->hero(id)->StatGroupGrouping;
            StatController::getInstance()->updateContainerStatData(id, stats, 10);
            StatController::getInstance()->applyToTarget(id);
            // With a tiny attack a quarter could vanish in the whole-number division, and raised
            // and unraised values would look alike.
            ASSERT_GT(attack(id), 100);
        }
        // Either adds a quarter of the basic attack, whatever its level.
        for (int id : {kMight, kHawkeye}) {
            StatContainer* source = StatController::getInstance()->getStatContainer(id);
            // Rows already in the container would add to the quarter, and the sums in the tests
            // would no longer hold.
            source->removeAll();
            source->addStatData(&quarter_);
        }
    }
    static GameObject& heroOf(int id) {
        return *GameObjectCache::getInstance()->getCacheObjectFromID(id);
    }
    static void cast(int hero, int buff, int build = 1) {
        GameBuffController::getInstance()->turnOn(heroOf(hero), buff, build);
    }
    static BigInteger attack(int hero) {
        return StatController::getInstance()->getFinalStat(hero).getAD();
    }
    // The player has 100 s of double speed and of taps, and goes into a side mode.
    static void leaveRoadWithTime(PlayModeType mode) {
        GameController& game = *GameController::getInstance();
        for (int id : {1, 2}) {
            game.setBuffTime(id, 100);
            game.setBuffOnOff(id, 1);
        }
        // The timers are loaded while the game is still on the road, so they are running when the
        // mode changes and the event puts them to sleep.
        BuffController::getInstance()->allLoadBuff();
        game.setPlayModeType(mode);
        game.setBuffState(false);
        events::post(events::buffAllSleep);
    }
    // Only the hero's direct children are looked at; !! turns a pointer that was found into 1 and
    // null into 0.
    static int icons(int hero) {
        int count = 0;
        for (const auto& child : heroOf(hero).children())
            count += !!dynamic_cast<Buff*>(child.get());
        return count;
    }

    // The containers get this row's address, so it is a member and outlasts SetUp. A rate of 2500
    // on a scale of 10000 is the quarter.
    DB::TStatData quarter_ = [] {
        DB::TStatData row;
        row.StatType = stat_kind::AD;
        row.BasicRate = 2500;
        return row;
    }();
};

}  // namespace

TEST_F(Buffs, OneOfThePartyRaisesEveryoneUntilItsCastersOwnIsOver) {
    const BigInteger before = attack(kHero), quarter = before / 4;
    cast(kHero, kMight);
    EXPECT_EQ(attack(kHero), before + quarter);
    EXPECT_EQ(icons(kHero) + icons(kFriend), 2);
    // 7.9 s and then 8.1 s in all lie just on either side of the buff's 8 s.
    pass(7.9);
    EXPECT_EQ(attack(kHero), before + quarter);
    pass(0.2);
    EXPECT_EQ(attack(kHero), before);
    EXPECT_EQ(icons(kHero) + icons(kFriend), 0);
}

TEST_F(Buffs, TwoOnOneHeroAddUp) {
    const BigInteger before = attack(kHero), quarter = before / 4;
    cast(kHero, kHawkeye);
    cast(kFriend, kMight);
    // Both quarters are taken from the basic attack and not one on top of the other: 1000 would
    // become 1500, not 1562.
    EXPECT_EQ(attack(kHero), before + quarter + quarter);
    EXPECT_EQ(icons(kHero), 2);
    // At 8.1 s the friend's buff is over and the hero's own goes on; at 10.1 s that one has ended
    // too.
    pass(8.1);
    EXPECT_EQ(attack(kHero), before + quarter);
    pass(2);
    EXPECT_EQ(attack(kHero), before);
}

TEST_F(Buffs, OneOfItsCasterReachesNobodyElse) {
    const BigInteger before = attack(kHero), friends = attack(kFriend);
    cast(kHero, kHawkeye);
    // Working out everyone's stats again must neither lose the buff, nor count it twice, nor carry
    // it over to the friend.
    StatController::getInstance()->updateAllHeroStat();  // a blessing was raised meanwhile
    EXPECT_EQ(attack(kHero), before + before / 4);
    EXPECT_EQ(attack(kFriend), friends);
}

TEST_F(Buffs, TheSameFromTwoHeroesCountsOnceUntilBothAreOver) {
    const BigInteger before = attack(kHero), raised = before + before / 4;
    cast(kHero, kMight);
    pass(4);
    cast(kFriend, kMight);
    EXPECT_EQ(attack(kHero), raised);
    // Now it is 10 s: the first ended at 8 s, but the second was cast at 4 s and lasts until 12 s.
    // Its end must not be hidden by the first, nor its effect taken away with it.
    pass(6);
    EXPECT_EQ(icons(kHero), 1);
    EXPECT_EQ(attack(kHero), raised);
    pass(2.1);
    EXPECT_EQ(attack(kHero), before);
}

TEST_F(Buffs, ANewOneReplacesTheCastersEarlierOnes) {
    cast(kHero, kMight);
    pass(5);
    cast(kHero, kMight);
    EXPECT_EQ(icons(kFriend), 1);
    // The first buff would have ended at 8 s. At 10 s the icon belongs to the second, which was
    // cast at 5 s and has 3 s left.
    pass(5);
    EXPECT_EQ(icons(kHero), 1);
    cast(kHero, kHawkeye, 0);  // a skill without a buff
    EXPECT_EQ(icons(kHero), 1);
    cast(kHero, kHawkeye);
    EXPECT_EQ(icons(kHero), 1);
    // The caster's new buff takes his earlier one from the whole party, although the new one
    // reaches only himself.
    EXPECT_EQ(icons(kFriend), 0);
}

TEST_F(Buffs, TheirTimeFollowsTheGame) {
    cast(kHero, kHawkeye);
    GameController::getInstance()->setSpeedRate(2);
    // 4 s at double speed use up 8 of the 10 s. The scrolling and the pause use up none, so 2 s of
    // game time remain, which pass in 1 s.
    pass(4);
    events::post(events::stageScroll);
    pass(10);
    events::post(events::stageStart);
    GameController::getInstance()->pause();
    pass(10);
    GameController::getInstance()->resume();
    EXPECT_EQ(icons(kHero), 1);
    pass(1.1);
    EXPECT_EQ(icons(kHero), 0);
}

TEST_F(Buffs, OneWithoutATimeStaysUntilItIsTurnedOff) {
    // A time of -1 stands for no end. It is set before the cast, and 100 s later, ten times the
    // usual length, the buff still holds.
    DB::BuffData::get()->buff(kHawkeye)->TimeLeft = -1;
    const BigInteger before = attack(kHero);
    cast(kHero, kHawkeye);
    pass(100);
    EXPECT_GT(attack(kHero), before);
    GameBuffController::getInstance()->turnOffAllHero();
    EXPECT_EQ(attack(kHero), before);
    EXPECT_EQ(icons(kHero), 0);
}

TEST_F(Buffs, NothingStaysBehindWhenTheFightIsLeft) {
    const BigInteger before = attack(kHero);
    cast(kHero, kMight);
    stage_->removeFromParent();
    // One frame lets the removal take effect. The attack is then worked out anew, so a buff left
    // behind in the stats would show even though its icon is gone.
    phone_->frames(1);
    StatController::getInstance()->applyToTarget(kHero);
    EXPECT_EQ(attack(kHero), before);
}

// --- the player's own three ---

TEST_F(Buffs, TheTimersShowTheLargestUnit) {
    // Units are cut off, not rounded: 3599 s are 59m. Days begin at 100 hours and not at 24, so
    // 359999 s are still 99h, while 360000 s, or 4.17 days, are 4d.
    const struct {
        int seconds;
        const char* text;
    } cases[] = {{0, ""},      {59, "59s"},     {60, "1m"},    {3599, "59m"},
                 {3600, "1h"}, {359999, "99h"}, {360000, "4d"}};
    for (const auto& each : cases) {
        GameController::getInstance()->setBuffTime(2, each.seconds);
        BuffTimerObject* timer = BuffController::getInstance()->FinderTimer(2);
        timer->loadBuffData();
        EXPECT_EQ(timer->getStrTime(), each.text);
    }
    EXPECT_EQ(BuffController::getInstance()->FinderTimer(3)->getStrTime(), "");
    EXPECT_EQ(BuffController::getInstance()->FinderTimer(4), nullptr);
}

TEST_F(Buffs, TheTimersCountRealSecondsAndKeepTheRest) {
    GameController& game = *GameController::getInstance();
    game.setBuffTime(1, 10);
    game.setBuffOnOff(1, 1);
    BuffController::getInstance()->allLoadBuff();
    EXPECT_EQ(game.getSpeedRate(), 2);
    BuffTimerObject& timer = *BuffController::getInstance()->FinderTimer(1);
    // The game runs at double speed, yet 3.5 s cost 3.5 and not 7: of 10 s, 6.5 are left and read
    // as 6. Switched off, the timer loses nothing in 20 s. The last 7 s use up the rest, and the
    // timer then ends the double speed by itself.
    pass(3.5);
    timer.reverse();
    EXPECT_EQ(game.getBuffTime(1), 6);
    EXPECT_EQ(game.getSpeedRate(), 1);
    pass(20);
    timer.reverse();
    EXPECT_EQ(game.getSpeedRate(), 2);
    pass(7);
    EXPECT_EQ(game.getBuffTime(1), 0);
    EXPECT_FALSE(game.getBuffOnOff(1));
    EXPECT_EQ(game.getSpeedRate(), 1);
}

TEST_F(Buffs, TheTimersTakeNoSecondsFromWhoLeavesEarly) {
    GameController& game = *GameController::getInstance();
    game.setBuffTime(1, 500);
    BuffController::getInstance();  // not told to load yet
    game.setBuffTime(1, 800);       // the server knows of more
    game.setBuffOnOff(1, 1);
    stage_->removeFromParent();
    phone_->frames(1);
    // Leaving must not write back the 500 that stood here when the controller was fetched.
    EXPECT_EQ(game.getBuffTime(1), 800);
    EXPECT_TRUE(game.getBuffOnOff(1));
}

// In a treasure the game has its own speed, and nobody taps for the player.
TEST_F(Buffs, WhatIsAddedInASideBattleWaitsForTheRoad) {
    GameController& game = *GameController::getInstance();
    leaveRoadWithTime(PlayModeType::Event);
    game.setBuffTime(2, 700);
    events::post(events::buffAllLoad);
    pass(10);
    EXPECT_EQ(game.getBuffTime(1), 100);
    EXPECT_EQ(game.getBuffTime(2), 700);
    // The play mode is still Event: the buff state together with another load event sets the clock
    // going again. 700 - 10.5 = 689.5 is read as 689.
    game.setBuffState(true);
    events::post(events::buffAllLoad);
    pass(10.5);
    EXPECT_EQ(game.getBuffTime(2), 689);
}

// The game is fast there anyway, and nobody taps by himself.
TEST_F(Buffs, BoughtTimeStandsStillInASideMode) {
    GameController& game = *GameController::getInstance();
    leaveRoadWithTime(PlayModeType::Boss);
    pass(5);
    events::post(events::buffAllLoad);  // as a purchase does
    pass(10.5);
    // Loading alone does not start the clocks while the buff state is off, and the switch stays
    // on, so the time can run on later without the player's help.
    EXPECT_EQ(game.getBuffTime(1), 100);
    EXPECT_EQ(game.getBuffTime(2), 100);
    EXPECT_TRUE(game.getBuffOnOff(1));
    game.setBuffState(true);
    events::post(events::buffAllLoad);
    pass(10.5);
    // 100 - 10.5 = 89.5 is read as 89, so the 15.5 s spent in the side mode cost nothing.
    EXPECT_EQ(game.getBuffTime(1), 89);
}
