/*
 * Turns the server's time texts into seconds since 1970 and tells the current time, from a clock
 * handed in or, without one, the engine's own.
 */
#include "data/ServerTime.h"

#include <chrono>
#include <cstdio>

#include "engine/app/Clock.h"

namespace serverTime {

namespace {

std::function<int64_t()> serverClock;

}  // namespace

std::optional<int64_t> parse(const std::string& text) {
    int year, month, day, hour, minute, second;
    if (std::sscanf(text.c_str(), "%4d-%2d-%2dT%2d:%2d:%2d", &year, &month, &day, &hour, &minute,
                    &second) != 6)
        return std::nullopt;
    using namespace std::chrono;
    const year_month_day date{std::chrono::year(year),
                              std::chrono::month(static_cast<unsigned>(month)),
                              std::chrono::day(static_cast<unsigned>(day))};
    // `ok()` turns down days the calendar lacks, such as February 30. Second 60 is let through, as
    // leap seconds use it.
    if (!date.ok() || hour > 23 || minute > 59 || second > 60 || hour < 0 || minute < 0 ||
        second < 0)
        return std::nullopt;
    // Whole days times 86400 plus the time of day: "1970-01-02T00:01:05" gives 86400 + 60 + 5 =
    // 86465. The 64-bit factor widens the product, which outgrows 32 bits in 2038.
    return sys_days(date).time_since_epoch().count() * int64_t{86400} + hour * 3600 + minute * 60 +
           second;
}

int64_t of(const std::string& text) {
    return parse(text).value_or(now());
}
int64_t now() {
    return serverClock ? serverClock() : engine::clock::epochSeconds();
}
void setClock(std::function<int64_t()> clock) {
    serverClock = std::move(clock);
}

}  // namespace serverTime
