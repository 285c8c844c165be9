// Numbers that a player sees on his heroes.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <deque>

#include "Content.h"
#include "stats/ItemStat.h"
#include "stats/StatController.h"

namespace {

namespace kind = stat_kind;

const DB::TStatData* row(int type, const char* rate, int basic = 0, int growth = 0) {
    static std::deque<DB::TStatData> rows;  // like the table's, they stay
    DB::TStatData* row = &rows.emplace_back();
    row->StatType = static_cast<int16_t>(type);
    row->BasicRate = BigInteger(rate);
    row->BasicValue = basic;
    row->BuildupRate = growth;
    return row;
}

}  // namespace

TEST(Stats, CombatPower) {
    struct {
        const char *ad, *cd, *sd, *hp;
        int as, cr, sc, dr;
        const char* power;
    } const cases[] = {
        {"123456", "15000", "5000", "500000", 1000, 500, 2000, 100, "10763"},
        {"100000", "20000", "0", "1000000", 0, 0, 0, 0, "2000"},
        {"0", "0", "0", "0", 0, 0, 0, 0, "0"},
    };
    for (const auto& each : cases) {
        Stat total;
        total.setAD(BigInteger(each.ad));
        total.setCD(BigInteger(each.cd));
        total.setSD(BigInteger(each.sd));
        total.setHP(BigInteger(each.hp));
        total.set(kind::AS, each.as);
        total.set(kind::CR, each.cr);
        total.set(kind::SC, each.sc);
        total.set(kind::DR, each.dr);
        EXPECT_EQ(StatController::getCombatPower(total).to_string(), each.power);
    }
    // What is above the limits of speed and cool-down does not count.
    Stat fast, faster;
    for (Stat* total : {&fast, &faster}) {
        total->setAD(BigInteger(1'000'000));
        total->setHP(BigInteger(1'000'000));
    }
    fast.set(kind::AS, 20000);
    fast.set(kind::SC, 40000);
    faster.set(kind::AS, 30000);
    faster.set(kind::SC, 50000);
    EXPECT_EQ(StatController::getCombatPower(fast), StatController::getCombatPower(faster));
    faster.set(kind::AS, 30000 - 11000);
    EXPECT_EQ(faster.getAS(), 19000);
}

TEST(Stats, ContainersKeepOneOfEachKindAndGrow) {
    StatContainer container(5);
    container.addStatData(row(kind::AD, "2500", 0, 100));
    container.addStatData(row(kind::AD, "9999"));
    container.addStatData(row(kind::CR, "0", 0, 100));
    container.addStatData(row(kind::AS, "30", 0, 0));
    ASSERT_EQ(container.getSize(), 3);
    const auto value = [&](std::size_t place) {
        return container.getStatArray()[place]->getValue().to_string();
    };
    container.updateStatBuild(3);
    EXPECT_EQ(value(0), "2575");
    EXPECT_EQ(value(1), "0");
    container.updateStatBuild(0);
    EXPECT_EQ(value(0), "0");
    container.removeStatData(row(kind::CR, "1"));
    EXPECT_EQ(container.getSize(), 2);
    container.setContainerType(1);
    container.setContainerType(2);
    EXPECT_EQ(container.getContainerType(), 3);
}

TEST(Stats, TheLastBasicValueOfAKindCounts) {
    StatController& stats = *StatController::getInstance();
    stats.registerBasicValue(1, 100, 50);
    stats.registerBasicValue(1, 200, 80);
    EXPECT_EQ(stats.getBasicValue(1).to_string(), "50");
    stats.addBasicValue(1, 300, 90);
    EXPECT_EQ(stats.getBasicValue(1).to_string(), "90");
    stats.removeBasicValue(1, 300);
    EXPECT_EQ(stats.getBasicValue(1).to_string(), "50");
    EXPECT_EQ(stats.getBasicValue(9).to_string(), "0");
    stats.setRateStatValue(14, 7, 30);
    stats.setRateStatValue(14, 7, 45);
    ASSERT_EQ(stats.getRateStatValueListByType(14).size(), 1u);
    EXPECT_EQ(stats.getRateStatValueListByType(14)[0].value, 45);

    EXPECT_TRUE(stats.getStatContainer(1));
    StatContainer* first = stats.addStatContainer(77);
    EXPECT_EQ(stats.addStatContainer(77, 7), first);
    EXPECT_EQ(stats.getStatContainer(77)->getTargetID(), 0);
    stats.updateContainerBuild(4711, 3);  // there is none
}

TEST_F(Content, StatsReachThoseTheyAreAimedAt) {
    StatController& stats = *StatController::getInstance();
    const auto source = [&](int id, int target, int type, const char* rate) {
        StatContainer* container = stats.addStatContainer(id, target);
        container->setContainerType(type);
        container->addStatData(row(kind::DR, rate));
        container->updateStatBuild(1);
    };
    source(501, 501, StatContainer::kOwner, "1");
    source(502, 501, 0, "10");                        // his weapon
    source(503, 999, 0, "100");                       // another's
    source(504, 0, 0, "1000");                        // everybody's
    source(505, 0, StatContainer::kOutside, "9000");  // the game's
    stats.applyToTarget(501);
    EXPECT_EQ(stats.getFinalStat(501).getDR(), 1011);
}

TEST(Stats, OfAnItemAddUp) {
    ItemStat stats;
    const auto add = [&](int type, const char* rate, int growth, int build) {
        auto* own = new DB::TStatData(*row(type, rate, 0, growth));
        own->ItemBuild = static_cast<int16_t>(build);
        stats.addStat("key", own);
    };
    add(1, "200", 1000, 5);
    add(1, "150", 0, 3);
    add(2, "77", 0, 1);
    EXPECT_EQ(stats.getStat(1).asString(), "450");
    EXPECT_EQ(stats.getStat(3).asString(), "0");
}
