// What can show on the ground besides fighters.
#include "battle/Battle.h"

#include "battle/BossSkillBar.h"
#include "battle/EffectObject.h"
#include "battle/StageEffect.h"

TEST_F(Battle, AMastersSkillBarShowsFromItsStartToItsEnd) {
    battle({}, {});
    auto* bar = BossSkillBar::create();
    stage->addChild(bar);
    bar->addShaderEffect();
    // An event without data must leave the bar as it is, hidden.
    bar->receiveEvent(nullptr);
    EXPECT_FALSE(bar->isVisible());
    const engine::ValueMap start = {{"Description", "start"}, {"Time", 1}};
    // One second is given: it still shows at 0.9 and is gone at 1.1.
    bar->receiveEvent(&start);
    pass(0.9);
    EXPECT_TRUE(bar->isVisible());
    pass(0.2);
    EXPECT_FALSE(bar->isVisible()) << "its time is over";
    bar->receiveEvent(&start);
    const engine::ValueMap end = {{"Description", "end"}};
    // The end comes before the second is over and hides the bar at once.
    bar->receiveEvent(&end);
    EXPECT_FALSE(bar->isVisible());
}

TEST_F(Battle, AnEffectShowsWhenItsNameIsCalled) {
    battle({}, {});
    // A name that belongs to something other than a stage effect gives null.
    EXPECT_FALSE(StageEffect::create("ScoreObject"));
    auto* steam = StageEffect::create("AngrySteamEffect");
    stage->addChild(steam);
    // Each effect hears the event, so it has to compare the name and ignore another's.
    events::post(events::showEffect, {{"Name", "RearBlastEffect"}});
    EXPECT_FALSE(steam->isVisible());
    events::post(events::showEffect, {{"Name", "AngrySteamEffect"}});
    EXPECT_TRUE(steam->isVisible());
}

TEST_F(Battle, PooledEffectsAreHandedOutOnceEach) {
    battle({}, {});
    EffectObjectCache& pools = *EffectObjectCache::getInstance();
    EXPECT_FALSE(pools.make("Spark")) << "nobody has brought it";
    EXPECT_FALSE(pools.getCacheObject("Spark"));
    // From here on make() knows the name; before, it gave null.
    EffectObjectFactory::makers().add("Spark", [] { return engine::create<EffectObject>(); });
    EffectObject* only = pools.make("Spark");
    EXPECT_EQ(pools.getCacheObject("Spark"), only);
    only->setInUse(true);
    // With its only object in use the pool gives null. It neither hands the object out twice nor
    // makes another.
    EXPECT_FALSE(pools.getCacheObject("Spark"));
}
