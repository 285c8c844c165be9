/*
 * Checks the heroes' own skills: whom they reach, how strong they are and how some of them help
 * their side. A skill takes its rate from the table row for the hero's id, build-up and slot, so
 * the tests change those rows and then call onSkill(). That call works out the strength and shows
 * the skill object; the hits, heals or shields arrive while pass() runs and are read from the
 * Fighters.
 */
#include "skills/Ground.h"
#include "skills/HeroSkill.h"
#include "skills/SkillObject.h"
#include "tables/HeroData.h"
#include "tables/SkillData.h"

namespace {

class HeroSkills : public Ground {
protected:
    // A skill as its hero's slot launches it. It deals two and a half times his attack.
    std::unique_ptr<BasicSkill> skillOf(int id, Fighter*& owner) {
        // Looks through twelve heroes and two slots for the row that launches this skill. A skill
        // that no row names gives nullptr and leaves owner as it was.
        for (int hero = 10100001; hero <= 10100012; ++hero)
            for (int slot = 0; slot <= 1; ++slot) {
                DB::THeroActiveSkill* row = DB::SkillData::get()->heroSkill(hero, 0, slot);
                if (!row || row->ActiveSkillID != id) continue;
                row->DamageRate = 2.5f;
                // The slot has to be the hero's chosen one, because a skill does not take over new
                // values while the other slot is chosen.
                DB::HeroData::get()->hero(hero)->SkillSlotNum = slot;
                owner = &this->hero(hero).attack(1000);
                // Id and owner are set before initalize(), and the rate and the slot above are in
                // place by then as well.
                auto skill = SkillFactory::create(id);
                skill->setID(id);
                skill->setOwner(owner);
                skill->initalize();
                return skill;
            }
        return nullptr;
    }
};

}  // namespace

// Three monsters: two on the upper line, and the one below whom everybody attacks first.
TEST_F(HeroSkills, EachReachesThoseItIsMeantFor) {
    enum Reach { First, All, OneLine };
    const struct {
        int id;
        Reach reach;
    } cases[] = {{11000101, First}, {11000201, All},     {11000301, First},   {11000401, First},
                 {11000501, First}, {11000601, All},     {11000701, All},     {11000801, OneLine},
                 {11000901, All},   {11001001, OneLine}, {11001101, OneLine}, {11001201, First}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.id);
        Fighter* hero = nullptr;
        const auto skill = skillOf(each.id, hero);
        ASSERT_TRUE(skill);
        Fighter &low = mob().line(GameObject::Bottom).aggro(0).at(500, 400),
                &high1 = mob().line(GameObject::Top).aggro(1).at(500, 500),
                &high2 = mob().line(GameObject::Top).aggro(1).at(600, 500);
        // A hit is worth 1000 * 2.5 = 2500. First must strike only the low one, All all three, and
        // OneLine one whole line, whichever it is.
        skill->onSkill(hero);
        pass(1.5);
        const bool isLow = low.taken() == 2500, isHigh = high1.taken() == 2500;
        EXPECT_EQ(high1.taken(), high2.taken());
        EXPECT_TRUE(isLow || low.taken() == 0);
        EXPECT_TRUE(isHigh || high1.taken() == 0);
        EXPECT_EQ(isLow && isHigh, each.reach == All);
        EXPECT_TRUE(isLow || each.reach == OneLine);
        EXPECT_TRUE(isLow || isHigh);
        // The next skill needs an empty ground, or the monsters left from this case would draw its
        // blows.
        for (Fighter* gone : {hero, &low, &high1, &high2}) gone->removeFromParent();
    }
}

TEST_F(HeroSkills, StrengthIsRoundedInSinglePrecisionAndIsAtLeastOne) {
    Fighter* hero = nullptr;
    const auto skill = skillOf(11000101, hero);
    // The row is changed in place, and the next onSkill() must use the new rate without a reload.
    auto* row = const_cast<DB::THeroActiveSkill*>(skill->getTargetActiveSkill());
    const struct {
        int attack, skillDamage;
        float rate;
        int strength;
    } cases[] = {{1000, 10000, 2.5f, 2500},
                 {1000, 12345, 1.3f, 1600},
                 {3, 10000, 0.3f, 1},
                 {1000, 0, 2.5f, 1}};
    // 1000 * 1.2345 * 1.3 is 1604.85, yet 1600 is expected, so rounding happens on the way and not
    // just at the end. The last two cases give 0.9 and 0, and both become 1.
    for (const auto& each : cases) {
        hero->attack(each.attack).getStat()->setSD(each.skillDamage);
        row->DamageRate = each.rate;
        skill->onSkill(hero);
        EXPECT_EQ(static_cast<HeroSkill&>(*skill).getSkillObject()->getBaseDamage(), each.strength);
    }
    // For a stranger the strength stays.
    hero->attack(1000000);
    // The skill belongs to the hero, so a call for a monster must not work out a new strength: it
    // stays at the 1 of the last case, in spite of the hero's attack of a million.
    skill->onSkill(&mob());
    EXPECT_EQ(static_cast<HeroSkill&>(*skill).getSkillObject()->getBaseDamage(), 1);
}

// The player chooses the hero's other skill, builds him up, and comes back to the first.
TEST_F(HeroSkills, EachKeepsItsOwnStrengthAndGrowsWithTheHero) {
    Fighter* hero = nullptr;
    const auto skill = skillOf(11000101, hero);
    DB::SkillData* const table = DB::SkillData::get();
    DB::THeroData* const row = DB::HeroData::get()->hero(hero->getID());
    const auto strength = [&] {
        skill->onSkill(hero);
        return static_cast<HeroSkill&>(*skill).getSkillObject()->getBaseDamage();
    };
    EXPECT_EQ(strength(), 2500);
    row->BuildUp = 30;
    row->SkillSlotNum = 1;
    table->heroSkill(row->Id, 30, 1)->DamageRate = 9;
    // The row of slot 1 must not reach the skill of slot 0, or the strength would be 1000 * 9 =
    // 9000.
    skill->reload(table->heroSkill(row->Id, 30, 1));
    EXPECT_EQ(strength(), 2500);
    row->SkillSlotNum = 0;
    table->heroSkill(row->Id, 30, 0)->DamageRate = 5;
    // Back on slot 0 the skill finds the row for build-up 30 without another reload: 1000 * 5 =
    // 5000.
    EXPECT_EQ(strength(), 5000);
}

TEST_F(HeroSkills, WithoutAnyoneToHitItOnlyShows) {
    // One skill of each reach: the first target, all of them and one line. The skill object must
    // show and hide again even if there is nobody to strike.
    for (int id : {11000101, 11000201, 11000801}) {
        Fighter* hero = nullptr;
        const auto skill = skillOf(id, hero);
        skill->onSkill(hero);
        EXPECT_TRUE(static_cast<HeroSkill&>(*skill).getSkillObject()->isVisible());
        pass(1.5);
        EXPECT_FALSE(static_cast<HeroSkill&>(*skill).getSkillObject()->isVisible());
    }
}

TEST_F(HeroSkills, SomeHelpTheirOwnSide) {
    const struct {
        const char* name;
        int weak, strong;
        bool shields;
    } cases[] = {{"CampFire", 2500, 2500, false},
                 {"HealOfFire", 2500, 0, false},
                 {"HolyGround", 2500, 2500, true},
                 {"HolyShield", 0, 2500, true}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        // The caster has 9 of 10 points and the lower aggro, his friend 1 of 10. A heal for one
        // therefore goes to the friend, and a shield for one to the caster.
        Fighter &strong = hero(10100001).attack(1000).hp(9, 10).aggro(0),
                &weak = hero(10100002).hp(1, 10).aggro(1);
        const auto kinds = HeroSkill::kinds();
        const auto kind = std::find_if(kinds.begin(), kinds.end(), [&](const auto& one) {
            return std::string(one.name) == each.name;
        });
        ASSERT_NE(kind, kinds.end());
        // This is the row of the caster's own id, set before initalize(). With his attack of 1000
        // it gives 2500, the amount expected of heals and shields alike.
        DB::SkillData::get()->heroSkill(10100001, 0, 0)->DamageRate = 2.5f;
        HeroSkill skill(*kind);
        skill.setOwner(&strong);
        skill.initalize();
        skill.onSkill(&strong);
        pass(1.5);
        const auto sum = [&](const Fighter& one) {
            BigInteger all;
            for (const BigInteger& part : each.shields ? one.shields : one.healed) all += part;
            return all;
        };
        EXPECT_EQ(sum(weak), each.weak);
        EXPECT_EQ(sum(strong), each.strong);
        EXPECT_TRUE(weak.hits.empty());
        weak.removeFromParent();
        strong.removeFromParent();
    }
}
