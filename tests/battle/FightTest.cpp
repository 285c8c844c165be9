// Whole fights: who wins, what is told, and that nothing stays behind.
#include "battle/BasicSkill.h"
#include "battle/Battle.h"

#include "engine/draw/Label.h"
#include "support/Memory.h"

namespace {

TEST_F(Battle, AHeroStrikesAMonsterDownAndItGoesBackToItsPool) {
    int cleared = 0;
    battle({hero()}, {mob(500)});
    events::hear(events::objectClear, stage, [&](GameObject* who) {
        EXPECT_EQ(who, &monster());
        ++cleared;
    });
    ASSERT_TRUE(until([&] { return monster().has(object_flag::kDead); }));
    EXPECT_EQ(monster().getHP(), BigInteger(0));
    EXPECT_EQ(cleared, 1);
    EXPECT_FALSE(monster().isFree()) << "it still falls";
    EXPECT_TRUE(until([&] { return monster().isFree(); }, 3));
    EXPECT_FALSE(stage->isStageMonster());
    EXPECT_EQ(monster().position(), kParking);
    EXPECT_EQ(GameObjectCache::getInstance()->getCacheObject("NormalMobObject"), &monster());
}

TEST_F(Battle, AFallenHeroLiesUntilHeRisesHealedAndHoly) {
    battle({hero()}, {mob(1000000)});
    DB::THeroData* row = DB::HeroData::get()->hero(knight().getID());
    strike(monster(), knight(), 2000000000);
    EXPECT_EQ(row->ActiveState, 4);
    EXPECT_FALSE(knight().canBeHit());
    pass(3);
    EXPECT_TRUE(knight().figure(HeroObject::Figure::Tombstone)->isVisible());
    EXPECT_FALSE(knight().figure(HeroObject::Figure::Body)->isVisible());
    for (int second = 0; second < 3; ++second) knight().updateRebornTimer();
    const auto* stone = knight().figure(HeroObject::Figure::Tombstone);
    EXPECT_EQ(dynamic_cast<engine::Label*>(stone->childByName("txt_rebornTime"))->text(), "7");

    events::post(events::heroHolyMode);
    knight().state("spawn");  // the party is placed anew before it rises
    knight().state("regen");
    EXPECT_EQ(row->ActiveState, 2);
    EXPECT_EQ(knight().getHP(), knight().getMaxHP());
    ASSERT_TRUE(until([&] { return knight().canBeHit(); }, 3));
    EXPECT_FALSE(knight().figure(HeroObject::Figure::Tombstone)->isVisible());
    strike(monster(), knight(), 1);
    EXPECT_EQ(knight().getHP(), knight().getMaxHP()) << "he still shines";
    pass(6);
    strike(monster(), knight(), 1);
    EXPECT_LT(knight().getHP(), knight().getMaxHP());
}

TEST_F(Battle, InASideModeADeathIsNotWrittenDown) {
    battle({hero()}, {mob(1000000)});
    GameController::getInstance()->setPlayModeType(PlayModeType::Boss);
    strike(monster(), knight(), 2000000000);
    EXPECT_EQ(DB::HeroData::get()->hero(knight().getID())->ActiveState, 2);
}

TEST_F(Battle, WhatProtectsHimOnTheRoadStaysThere) {
    battle({hero()}, {mob(1000000)});
    events::post(events::heroHolyMode);
    GameController::getInstance()->setPlayModeType(PlayModeType::Boss);
    events::post(events::heroesSpawn);
    knight().state("regen");
    ASSERT_TRUE(until([&] { return knight().canBeHit(); }, 3));
    strike(monster(), knight(), 1);
    EXPECT_LT(knight().getHP(), knight().getMaxHP());
}

TEST_F(Battle, AMasterCantBeHitBeforeItStands) {
    battle({hero()}, {});
    MobObject& boss = come(master(5000));
    ASSERT_TRUE(until([&] { return boss.has(object_flag::kInUse); }, 1));
    EXPECT_FALSE(boss.canBeHit()) << "it lands";
    strike(knight(), boss, 1);  // that had been on its way
    EXPECT_TRUE(until([&] { return boss.canBeHit(); }, 5));
    EXPECT_EQ(boss.getHP(), BigInteger(5000));

    // Called back while it was still on its way, it never comes.
    boss.reset();
    boss.spawn();
    boss.reset();
    pass(3);
    EXPECT_TRUE(boss.isFree());
}

TEST_F(Battle, ABeatenMasterIsToldOnce) {
    battle({hero()}, {master(5000)});
    int cleared = 0;
    events::hear(events::objectClear, stage, [&](GameObject*) { ++cleared; });
    strike(knight(), monster(), 100000);
    ASSERT_TRUE(until([&] { return monster().isFree(); }, 10));
    EXPECT_EQ(cleared, 1);
}

TEST_F(Battle, WhoHasNoFigureCountsAsBeaten) {
    battle({hero()}, {});
    int cleared = 0;
    events::hear(events::objectClear, stage, [&](GameObject*) { ++cleared; });
    GameObject* nobody = GameObjectCache::getInstance()->getCacheObject("NormalMobObject");
    nobody->setRace(99);
    nobody->spawn();
    EXPECT_EQ(cleared, 1);
    EXPECT_TRUE(nobody->isFree());
}

TEST_F(Battle, TheSameSeedGivesTheSameBattle) {
    const auto story = [this] {
        std::string told;
        battle({hero(10100001, 5), hero(10100002, 5), hero(10100005, 5)},
               {mob(9000, 50), mob(9000, 50), mob(9000, 50)});
        for (int i = 0; i < 1200; ++i) {
            fight->phone.frames(1);
            for (const HeroObject* each : fight->heroes) told += each->getHP().to_string() + " ";
            for (const MobObject* each : fight->mobs) told += each->getHP().to_string() + " ";
        }
        leave();
        return told;
    };
    const std::string first = story(), second = story();
    const auto parts = std::mismatch(first.begin(), first.end(), second.begin(), second.end());
    EXPECT_EQ(parts.first, first.end())
        << "they part after " << std::count(first.begin(), parts.first, ' ') / 6 << " frames";
    EXPECT_NE(first.substr(0, 20), first.substr(first.size() - 20)) << "nobody was struck";
}

TEST_F(Battle, LeavingInTheMiddleOfASkillLeavesNothingBehind) {
    std::size_t before = 0;
    for (int round = 0; round < 20; ++round) {
        battle({hero(), hero(10100002), hero(10100005)}, {mob(), mob(), master()});
        std::vector<std::unique_ptr<BasicSkill>> skills;
        for (HeroObject* each : fight->heroes) {
            skills.push_back(SkillFactory::create(each->getActiveSkill()));
            skills.back()->setID(each->getActiveSkill());
            skills.back()->setOwner(each);
            skills.back()->initalize();
        }
        pass(2);
        for (const auto& skill : skills) skill->onSkill();
        pass(round * 0.05);
        leave();
        EXPECT_EQ(Stage::current(), nullptr);
        // What is made once stays: pictures of letters, skeletons, sounds.
        if (round == 4) before = allocatedBytes();
    }
    EXPECT_LT(allocatedBytes(), before + 200'000);
}

}  // namespace
