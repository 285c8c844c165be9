// Blows and bars, worked out by hand.
#include "battle/Battle.h"

#include "battle/HPBar.h"
#include "engine/draw/Label.h"

namespace {

using enum ElementType;

TEST_F(Battle, DefenceCountsAgainstItsOwnElementAndAgainstPlainBlows) {
    struct {
        ElementType attack, defence;
        int reduction, ad, taken;
    } const cases[] = {
        {Normal, Normal, 2500, 1000, 750},      // plain
        {Normal, Magical, 2500, 1000, 750},     // plain, against any defence
        {Magical, Magical, 2500, 1000, 750},    // resisted
        {Physical, Magical, 2500, 1000, 1000},  // slips past
        {Normal, Normal, 3000, 3, 3},           // less than one is nothing
        {Normal, Normal, 12000, 1000, 0},       // never heals
    };
    battle({hero()}, {mob(1000000)});
    knight().getStat()->set(stat_kind::CR, 0);
    for (const auto& c : cases) {
        knight().setAT(c.attack);
        monster().setDT(c.defence);
        monster().getStat()->set(stat_kind::DR, c.reduction);
        monster().setHP(100000);
        strike(knight(), monster(), c.ad);
        EXPECT_EQ(monster().getHP(), BigInteger(100000 - c.taken))
            << static_cast<int>(c.attack) << " " << static_cast<int>(c.defence) << " "
            << c.reduction;
    }
}

TEST_F(Battle, ShieldsTakeACriticalHitOldestFirst) {
    battle({hero()}, {mob()});
    const BigInteger full = knight().getMaxHP();
    monster().setAT(Physical);  // slips past his defence
    knight().setDT(Magical);
    monster().getStat()->set(stat_kind::CR, 10000);
    monster().getStat()->setCD(15000);
    MobObject& giver = come(mob());
    giver.setID(1), giver.setAD(100);
    knight().shield(giver);
    giver.setID(2), giver.setAD(50);
    knight().shield(giver);

    strike(monster(), knight(), 80);  // 120: the first shield and 20 of the second
    EXPECT_EQ(knight().getHP(), full);
    giver.setID(2), giver.setAD(40);
    knight().shield(giver);           // a renewed one replaces, and doesn't add
    strike(monster(), knight(), 40);  // 60: 40 and 20 more
    EXPECT_EQ(knight().getHP(), full - 20);
    strike(monster(), knight(), 10);
    EXPECT_EQ(knight().getHP(), full - 35);
}

TEST_F(Battle, ATapIsDoubleAndCriticalInFeverTime) {
    battle({hero()}, {mob(10000)});
    monster().getStat()->set(stat_kind::DR, 5000);
    GameObject& tap = *GameObjectCache::getInstance()->getCacheObject("TapSkillObject");
    strike(tap, monster(), 100);  // no defence counts
    EXPECT_EQ(monster().getHP(), BigInteger(9900));
    events::post(events::weakTimeStart);
    strike(tap, monster(), 100);
    EXPECT_EQ(monster().getHP(), BigInteger(9700));
    events::post(events::weakTimeEnd);
    strike(tap, monster(), 100);
    EXPECT_EQ(monster().getHP(), BigInteger(9600));
}

TEST_F(Battle, ANumberTellsWhoWasHitByWhatAndHowHard) {
    battle({hero()}, {mob(1000000)});
    GameController::getInstance()->pause();
    using enum ScoreObject::ScoreType;
    const struct {
        ScoreObject::ScoreType type;
        bool critical, resisted;
        engine::Color4 color;
        float size;
    } cases[] = {
        {OnMonster, false, false, {255, 255, 255}, 32}, {OnMonster, true, true, {205, 0, 0}, 36},
        {OnHero, false, true, {165, 0, 0}, 28},         {OnHero, true, false, {235, 0, 0}, 44},
        {Tap, false, false, {186, 133, 225}, 28},       {Tap, true, false, {166, 113, 205}, 40},
        {Skill13, false, true, {165, 106, 19}, 36},     {Skill16, true, false, {235, 176, 89}, 36},
    };
    for (const auto& c : cases) {
        auto* number = dynamic_cast<ScoreObject*>(
            GameObjectCache::getInstance()->getCacheObject("ScoreObject"));
        ASSERT_TRUE(number);
        number->showDamage(monster(), 1234, c.type, c.critical, c.resisted);
        const auto* label = dynamic_cast<engine::Label*>(number->children().front().get());
        EXPECT_EQ(label->textColor(), c.color) << static_cast<int>(c.type);
        EXPECT_EQ(label->fontSize(), c.size) << static_cast<int>(c.type);
    }
}

TEST_F(Battle, NumbersOfOneSkillComeOneAfterTheOther) {
    battle({hero()}, {mob(1000000)});
    GameController::getInstance()->pause();
    for (int hit = 0; hit < 3; ++hit) strike(knight(), monster(), 100);
    const auto shown = [] {
        int count = 0;
        for (GameObject* number : GameObjectCache::getInstance()->getObjectList("ScoreObject"))
            count += !number->isFree() && number->children().front()->opacity() > 0;
        return count;
    };
    EXPECT_EQ(shown(), 1);
    pass(0.07);
    EXPECT_EQ(shown(), 2);
    pass(0.07);
    EXPECT_EQ(shown(), 3);
}

TEST_F(Battle, ABarShowsSomethingAsLongAsSomebodyLives) {
    battle({hero()}, {mob(1000000)});
    HPBar* bar = nullptr;
    for (const auto& child : monster().children())
        if (auto* found = dynamic_cast<HPBar*>(child.get())) bar = found;
    ASSERT_TRUE(bar);
    const struct {
        BigInteger now, full;
        int percent;
    } cases[] = {
        {1, 3, 34},
        {1, 1000000, 1},
        {0, 5, 0},
        {0, 0, 0},
        {BigInteger("5" + std::string(400, '0')), BigInteger("1" + std::string(401, '0')), 50}};
    for (const auto& c : cases) {
        bar->setHPBar(c.now, c.full);
        EXPECT_EQ(bar->getPercent(), c.percent) << c.now << " of " << c.full;
    }
}

TEST_F(Battle, HitsWithinASecondAddUpOverAMonster) {
    battle({hero()}, {mob(1000000)});
    const auto shown = [this]() -> std::string {
        std::string text;
        const std::function<void(engine::Node*)> look = [&](engine::Node* node) {
            if (auto* label = dynamic_cast<engine::Label*>(node); label && label->isVisible())
                text = label->text();
            for (const auto& child : node->children()) look(child);
        };
        for (const auto& child : monster().children())
            if (dynamic_cast<HPBar*>(child.get())) look(child);
        return text;
    };
    knight().getStat()->set(stat_kind::CR, 0);
    GameController::getInstance()->pause();  // nobody else strikes
    strike(knight(), monster(), 100);
    pass(0.5);
    strike(knight(), monster(), 250);
    EXPECT_EQ(shown(), "350");
    pass(1.1);
    EXPECT_EQ(shown(), "");
    strike(knight(), monster(), 7);
    EXPECT_EQ(shown(), "7");
}

}  // namespace
