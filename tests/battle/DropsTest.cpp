// What monsters leave behind.
#include "app/TimeManager.h"
#include "battle/Battle.h"
#include "battle/CoinController.h"
#include "battle/Drops.h"
#include "tables/BuffData.h"
#include "tables/PassiveItemData.h"

namespace {

// Both the stat container and the passive item's row are found by this number.
constexpr int kCoinBonus = 32709001;

int inTheAir(const Stage& stage, const char* picture) {
    int count = 0;
    for (const auto& child : stage.children())
        if (auto* item = dynamic_cast<ItemObject*>(child.get()))
            count += item->isInPlay() &&
                     item->children().front()->describe().find(picture) != std::string::npos;
    return count;
}

}  // namespace

TEST_F(Battle, CoinsGrowWithThePlayersBonusInWholePercents) {
    DB::TStatData row;
    row.StatType = stat_kind::CC;
    StatContainer* source = StatController::getInstance()->getStatContainer(kCoinBonus);
    ASSERT_TRUE(source);
    source->removeAll();
    // The container keeps the address and not a copy: the loop below only changes the row, and the
    // results follow.
    source->addStatData(&row);
    DB::TPassiveItemData* passive = DB::PassiveItemData::get()->item(kCoinBonus);
    const struct {
        int percent, growth;
        int16_t build;
        int coins;
    } cases[] = {
        {500, 1000, 3, 1060}, {1000, 500, 1, 1100}, {250, 2000, 10, 1070},
        {1000, 0, 5, 1100},   {1000, 500, 0, 1000},  // without a level the percents don't count
                                                     // either
    };
    // Rates are in ten-thousandths, and growth counts from the second level on. In the first case
    // 500 grows by a tenth for each of two levels to 600, which is 6 percent: 1000 becomes 1060.
    // In the third, 250 * (1 + 0.2 * 9) = 700 gives 1070.
    for (const auto& each : cases) {
        row.BasicRate = each.percent;
        row.BuildupRate = each.growth;
        passive->BuildUp = each.build;
        EXPECT_EQ(CoinController::getDropCoin(1000, true), each.coins);
    }
    // A market day is some levels more, but not for who was away.
    row.BasicRate = 1000;
    row.BuildupRate = 500;
    DB::TEventBuffData* market = DB::EventBuffData::get()->ofDay(0);
    // Today's weekday, so that the market is open whenever the test runs. The item is still at
    // level 0 from the last case, and the one level of the market alone brings the 10 percent.
    market->ExcuteDay = TimeManager::getInstance()->getWeekDay();
    market->BuffBuildUp = 1;
    EXPECT_EQ(CoinController::getDropCoin(1000, false), 1100);
    EXPECT_EQ(CoinController::getDropCoin(1000, true), 1000);
}

TEST_F(Battle, CoinsAreThePlayersWhetherTheyShowOrNot) {
    battle({hero()}, {mob(1000000000)});  // it outlives the test
    stage->addComponent(CoinSpawner::create());
    GameController& game = *GameController::getInstance();
    DropItemComponent drop;
    monster().setCoin(7);
    for (int i = 0; i < 15; ++i) drop.serialize(&monster());
    pass(0.1);
    // The pictures stop at 20, but the money counts each drop: 15 * 7 = 105.
    EXPECT_EQ(inTheAir(*stage, "icon_drop_coin"), 20);
    EXPECT_EQ(game.getCoin(), 15 * 7);
    pass(5);
    EXPECT_EQ(inTheAir(*stage, "icon_drop_coin"), 0);
    // In this mode a death brings neither pictures nor money, so the sum stays at 105.
    game.setPlayModeType(PlayModeType::Boss);
    strike(knight(), monster(), 2000000000);
    EXPECT_TRUE(monster().has(object_flag::kDead));
    pass(0.1);
    EXPECT_EQ(inTheAir(*stage, "icon_drop_coin"), 0);
    EXPECT_EQ(game.getCoin(), 15 * 7);
}

TEST_F(Battle, AKeyJumpsOutFadesAndCanJumpAgain) {
    battle({hero()}, {mob()});
    stage->addComponent(DungeonKeySpawner::create());
    GameObject* const beaten = &monster();
    for (int round = 0; round < 2; ++round) {
        // Four are asked for and three appear. The second round shows that those three are free
        // again once they have faded, about a second and a half after the jump.
        for (int i = 0; i < 4; ++i) events::post(events::dropDungeonKey, beaten);
        EXPECT_EQ(inTheAir(*stage, "icon_key"), 3);
        pass(1.4);
        EXPECT_EQ(inTheAir(*stage, "icon_key"), 3);
        pass(0.2);
        EXPECT_EQ(inTheAir(*stage, "icon_key"), 0);
    }
}
