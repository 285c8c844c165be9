// What comes late, or twice, on the way through the stages.
#include "app/PlayDataManager.h"
#include "battle/Battle.h"
#include "net/Online.h"
#include "play/AutomationHero.h"
#include "play/AutomationMonster.h"
#include "play/AutomationStage.h"
#include "tables/StageModeData.h"

namespace {

// Adds the monsters' automation to a battle and counts the events that tell of a cleared stage and
// a won zone.
class Stages : public Battle {
protected:
    void begin(int number) {
        PlayDataManager::getInstance()->setCurrentZone(1);
        PlayDataManager::getInstance()->setCurrentStage(number);
        // The battle starts without monsters, so those that standing() finds were brought by
        // monsters_. The two listeners are in place before restart, so no event can slip by
        // uncounted.
        battle({hero()}, {});
        monsters_ = AutomationMonster::create();
        stage->addComponent(monsters_);
        events::hear(events::stageClear, stage, [this] { ++clears_; });
        events::hear(events::showZoneClearReward, stage, [this] { ++wins_; });
        monsters_->restart(nullptr);
    }
    // The pools keep objects for reuse, so being in a list says little. One stands if it is in use
    // and not dead.
    static std::vector<GameObject*> standing() {
        std::vector<GameObject*> all;
        for (const char* pool : {"NormalMobObject", "EliteMobObject", "BossObject"})
            for (GameObject* each : GameObjectCache::getInstance()->getObjectList(pool))
                if (each->has(object_flag::kInUse) && !each->has(object_flag::kDead))
                    all.push_back(each);
        return all;
    }
    void strikeAll() {
        ASSERT_TRUE(until([] { return !standing().empty(); }, 5));
        pass(4);  // a master can't be hit before it stands
        // standing() hands out a list of its own, so the monsters that fall here don't disturb the
        // loop.
        for (GameObject* each : standing()) strike(knight(), *each, 2000000000);
        ASSERT_TRUE(standing().empty());
    }

    AutomationMonster* monsters_ = nullptr;
    int clears_ = 0, wins_ = 0;
};

TEST_F(Stages, AStageThatBeginsAnewWhileItLoadsHasItsMonstersOnce) {
    begin(5);
    ASSERT_TRUE(until([] { return !standing().empty(); }, 5));
    const std::size_t company = standing().size();
    // The company already stands, and three restarts follow without a pause. If each one brought
    // its own monsters, there would be more than before.
    for (int i = 0; i < 3; ++i) monsters_->restart(nullptr);
    pass(2);
    EXPECT_EQ(standing().size(), company);
    monsters_->restart(nullptr);
    // The clearing comes right after a restart. Monsters still on their way must not appear
    // afterwards.
    monsters_->clearMonsters();
    pass(2);
    EXPECT_TRUE(standing().empty());
}

TEST_F(Stages, AStageThatBeginsAnewIsNotClear) {
    begin(5);
    strikeAll();
    // All have fallen, but no time has passed for the stage to be called clear. The restart has to
    // cancel that, so the count stays 0 until the new company falls too.
    monsters_->restart(nullptr);
    pass(2);
    EXPECT_EQ(clears_, 0);
    strikeAll();
    pass(2);
    EXPECT_EQ(clears_, 1);
}

TEST_F(Stages, AMasterHasFallenAtOnce) {
    begin(100);
    strikeAll();
    // No time passes between the last blow and these checks. The victory and the stage number must
    // be settled at once, while the event for the reward may follow within the next two seconds.
    EXPECT_TRUE(monsters_->isZoneWon());
    EXPECT_EQ(PlayDataManager::getInstance()->getRecentStageNum(), 100)
        << "should the game be killed";
    pass(2);
    EXPECT_EQ(wins_, 1);
}

// A new formation counts from the next stage on. Who has left it may still fall before that.
TEST_F(Stages, WhoHasLeftThePartyFightsOnAndGoesHome) {
    constexpr int kArcher = 10100002, kWarrior = 10100003;
    battle({hero(), hero(kArcher)}, {mob(1000000, 0)});
    AutomationHero* const party = AutomationHero::create();
    stage->addComponent(party);
    HeroObject& leaves = *fight->heroes[1];
    GameObject& comes = *GameObjectCache::getInstance()->getCacheObjectFromID(kWarrior);
    DB::HeroData& table = *DB::HeroData::get();
    for (const auto& [id, state, place] :
         {std::tuple{kArcher, DB::HeroData::kOwned, 0}, {kWarrior, DB::HeroData::kOnTheGround, 2}}) {
        table.hero(id)->ActiveState = static_cast<int8_t>(state);
        table.hero(id)->PositionId = static_cast<int8_t>(place);
    }
    events::post(events::updateHeroPosition);
    pass(1);
    // The change is known but waits: the archer can still be hit, and the warrior is still unused.
    EXPECT_TRUE(leaves.canBeHit());
    EXPECT_TRUE(comes.isFree());

    // He dies after he has left the formation, the case in which his state could stay wrong for
    // good. After the next stage starts he must be free and owned again.
    strike(monster(), leaves, 2000000000);
    ASSERT_TRUE(leaves.has(object_flag::kDead));
    pass(2);
    party->clearStage(nullptr);
    pass(3);
    events::post(events::stageStart);
    EXPECT_TRUE(leaves.isFree());
    EXPECT_EQ(table.hero(kArcher)->ActiveState, DB::HeroData::kOwned) << "he is well again";
    EXPECT_TRUE(comes.canBeHit());
    EXPECT_TRUE(knight().canBeHit());

    // When all rise, who is on a journey stays away.
    table.hero(kWarrior)->ActiveState = DB::HeroData::kAway;
    // Without attack the monster can't kill anyone during the wait, so the checks below depend on
    // the restart alone.
    monster().setAD(0);
    party->restart(nullptr);
    pass(3);
    EXPECT_TRUE(knight().canBeHit());
    EXPECT_FALSE(comes.canBeHit());
    EXPECT_EQ(table.hero(kWarrior)->ActiveState, DB::HeroData::kAway);
}

TEST_F(Stages, ANewLevelStrikesHarderFromTheNextStageOn) {
    battle({hero()}, {mob(1000000, 0)});
    AutomationHero* const party = AutomationHero::create();
    stage->addComponent(party);
    // These are copies from before the new level, to compare with later.
    const BigInteger attack = knight().getAD(), health = knight().getMaxHP();
    DB::HeroData::get()->setLevel(knight().getID(), 50);
    pass(1);
    // The table already says level 50, but the hero in the fight keeps his old strength until
    // stageStart.
    EXPECT_EQ(knight().getAD(), attack);
    party->clearStage(nullptr);
    pass(3);
    events::post(events::stageStart);
    EXPECT_GT(knight().getAD(), attack);
    EXPECT_GT(knight().getMaxHP(), health);
}

class Sections : public Online {
protected:
    void SetUp() override {
        registerTables();
        Online::SetUp();
        logIn();
    }
};

TEST_F(Sections, WhoWantsABeginThatIsUnderWayGetsItsAnswer) {
    GameController::getInstance()->setPlayModeType(PlayModeType::Stage);
    const engine::Ref<engine::Node> ground = engine::Node::create();
    AutomationStage* const stages = AutomationStage::create();
    ground->addComponent(stages);
    int answers = 0;
    // The second and third call find the first request still open. They must not send another, yet
    // each callback has to be called.
    for (int i = 0; i < 3; ++i) stages->beginStagePlay([&answers] { ++answers; });
    // A null callback joins the same request and must be passed over when the answers are given.
    stages->beginStagePlay(nullptr);
    EXPECT_TRUE(frames::until([&] { return answers == 3; }));
    EXPECT_EQ(server_->count(56), 1);
    stages->beginStagePlay([&answers] { ++answers; });
    EXPECT_TRUE(frames::until([&] { return answers == 4; }));
    // The first begin was answered, so the later call sent a request of its own, the second in
    // all.
    EXPECT_EQ(server_->count(56), 2);
}

}  // namespace
