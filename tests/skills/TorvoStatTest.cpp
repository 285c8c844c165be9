#include "skills/TorvoStat.h"

#include "battle/GameObject.h"
#include "data/PInteger.h"
#include "tables/Content.h"
#include "stats/StatData.h"

namespace {

class TorvoStats : public Content {};

}  // namespace

TEST_F(TorvoStats, CountBasicValueAndItemsUpToTheirEnds) {
    using namespace stat_kind;
    const struct {
        int kind, basic, rate;
        float value;
    } cases[] = {{DR, 7000, 2000, 80}, {AS, 0, 0, 4},         {AS, 0, 15000, 3},
                 {AS, 0, 4000, 3.6f},  {CR, 9000, 2000, 100}, {CD, 15000, 500, 155},
                 {SC, 77, 25000, 2},   {SC, 0, 5000, 0.5f},   {SD, 100, 50, 150}};
    for (const auto& each : cases) {
        DB::TStatData row;
        (each.kind == CD ? row.BasicRate = each.basic : row.BasicValue = each.basic);
        const auto stat = TorvoStatFactory::create(each.kind, &row);
        stat->addStatValue("Weapon", each.rate);
        stat->addStatValue("weapon", 100000);  // no source
        stat->setBasicStat(nullptr);
        EXPECT_FLOAT_EQ(stat->getStatValue().asFloat(), each.value) << each.kind;
    }
}

TEST_F(TorvoStats, AttackGrowsWithItsOwner) {
    DB::TStatData row;
    row.BasicValue = 10;
    const auto stat = TorvoStatFactory::create(stat_kind::AD, &row);
    auto* owner = engine::create<GameObject>();
    owner->setLevel(5);
    stat->setOwner(owner);
    stat->addStatValue("Artifact", 2550);
    EXPECT_EQ(stat->getStatValue().asString(), "1");
    stat->setBasicStat(nullptr);
    const BigInteger grown = (DB::StatData::get()->heroFactor(5) + BigInteger(5)) * 10;
    EXPECT_EQ(stat->getStatValue().asString(), (grown + grown * 25 / 100).to_string());
}

TEST(SmallNumbers, DivideLikeBigOnesButNeverThrow) {
    const struct {
        int a, b, quotient, remainder;
    } cases[] = {{-7, 2, -3, -1}, {7, -2, -3, -1}, {7, 0, 0, 7},
                 {-7, 0, 0, -7},  {6, -3, -2, 0},  {0, 5, 0, 0}};
    for (const auto& each : cases) {
        EXPECT_EQ(PInteger(each.a) / PInteger(each.b), PInteger(each.quotient));
        EXPECT_EQ(PInteger(each.a) % PInteger(each.b), PInteger(each.remainder));
    }
    EXPECT_EQ(PInteger("-42x").to_string(), "-42");
    EXPECT_EQ(PInteger(2147483647) + PInteger(1), PInteger(2147483647));
}
