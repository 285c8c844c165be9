/*
 * Runs blessings::valueAt over a table of stat rows and levels. Some rows add their growth once
 * per level to a basic value, the others scale a basic rate, and at level 0 the tested rows give
 * 0.
 */
#include "screens/party/Blessings.h"

#include <gtest/gtest.h>

#include "data/Records.h"
#include "stats/Stat.h"

// Some raise a basic value by points, the others grow by a share of their first level.
TEST(Blessings, GiveMoreWithEachLevel) {
    const auto stat = [](int kind, int value, int growth, const char* rate, int rateGrowth) {
        DB::TStatData row;
        row.StatType = static_cast<int16_t>(kind);
        row.BasicValue = value;
        row.BuildupValue = growth;
        row.BasicRate = rate;
        row.BuildupRate = rateGrowth;
        return row;
    };
    // ADR at level 2 gives 5 + 3 * 2 = 11; HPR at level 3 gives 10 + 5 * 3 = 25, counted in
    // tenths: 2.5. CR starts from 1000 / 100 = 10 and gains 500 / 10000 of that per level, so 10.5
    // at level 1 and 12 at level 4.
    const struct {
        DB::TStatData row;
        int level;
        float value;
    } cases[] = {
        {stat(stat_kind::ADR, 5, 3, "0", 0), 0, 0},
        {stat(stat_kind::ADR, 5, 3, "0", 0), 1, 8},
        {stat(stat_kind::ADR, 5, 3, "0", 0), 2, 11},
        {stat(stat_kind::HPR, 10, 5, "0", 0), 3, 2.5f},
        {stat(stat_kind::CR, 0, 0, "1000", 500), 0, 0},
        {stat(stat_kind::CR, 0, 0, "1000", 500), 1, 10.5f},
        {stat(stat_kind::CR, 0, 0, "1000", 500), 4, 12},
    };
    for (const auto& [row, level, value] : cases)
        EXPECT_FLOAT_EQ(blessings::valueAt(row, level), value)
            << "kind " << row.StatType << " at level " << level;
}
