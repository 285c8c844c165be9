// What heroes do between and besides the blows.
#include "battle/Battle.h"

#include "battle/HeroPassiveSkill.h"
#include "skills/GameBuffController.h"
#include "stats/StatController.h"
#include "tables/ArtifactData.h"
#include "tables/WeaponData.h"

namespace {

TEST_F(Battle, AMotionThatEndsGoesOnAsItsStateSays) {
    battle({hero()}, {mob(1000000)});
    GameController::getInstance()->pause();  // nobody strikes by himself
    const struct {
        std::vector<const char*> told;
        const char* plays;
    } cases[] = {
        {{"idle"}, "idle"},
        {{"attack"}, "attack"},
        {{"attack", "hit"}, "attack"},  // a struck hero ends his blow
        {{"idle", "hit"}, "hit"},
        {{"run"}, "run"},
        {{"run", "idle"}, "run"},  // only "stop" ends a walk
        {{"stop"}, "idle"},
        {{"nonsense"}, "idle"},
    };
    const engine::Skeleton& body = *knight().figure(HeroObject::Figure::Body);
    for (const auto& c : cases) {
        knight().clear(object_flag::kAttacking);
        knight().state("stop");
        for (const char* message : c.told) knight().state(message);
        EXPECT_EQ(body.currentAnimation(), c.plays) << c.told.back();
    }
    knight().state("attack");
    EXPECT_TRUE(until([&] { return body.currentAnimation() == "idle"; }, 3));
    EXPECT_FALSE(knight().has(object_flag::kAttacking));
}

TEST_F(Battle, HeroesStrikeTwiceAsOftenInAGameTwiceAsFast) {
    battle({hero()}, {mob(BigInteger("1" + std::string(30, '0')), 0)});
    const auto& skill = *knight().component<HeroPassiveSkill>("HeroPassiveSkill");
    const int basic = StatController::getInstance()->getBasicValue(stat_kind::AS).to_number();
    const float interval = static_cast<float>(basic - knight().getStat()->getAS()) / 10000;
    EXPECT_FLOAT_EQ(skill.getInterval(), interval);
    EXPECT_GE(skill.getFirstDelay(), 1.5f);
    EXPECT_LE(skill.getFirstDelay(), 5.5f);

    const auto blowsIn = [&](double seconds) {
        int blows = 0;
        BigInteger last = monster().getHP();
        for (int i = 0; i < seconds * 60; ++i) {
            fight->phone.frames(1);
            blows += monster().getHP() != last;
            last = monster().getHP();
        }
        return blows;
    };
    until([&] { return skill.getFirstDelay() == 0; });
    const int slow = blowsIn(interval * 10);
    GameController::getInstance()->setSpeedRate(2);
    events::post(events::buffSpeedUp);
    EXPECT_FLOAT_EQ(skill.getInterval(), interval / 2);
    until([&] { return skill.getFirstDelay() == 0; });
    EXPECT_NEAR(blowsIn(interval * 10), slow * 2, 1);
    GameController::getInstance()->setSpeedRate(1);
}

TEST_F(Battle, ABuffOfSpeedCountsAsLongAsItIsOn) {
    constexpr int kHaste = 11320301;
    battle({hero()}, {mob(BigInteger("1" + std::string(30, '0')), 0)});
    const auto& skill = *knight().component<HeroPassiveSkill>("HeroPassiveSkill");
    const float before = skill.getInterval();
    GameBuffController::getInstance()->turnOn(knight(), kHaste, 1);
    EXPECT_LT(skill.getInterval(), before);
    pass(9);
    EXPECT_EQ(skill.getInterval(), before);
}

TEST_F(Battle, NewStrengthReachesAFighterByWhereItComesFrom) {
    constexpr int kMight = 11320101;
    battle({hero()}, {mob(BigInteger("1" + std::string(30, '0')), 0)});
    strike(monster(), knight(), 1);
    const BigInteger hurt = knight().getHP(), before = knight().getAD();
    ASSERT_LT(hurt, knight().getMaxHP());
    // A level counts from the next stage on: else each tap on "level up" would heal him.
    DB::HeroData::get()->setLevel(knight().getID(), 50);
    EXPECT_EQ(knight().getAD(), before);
    EXPECT_EQ(knight().getHP(), hurt);
    // So does a weapon's attack, but what else it gives counts with the next blow.
    const BigInteger critical = knight().getStat()->getCD();
    DB::WeaponData::get()->addCopies(30210102, 1);
    EXPECT_GT(knight().getStat()->getCD(), critical);
    EXPECT_EQ(knight().getAD(), before);
    EXPECT_EQ(knight().getHP(), hurt);
    // A buff counts at once, and heals nobody.
    GameBuffController::getInstance()->turnOn(knight(), kMight, 1);
    EXPECT_GT(knight().getAD(), before);
    EXPECT_EQ(knight().getHP(), hurt);
    // What the whole party shares counts at once, and he is well again.
    DB::ArtifactData::get()->addCopies(30700001, 1);
    EXPECT_GT(knight().getMaxHP(), hurt);
    EXPECT_EQ(knight().getHP(), knight().getMaxHP());
}

TEST_F(Battle, ManyLevelsShineOnceWhenTheStageIsClear) {
    battle({hero(), hero(10100002)}, {mob(1000000)});
    const auto shines = [&](int which) {
        return fight->heroes[which]->figure(HeroObject::Figure::LevelUp)->isVisible();
    };
    for (int i = 0; i < 10; ++i) DB::HeroData::get()->setLevel(knight().getID(), 2 + i);
    EXPECT_EQ(knight().getLevel(), 11);
    pass(0.2);
    EXPECT_FALSE(shines(0)) << "not in the middle of a fight";
    events::post(events::stageClear);
    EXPECT_TRUE(shines(0));
    EXPECT_FALSE(shines(1));
    pass(3);
    events::post(events::stageClear);
    EXPECT_FALSE(shines(0));
}

TEST_F(Battle, APartyMemberIsSwappedInTheMiddleOfAFight) {
    battle({hero(), hero(10100002)}, {mob(1000000, 1), mob(1000000, 1)});
    ASSERT_TRUE(until([&] { return knight().has(object_flag::kAttacking); }));
    HeroObject& leaves = knight();
    leaves.reset();
    DB::HeroData::get()->hero(leaves.getID())->PositionId = 0;
    DB::HeroData::get()->hero(10100003)->PositionId = 1;
    GameObject* comes = GameObjectCache::getInstance()->getCacheObjectFromID(10100003);
    comes->load();
    comes->spawn("spawn");
    ASSERT_TRUE(until([&] { return comes->canBeHit(); }, 3));
    pass(20);
    EXPECT_TRUE(leaves.isFree());
    EXPECT_EQ(leaves.position(), kParking);
    EXPECT_EQ(comes->position().y, comes->getSpawnLocation().y);
    EXPECT_LT(comes->getHP(), comes->getStat()->getHP()) << "the monsters have found him";
}

TEST_F(Battle, WhoIsTakenOffWhileHeArrivesStaysAway) {
    battle({hero()}, {mob()});
    knight().reset();
    knight().spawn("spawn");
    knight().reset();
    pass(3);
    EXPECT_FALSE(knight().hasAny(~0ull));
    EXPECT_FALSE(knight().isVisible());
}

TEST_F(Battle, WhoIsCalledBeforeHeIsReadyComesAsHeWasCalledLast) {
    battle({hero()}, {});
    auto* early = dynamic_cast<HeroObject*>(GameObjectFactory::create("HeroObject"));
    early->setID(10100004);
    early->spawn("spawn");
    early->spawn("tomb");
    EXPECT_TRUE(early->isFree());
    DB::HeroData::get()->hero(10100004)->PositionId = 2;
    early->load();
    EXPECT_TRUE(early->has(object_flag::kDead | object_flag::kInUse));
}

}  // namespace
