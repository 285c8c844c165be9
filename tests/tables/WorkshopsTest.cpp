/*
 * Checks how the workshops' table counts finished goods, predicts output and times the next load.
 * Each test writes load size, duration and begin time straight into the rows of zones 2 and 8,
 * then asks the table about keys. Those rows and the current zone are shared state, so SetUp puts
 * the player in zone 9 first, with both workshops behind him.
 */
#include "app/Ids.h"
#include "app/PlayDataManager.h"
#include "app/TimeManager.h"
#include "tables/Content.h"
#include "tables/ResFactoryData.h"

namespace {

constexpr int kKeys = property::kDungeonKey, kHour = 3600;

class Workshops : public Content {
protected:
    void SetUp() override {
        Content::SetUp();
        PlayDataManager::getInstance()->setCurrentZone(9);
        now_ = static_cast<int>(TimeManager::getInstance()->getTimeStamp());
    }
    // In zones 2 and 8 keys are made.
    DB::TFactoryData& workshop(int zone, int quantity, int seconds, int begun, int stored) {
        // This is the table's own row: later writes through the returned reference count too, and
        // a second call for the same zone overwrites the first.
        DB::TFactoryData& factory = *table().factory(50110000 + zone);
        EXPECT_EQ(factory.RewardCategory, kKeys);
        factory.Quantity = static_cast<int16_t>(quantity);
        factory.ProductionTime = seconds;
        factory.ProductTime = begun;
        factory.StoredQuantity = static_cast<int16_t>(stored);
        return factory;
    }
    static DB::ResFactoryData& table() { return *DB::ResFactoryData::get(); }
    int now_ = 0;
};

}  // namespace

TEST_F(Workshops, ShelvesFillWithWholeLoadsUpToTheirLimit) {
    // 5400 seconds at 3600 a load give one whole load of 5. Stores of 800 and 800 stop at 1000,
    // and 30000 pieces times 1,000,000 loads is more than 32 bits hold.
    const struct {
        int quantity, seconds, begun, stored, others, count;
    } cases[] = {
        {5, kHour, now_ - 5400, 0, 0, 5},          // and half a load
        {5, kHour, now_ + 60, 3, 0, 3},            // the server's clock was set back
        {1, kHour, now_, 800, 800, 1000},          // all workshops share one store
        {30000, 1, now_ - 1'000'000, 0, 0, 1000},  // no matter how long he was away
        {5, kHour, 0, 7, 0, 7},                    // not begun: nothing since 1970
        {5, 0, now_ - 5400, 7, 0, 7},              // it makes nothing
    };
    for (const auto& each : cases) {
        workshop(2, each.quantity, each.seconds, each.begun, each.stored);
        // Not begun, so zone 8 adds just what it has stored.
        workshop(8, 1, kHour, 0, each.others);
        // Counting again must not credit the same loads twice.
        for (const char* time : {"first", "second"})
            EXPECT_EQ(table().countStored(kKeys), each.count)
                << each.quantity << " in " << each.seconds << ", counted the " << time << " time";
    }
}

TEST_F(Workshops, TellWhatZonesBehindThePlayerMake) {
    workshop(2, 10, 1800, now_, 0);
    workshop(8, 7, kHour, now_, 0);
    const auto output = [](int seconds) { return table().outputOf(kKeys, seconds).quantity; };
    // 10 per 1800 seconds are 20 an hour, plus 7 from zone 8.
    EXPECT_EQ(output(kHour), 27);
    EXPECT_EQ(output(24 * kHour), 648);
    PlayDataManager::getInstance()->setCurrentZone(8);
    // The zone the player stands in does not count, which leaves zone 2.
    EXPECT_EQ(table().outputOf(kKeys, kHour).factories, 1);
    EXPECT_EQ(output(kHour), 20);
}

TEST_F(Workshops, CountDownToTheNextPiece) {
    DB::TFactoryData& factory = workshop(2, 1, kHour, now_ - 5400, 0);
    // 5400 % 3600 = 1800 seconds of the second load are gone, so 1800 remain.
    EXPECT_EQ(table().secondsLeft(factory), 1800);
    table().countStored(kKeys);  // the load under way goes on
    EXPECT_EQ(table().secondsLeft(factory), 1800);
    factory.ProductTime = 0;
    EXPECT_EQ(table().secondsLeft(factory), std::nullopt);
    EXPECT_EQ(table().secondsLeft(workshop(2, 1, 0, now_ - 5400, 0)), std::nullopt);
    PlayDataManager::getInstance()->setCurrentZone(2);
    EXPECT_EQ(table().secondsLeft(workshop(2, 1, kHour, now_ - 5400, 0)), std::nullopt);
}
