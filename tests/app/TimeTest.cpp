// The server's clock and its days, countdowns, delays.
#include <gmock/gmock.h>

#include "app/Events.h"
#include "app/SelfTimer.h"
#include "app/TimeManager.h"
#include "app/TimerEventController.h"
#include "data/ServerTime.h"
#include "support/TestPhone.h"
#include "tables/Content.h"

using namespace testing;
using engine::clock::advance;

namespace {

TimeManager& server() {
    return *TimeManager::getInstance();
}

// The result of the parse is used without a check, so only well-formed times may be passed in.
int64_t at(const std::string& time) {
    return *serverTime::parse(time);
}
// Goes the way of a server's answer, as decimal seconds in a text, and so sets the clock that the
// other questions are measured by.
void sync(const std::string& time) {
    server().parseTimeStamp(std::to_string(at(time)));
}

class Times : public Content {};

// Writes down what it is told, and may do something at a moment.
struct Watcher : TimerDelegate {
    // The call is written down before anything else happens, because then may stop the countdown,
    // start it anew or destroy other watchers.
    void onTimer(int id, int left) override {
        told.emplace_back(id, left);
        if (then) then(left);
    }
    std::vector<std::pair<int, int>> told;
    std::function<void(int left)> then;
};

}  // namespace

TEST_F(Times, ThePlayersClockDoesNotMoveTheServersDay) {
    const int64_t device = engine::clock::epochSeconds();
    // Before the first sync the device's clock has to do.
    EXPECT_EQ(server().getTimeStamp(), device);
    EXPECT_TRUE(server().isSyncAfterOneHour()) << "never told: ask";

    sync("2025-03-07T23:59:00");
    server().isSameAsDateOfGamePlay();  // seen
    int newDays = 0;
    events::hear(events::changeGamePlayDate, 1, [&] { ++newDays; });
    // The device leaps 40 days ahead and two hours east. Neither may reach the server's time,
    // which still stands at the second of the sync.
    engine::clock::setDate(device + 40 * 86400);
    engine::clock::setZone(7200);
    server().update(1);
    EXPECT_EQ(newDays, 0);
    EXPECT_EQ(server().getTimeStamp(), at("2025-03-07T23:59:00"));
    // 61 seconds after 23:59:00 it is 00:00:01 of the next day. The second update finds that day
    // already noted, so the event comes once.
    advance(61);
    server().update(1);
    server().update(1);
    EXPECT_EQ(newDays, 1);
    EXPECT_EQ(server().getWeekDay(), 6) << "Saturday, 02:00 in the player's zone";

    EXPECT_FALSE(server().isSyncAfterOneHour());
    // Together with the 61 seconds from before this makes exactly 3600 since the sync, and a full
    // hour is already enough.
    advance(3600 - 61);
    EXPECT_TRUE(server().isSyncAfterOneHour());
    for (const char* rubbish : {"", "soon", " x12", "99999999999999999999999"})
        EXPECT_FALSE(server().parseTimeStamp(rubbish)) << rubbish;
    // The refused texts have left the clock alone: 23:59:00 and one hour.
    EXPECT_EQ(server().getTimeStamp(), at("2025-03-08T00:59:00"));
}

TEST_F(Times, NoTwoDaysAreTheSame) {
    // Put together without zeros or a separator, 11 January and 1 November both read 2026111. The
    // stored day must keep them apart.
    sync("2026-01-11T12:00:00");
    server().isSameAsDateOfGamePlay("gift");
    sync("2026-11-01T12:00:00");
    EXPECT_FALSE(server().isSameAsDateOfGamePlay("gift"));
}

TEST_F(Times, PeriodsEndWithTheServersDayWeekAndMonth) {
    // What is counted is the way to 23:59:59, not to midnight, so the last second of a day has 0
    // left and its first has 86399.
    EXPECT_EQ(server().getAfterDay(at("2025-03-07T23:59:59")), 0);
    EXPECT_EQ(server().getAfterDay(at("2025-03-07T00:00:00")), 86399);
    // Weeks end on Sunday: from 10:00 there are 13:59:59 left, which is 50399 seconds. The Monday
    // after has six whole days more.
    EXPECT_EQ(server().getAfterWeek(at("2025-03-09T10:00:00")), 50399);  // a Sunday
    EXPECT_EQ(server().getAfterWeek(at("2025-03-10T10:00:00")), 50399 + 6 * 86400);
    // The month goes on to the 29th, one day later to the second.
    EXPECT_EQ(server().getAfterMonth(at("2024-02-28T23:59:59")), 86400);  // a leap year
    // December has to end without looking for a thirteenth month.
    EXPECT_EQ(server().getAfterMonth(at("2031-12-31T00:00:00")), 86399);

    struct Case {
        int type;
        const char *since, *now;
        bool isNew;
    };
    // Type 1 turns with the day, 2 with the week, 3 with the month, and 0 not at all. The pairs
    // stand close to the borders: a week runs on over New Year, and March is a new month when it
    // is March of another year.
    const Case cases[] = {
        {1, "2025-03-07T23:59:59", "2025-03-08T00:00:00", true},
        {1, "2025-03-07T00:00:00", "2025-03-07T23:59:59", false},
        {2, "2025-12-31T10:00:00", "2026-01-04T23:59:59", false},  // Wednesday to Sunday
        {2, "2025-12-31T10:00:00", "2026-01-05T00:00:00", true},   // to Monday
        {2, "2025-03-09T23:00:00", "2025-03-10T00:00:00", true},   // Sunday to Monday
        {2, "2025-03-10T00:00:00", "2025-03-16T23:59:59", false},
        {3, "2025-03-31T23:59:59", "2025-04-01T00:00:00", true},
        {3, "2024-03-07T00:00:00", "2025-03-07T00:00:00", true},
        {0, "2020-01-01T00:00:00", "2025-03-07T00:00:00", false},
    };
    for (const Case& c : cases) {
        // The checker is given only the earlier moment; the later one is the server's clock, so it
        // has to be set first.
        sync(c.now);
        EXPECT_EQ(server().isShopResetChecker(c.type, at(c.since)), c.isNew)
            << c.type << " " << c.since << " " << c.now;
    }
    sync("2025-03-07T12:00:00");
    // One of the five minutes has gone by: 300 - 60 = 240.
    EXPECT_EQ(server().getAfter(at("2025-03-07T11:59:00"), 300), 240);
    // A start that lies a month ahead would leave far more than 300 seconds if it were simply
    // subtracted. It has to count as over.
    EXPECT_LE(server().getAfter(at("2025-04-07T12:00:00"), 300), 0) << "the clock was ahead";
    EXPECT_EQ(server().getAfter(7), 0);
}

TEST_F(Times, TextsOfTimes) {
    sync("2025-03-07T21:04:05");
    // 90061 is 25 * 3600 + 60 + 1. The hours run on past 24 and don't turn into days.
    EXPECT_EQ(server().getTimeString(90061), "25:01:01");
    // From 21:04:05 to 23:59:59.
    EXPECT_EQ(server().getGlobalCooltimeString(), "02:55:54");
    EXPECT_EQ(server().getStrGMT(), "02:55:54");
    EXPECT_EQ(server().getGlobalTimeString(), "21:04:05");
    EXPECT_EQ(server().getOneHourCooltimeString(3605), "01:59:54");
    EXPECT_EQ(server().getStrTimeMin(185), "3m");
    // The number of the largest unit, in the text of that unit.
    const std::string minute = server().getAfterString(60);
    EXPECT_THAT(minute, HasSubstr("1"));
    // Below a minute the text still says one, and a second above it doesn't make it two.
    EXPECT_EQ(server().getAfterString(0), minute);
    EXPECT_EQ(server().getAfterString(61), minute);
    // One second apart: 86399 is still 23 hours, cut and not rounded, and 86400 is the first whole
    // day.
    const std::string hours = server().getAfterString(86399), days = server().getAfterString(86400);
    EXPECT_THAT(hours, HasSubstr("23"));
    EXPECT_THAT(days, HasSubstr("1"));
    EXPECT_NE(days, minute);
    EXPECT_THAT(server().getGlobalAfterTime("2025-03-04T20:00:00"), HasSubstr("3"));
    // A time that can't be read counts as now.
    EXPECT_EQ(server().getGlobalAfterTime("yesterday"),
              server().getGlobalAfterTime("2025-03-07T21:04:05"));
}

TEST(Countdowns, EqualIdsShareOneAndItEndsAtZero) {
    const TestPhone phone;
    auto& timers = *TimerEventController::getInstance();
    Watcher first, second, gone;
    timers.setTimer(7, 3, &first);
    // The same watcher set twice is still told once for each second.
    timers.setTimer(7, 3, &first);
    phone.frames(90);
    // The countdown is half way through its second second, and the 10 doesn't lengthen it: the
    // newcomer hears only the 1 and 0 that are left.
    timers.setTimer(7, 10, &second);
    timers.setTimer(7, 10, &gone);
    timers.removeDelegate(7, &gone);
    phone.frames(200);
    EXPECT_THAT(first.told, ElementsAre(Pair(7, 2), Pair(7, 1), Pair(7, 0)));
    EXPECT_THAT(second.told, ElementsAre(Pair(7, 1), Pair(7, 0)));
    EXPECT_THAT(gone.told, IsEmpty());
    EXPECT_FALSE(timers.isRunning(7));

    // Rows of two tables may have the same number.
    first.told.clear();
    timers.setTimer(7, 1, &first);
    timers.setTimer(7, 2, &second, CountdownKind::Factory);
    phone.frames(63);
    EXPECT_THAT(first.told, ElementsAre(Pair(7, 0)));
    // The first two entries are from the countdown before, as only the first watcher's list was
    // emptied. The Factory one has told 1 so far and isn't ended by its namesake.
    EXPECT_THAT(second.told, ElementsAre(Pair(7, 1), Pair(7, 0), Pair(7, 1)));
}

TEST(Countdowns, GoOnWhileTheAppIsAway) {
    const TestPhone phone;
    auto& timers = *TimerEventController::getInstance();
    Watcher shop;
    timers.setTimer(6, 600, &shop);
    phone.frames(62);
    advance(500);
    phone.frames(60);
    advance(500);
    phone.frames(60);
    // Time away comes as one call, not one for each second: 599 - 500 - 1 = 98. The second absence
    // goes past the end and is told as 0, never as less.
    EXPECT_THAT(shop.told, ElementsAre(Pair(6, 599), Pair(6, 98), Pair(6, 0)));
    EXPECT_FALSE(timers.isRunning(6));
}

// A workshop's goods are made one after another.
TEST(Countdowns, BeginAnewInsideTheirLastTick) {
    const TestPhone phone;
    auto& timers = *TimerEventController::getInstance();
    Watcher maker, left, late;
    maker.then = [&](int seconds) {
        if (seconds > 0) return;
        // This watcher is taken off while the round of calls for 0 is still under way, and must
        // not hear that 0.
        timers.removeDelegate(9, &left);
        timers.setTimer(9, 2, &maker);
        // Added during the same round, it belongs to the new countdown: the old 0 must not reach
        // it, and 1 is the first it hears.
        timers.setTimerDelegate(9, &late);
    };
    timers.setTimer(9, 1, &maker);
    timers.setTimerDelegate(9, &left);
    phone.frames(63);
    EXPECT_TRUE(timers.isRunning(9));
    EXPECT_THAT(late.told, IsEmpty());
    phone.frames(120);
    EXPECT_THAT(maker.told, ElementsAre(Pair(9, 0), Pair(9, 1), Pair(9, 0)));
    EXPECT_THAT(late.told, ElementsAre(Pair(9, 1), Pair(9, 0)));
    EXPECT_THAT(left.told, IsEmpty());
    // The second 0 has started the countdown once more, with watchers that live on this stack.
    timers.stop(9);
}

TEST(Countdowns, WatchersLeaveInsideTheirCallsAndScenesGo) {
    const TestPhone phone;
    auto& timers = *TimerEventController::getInstance();
    Watcher last;
    auto leaving = std::make_unique<Watcher>(), next = std::make_unique<Watcher>();
    // The next in line is destroyed in the middle of the round. Nobody calls removeDelegate, so a
    // watcher's end has to take it off the list by itself.
    leaving->then = [&](int) { next.reset(); };
    timers.setTimer(8, 5, leaving.get());
    timers.setTimer(8, 5, next.get());
    timers.setTimer(8, 5, &last);
    phone.frames(62);
    EXPECT_FALSE(next);
    leaving.reset();
    phone.frames(60);
    EXPECT_THAT(last.told, ElementsAre(Pair(8, 4), Pair(8, 3)));

    // Countdowns go with their scene: two seconds later nothing more was told. The one set
    // afterwards starts from its own 2 and doesn't join the old one.
    engine::Director::instance().replaceScene(engine::Scene::create());
    phone.frames(120);
    EXPECT_EQ(last.told.size(), 2u);
    timers.setTimer(8, 2, &last);
    phone.frames(130);
    EXPECT_THAT(last.told, ElementsAre(Pair(8, 4), Pair(8, 3), Pair(8, 1), Pair(8, 0)));
}

TEST(Countdowns, DelaysRunOnceInTheirOrder) {
    engine::clock::startStepped(1'700'000'000);
    std::string order;
    // The timer object is gone after this line; the delay has to live on without it.
    SelfTimer().setTimeout([&] { order += 'b'; }, 1000);
    // A negative delay counts as none.
    SelfTimer().setTimeout([&] { order += 'a'; }, -5);
    frames::run(0.1);
    EXPECT_EQ(order, "a");
    SelfTimer().setTimeout([&] { order += 'c'; }, 1000);
    // Now at 0.95 s, just before b at 1.0 and c at about 1.1. The long run then makes both due,
    // and b has to come first.
    frames::run(0.85);
    EXPECT_EQ(order, "a");
    frames::run(2);
    EXPECT_EQ(order, "abc");
}
