/*
 * Checks the player's taps: how fast they may follow each other, how hard they strike, when the
 * ground refuses them and how automatic taps replace them. A tap is an event that the stage's
 * StageTouch component hears and turns into a hit on a monster. Its strength comes from
 * TapItemManager, which has to load it again after the formation changes. Automatic taps hang on
 * the player's second buff and on the game's speed.
 */
#include "skills/Tap.h"

#include "app/Events.h"
#include "battle/GameObjectCache.h"
#include "skills/BuffController.h"
#include "skills/Ground.h"
#include "skills/StageTouch.h"
#include "tables/HeroData.h"

namespace {

class Taps : public Ground {
protected:
    void SetUp() override {
        Ground::SetUp();
        // The cache gets its tap objects beforehand, more than a test's quick taps need at once.
        for (int i = 0; i < 15; ++i) GameObjectCache::getInstance()->make("TapSkillObject");
        stage_->addComponent(StageTouch::create());
    }
    static void tap() { events::post(events::stageTouch); }
    // The player's buff for automatic taps.
    static void autoTap(bool on) {
        GameController::getInstance()->setBuffTime(2, 100);
        GameController::getInstance()->setBuffOnOff(2, on);
        BuffController::getInstance()->allLoadBuff();
        events::post(events::buffAutoTap);
    }
};

}  // namespace

TEST_F(Taps, WhatComesTooFastIsLost) {
    // A tap on empty ground must not start the wait, because the one that follows at the same
    // moment counts.
    tap();  // nobody is there
    Fighter& mob = this->mob();
    for (int i = 0; i < 10; ++i) {
        tap();
        phone_->frames(1, 0.01);
    }
    EXPECT_EQ(mob.hits.size(), 3u);  // at 0, 0.04 and 0.08 s
}

TEST_F(Taps, StrikeWithAnEighthOfTheFormation) {
    GameObjectFactory::add("HeroObject", [this] { return &hero(0); });
    // 799 / 8 = 99.9 gives 100 and 6 / 8 = 0.75 gives 1, so the fraction is not cut off. With two
    // heroes, (799 + 800) / 8 = 199.9 gives 200.
    const struct { int attack, second, tap; } cases[] = {{799, 0, 100}, {6, 0, 1}, {799, 800, 200}};
    auto* first = GameObjectCache::getInstance()->make("HeroObject");
    auto* second = GameObjectCache::getInstance()->make("HeroObject");
    first->setID(10100001);
    second->setID(10100002);
    // Everyone else leaves the formation first, so the sum holds only the two heroes below.
    for (DB::THeroData* row : DB::HeroData::get()->heroes()) row->ActiveState = row->PositionId = 0;
    for (const auto& each : cases) {
        first->getStat()->setAD(each.attack);
        // A hero at home gets an attack of 5000, which would show at once if he were counted.
        second->getStat()->setAD(each.second ? each.second : 5000);
        DB::HeroData::get()->hero(10100001)->ActiveState = 2;
        DB::HeroData::get()->hero(10100001)->PositionId = 1;
        DB::HeroData::get()->hero(10100002)->ActiveState = 2;  // at home, or in the formation
        DB::HeroData::get()->hero(10100002)->PositionId = each.second ? 2 : 0;
        TapItemManager::getInstance()->loadTapAD();
        Fighter& mob = this->mob();
        tap();
        EXPECT_EQ(mob.taken(), each.tap);
        mob.removeFromParent();
        // This is longer than the wait between two taps, so the next case's tap is not lost.
        pass(0.1);
    }
}

TEST_F(Taps, ALockedGroundTakesNone) {
    Fighter& mob = this->mob();
    events::post(events::lockTapAttack);
    // The refused tap does not start the wait either: the next one comes without a pause and
    // strikes.
    tap();
    EXPECT_TRUE(mob.hits.empty());
    events::post(events::freeTapAttack);
    tap();
    EXPECT_EQ(mob.hits.size(), 1u);
}

TEST_F(Taps, ByThemselvesTheyFollowTheGamesSpeed) {
    Fighter& mob = this->mob();
    // Ten taps in 1.5 s are one every 0.15 s. Speed 1.5 changes nothing, while speed 2 halves the
    // gap to 0.075 s.
    const struct {
        float speed;
        std::size_t taps;  // in 1.5 s
    } cases[] = {{1, 10}, {1.5f, 10}, {2, 20}};
    for (const auto& each : cases) {
        autoTap(true);
        GameController::getInstance()->setSpeedRate(each.speed);
        mob.hits.clear();
        // 61 frames of 0.025 s make 1.525 s, so the tap due at 1.5 s is still counted.
        for (int i = 0; i < 61; ++i) {
            phone_->frames(1, 0.025);
            tap();  // the player's own add nothing
        }
        EXPECT_EQ(mob.hits.size(), each.taps) << "at speed " << each.speed;
    }
    autoTap(false);
    mob.hits.clear();
    pass(1);
    EXPECT_TRUE(mob.hits.empty());
    // With the buff off, the player's own taps count again.
    tap();
    EXPECT_EQ(mob.hits.size(), 1u);
}
