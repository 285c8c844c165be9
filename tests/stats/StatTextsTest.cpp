#include <gtest/gtest.h>

#include "stats/GetLocaleStat.h"
#include "stats/GetStatInfo.h"
#include "stats/StatController.h"

namespace {

DB::TStatData row(int kind, const char* amount = "0", int growth = 0) {
    DB::TStatData row;
    row.StatType = static_cast<int16_t>(kind);
    row.BasicRate = BigInteger(amount);
    row.BuildupRate = growth;
    return row;
}

}  // namespace

TEST(StatTexts, ARowGrowsWithTheBuildLevel) {
    const GetStatInfo& texts = *GetStatInfo::getInstance();
    const DB::TStatData thousand = row(stat_kind::AD, "1000", 500), little = row(1, "7", 1);
    EXPECT_EQ(texts.getTotalStat(&thousand, 3), BigInteger(1150));
    EXPECT_EQ(texts.getTotalStat(&thousand, 0), BigInteger(1000));
    EXPECT_EQ(texts.getTotalStat(&little, 1), BigInteger(7));
}

TEST(StatTexts, AValueReadsAsItsKindDoes) {
    struct Case {
        int kind;
        int value;
        const char *plain, *added;
    };
    const Case cases[] = {
        {stat_kind::AD, 1234, "12%", "+ 12%"},
        {stat_kind::AD, -5, "0%", "+ 0%"},
        {stat_kind::DR, 1250, "12.50%", "+ 12.50%"},
        {stat_kind::DR, 0, "0.00%", "+ 0.00%"},
        {stat_kind::AS, 10050, "1.00%", "+ 1.00%"},
        {stat_kind::SC, 10050, "-1.00s", "- 1.0050s"},
        {stat_kind::SC, 250, "-0.02s", "- 0.0250s"},
        {12, 5, "", ""},
        {22, 5, "", "+ 5"},
    };
    const GetStatInfo& texts = *GetStatInfo::getInstance();
    for (const Case& each : cases) {
        const DB::TStatData kind = row(each.kind);
        EXPECT_EQ(texts.getStrStatBasic(&kind, each.value), each.plain) << each.kind;
        EXPECT_EQ(texts.getStrAddStat(each.kind, each.value), each.added) << each.kind;
    }
}

TEST(StatTexts, TheTimeBetweenAttacksIsWhatSpeedLeavesOfTheBasicOne) {
    StatController::getInstance()->registerBasicValue(stat_kind::AS, 1, 10000);
    Stat stats;
    stats.set(stat_kind::AS, 2500);
    stats.set(stat_kind::DR, 1250);
    stats.setCD(15000);
    EXPECT_EQ(GetLocaleStat::getStrStatBasic(stat_kind::AS, stats), "0.75s");
    EXPECT_EQ(GetLocaleStat::getStrStatBasic(stat_kind::DR, stats), "12.50%");
    EXPECT_EQ(GetLocaleStat::getStrStatBasic(stat_kind::CD, stats), "150.0%");
    EXPECT_EQ(GetLocaleStat::getStrStatBasic(stat_kind::SC, stats), "");
}

// Where a language has no pattern of its own, its id is the pattern; two of the nine save time.
TEST(StatTexts, ThePartysStatsCountInTheTablesUnits) {
    const GetStatInfo& texts = *GetStatInfo::getInstance();
    EXPECT_EQ(texts.getStrGlobalStatUpgrade(32701001, 12.5f, 3), "+12.5%");
    EXPECT_EQ(texts.getStrGlobalStatUpgrade(32707001, 150.0f, 3), "-1.50s");
    EXPECT_EQ(texts.getStrGlobalStatName(12345, 3), "");
}
