/*
 * Plays out the attacks of two skills, the search for a target, the share that a defence takes and
 * the rhythm of a monster's blows. Most tests put Fighters on the ground, start a skill with
 * onSkill() and let time run with pass(), because a blow lands some frames after its skill has
 * started. The Fighters record their hits and states, and the results are read from them. The
 * searches and the damage formula are called directly and need no time.
 */
#include "battle/BasicSkill.h"
#include "battle/DMGManager.h"
#include "battle/GameObjectCache.h"
#include "battle/MonsterSkill.h"
#include "skills/Ground.h"
#include "stats/StatController.h"

namespace {

constexpr int kDash = 1, kCast = 2;

class Attacks : public Ground {
protected:
    // The skill only gets a pointer to its owner, so the Fighter has to stay while the skill is
    // used. The caller owns the skill, and destroying it also cancels a blow that has not landed.
    std::unique_ptr<BasicSkill> skill(int id, GameObject& owner) {
        auto made = SkillFactory::create(id);
        made->setOwner(&owner);
        return made;
    }
};

}  // namespace

TEST_F(Attacks, ADashEndsBeforeTheTargetAndLeadsBack) {
    // A local name already hides the method of the same name in its own initializer, hence this->.
    Fighter &hero = this->hero().at(200, 380).attack(70), &mob = this->mob().at(600, 400).attack(9);
    const auto dash = skill(kDash, hero), bite = skill(kDash, mob);
    dash->onSkill();
    pass(0.25);
    // The dash stops 150 short of the target and takes over its height: 600 - 150 = 450, at y 400.
    // From the other side it is 200 + 150 = 350, at y 380.
    EXPECT_EQ(hero.position(), (engine::Vec2{450, 400}));
    EXPECT_EQ(mob.taken(), 70);
    EXPECT_EQ(hero.states, std::vector<std::string>{"attack"});
    pass(0.5);
    EXPECT_EQ(hero.position(), (engine::Vec2{200, 380}));

    bite->onSkill();
    pass(0.25);
    EXPECT_EQ(mob.position(), (engine::Vec2{350, 380}));
    EXPECT_EQ(hero.taken(), 9);
}

TEST_F(Attacks, ACastStrikesFromWhereOneStands) {
    Fighter &hero = this->hero().at(200, 380).attack(70), &mob = this->mob().at(600, 400);
    const auto cast = skill(kCast, hero);
    cast->onSkill();
    // After 0.1 s the blow has not landed, after 0.25 s in all it has; the exact moment between
    // them is left open.
    pass(0.1);
    EXPECT_TRUE(mob.hits.empty());
    pass(0.15);
    EXPECT_EQ(mob.taken(), 70);
    EXPECT_EQ(hero.position(), (engine::Vec2{200, 380}));
}

TEST_F(Attacks, NothingLandsOfABlowThatWasStoppedOrWhoseSkillIsGone) {
    Fighter &hero = this->hero().attack(70), &mob = this->mob();
    auto cast = skill(kCast, hero);
    cast->onSkill();
    // The first blow is stopped while its skill lives on, the second loses its skill altogether.
    // 0.3 s is longer than a cast needs to land, so a blow still under way would show.
    cast->stop();
    pass(0.3);
    cast->onSkill();
    cast.reset();
    pass(0.3);
    EXPECT_TRUE(mob.hits.empty());
}

TEST_F(Attacks, NobodyStrikesInAPauseOrWithoutATarget) {
    Fighter& hero = this->hero().attack(70);
    const auto cast = skill(kCast, hero);
    // No monster is there yet, so this attempt has no target, and the next one falls into the
    // pause. Neither is kept for later: 0.3 s after the game goes on there is still no state and
    // no hit.
    cast->onSkill();
    Fighter& mob = this->mob();
    GameController::getInstance()->pause();
    cast->onSkill();
    GameController::getInstance()->resume();
    pass(0.3);
    EXPECT_TRUE(hero.states.empty());
    EXPECT_TRUE(mob.hits.empty());
}

TEST_F(Attacks, LowerAggroIsAimedAtFirst) {
    const auto search = skill(kDash, hero());
    const auto aimedAt = [&] { return search->findAggroTarget(IdentityType::Monster); };
    // Without anyone to aim at, this search gives the cache's null object, while findMinHPTarget
    // gives nullptr.
    EXPECT_EQ(aimedAt(), GameObjectCache::getNullObject());
    Fighter& calm = mob().aggro(7);
    EXPECT_EQ(aimedAt(), &calm);
    mob().aggro(2);
    Fighter& loud = mob().aggro(1);
    // Twenty tries would show a choice that falls on another monster now and then.
    for (int i = 0; i < 20; ++i) EXPECT_EQ(aimedAt(), &loud);
    loud.set(object_flag::kDead);
    EXPECT_NE(aimedAt(), &loud);
}

TEST_F(Attacks, TheWeakestIsWhoHasTheLeastShareLeft) {
    const auto search = skill(kDash, hero());
    EXPECT_EQ(search->findMinHPTarget(IdentityType::Monster), nullptr);
    mob().hp(50, 50);
    // The shares are 50/50, 100/300 and 1/3. The last monster has the fewest points but the same
    // share as this one, so a comparison by points would pick the wrong one.
    Fighter& weak = mob().hp(100, 300);
    mob().hp(1, 3);  // no less: the earlier one counts
    EXPECT_EQ(search->findMinHPTarget(IdentityType::Monster), &weak);
}

TEST_F(Attacks, ADefenceTakesItsShareOfItsOwnElementAndOfPlainBlows) {
    using enum ElementType;
    const struct {
        ElementType attack, defence;
        int taken;
    } cases[] = {{Normal, Normal, 750},     {Normal, Magical, 750},  {Physical, Physical, 750},
                 {Physical, Magical, 1000}, {Magical, Normal, 1000}, {Magical, Magical, 750}};
    Fighter& hero = this->hero().attack(1000);
    for (const auto& each : cases) {
        Fighter& mob = this->mob();
        // 2500 of 10000 is a quarter, so 1000 becomes 750 where the defence counts. A Magical
        // defence also lowers a Normal attack, but a Normal defence leaves a Magical attack at
        // 1000.
        mob.getStat()->set(stat_kind::DR, 2500);
        hero.setAT(each.attack);
        mob.setDT(each.defence);
        DMGManager::getInstance()->damage(&hero, &mob);
        EXPECT_EQ(mob.taken(), each.taken)
            << static_cast<int>(each.attack) << " on " << static_cast<int>(each.defence);
    }
}

TEST_F(Attacks, AMonsterStrikesInItsRhythm) {
    // The interval is the distance below this basic value in ten-thousandths, divided by the
    // game's speed, but at least 2 s. 25000 gives 2.5 s; at double speed that would be 1.25 s and
    // becomes 2, just as the 1.8 s from 18000 do.
    const int basic = StatController::getInstance()->getBasicValue(stat_kind::AS).to_number();
    const struct {
        int faster;
        float speed, interval;
    } cases[] = {{basic - 25000, 1, 2.5f}, {basic - 25000, 2, 2}, {basic - 18000, 1, 2}};
    for (const auto& each : cases) {
        Fighter& mob = this->mob();
        mob.getStat()->set(stat_kind::AS, each.faster);
        // The speed has to be set before loadAttackSpeed(), which works it into the interval and
        // the first delay.
        GameController::getInstance()->setSpeedRate(each.speed);
        auto* rhythm = MonsterSkill::create();
        mob.addComponent(rhythm);
        rhythm->loadAttackSpeed();
        EXPECT_FLOAT_EQ(rhythm->getInterval(), each.interval);
        EXPECT_GE(rhythm->getFirstDelay(), 0.5f / each.speed);
        EXPECT_LE(rhythm->getFirstDelay(), (0.5f + static_cast<float>(basic) / 10000) / each.speed);
    }
}

TEST_F(Attacks, AMonsterStrikesOnlyWhileItCanBeHit) {
    Fighter &hero = this->hero(), &mob = this->mob().attack(5);
    mob.setActiveSkill(kCast);
    auto* rhythm = MonsterSkill::create();
    mob.addComponent(rhythm);
    for (const char* message : {"load.skill", "load.speed"})
        rhythm->serialize(const_cast<char*>(message));
    // Fighters start out targetable, so the flag is taken away first. The same rhythm runs through
    // three stretches of 20 s: no blow, then two or more, then none after the monster's death.
    mob.clear(object_flag::kTargetable);
    pass(20);
    EXPECT_TRUE(hero.hits.empty());
    mob.set(object_flag::kTargetable);
    pass(20);
    EXPECT_GE(hero.hits.size(), 2u);
    const std::size_t before = hero.hits.size();
    mob.set(object_flag::kDead);
    pass(20);
    EXPECT_EQ(hero.hits.size(), before);
}
