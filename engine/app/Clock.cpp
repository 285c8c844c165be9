#include "engine/app/Clock.h"

#include <atomic>
#include <chrono>
#include <cmath>
#include <ctime>

namespace engine::clock {

namespace {

constexpr int64_t kNanoseconds = 1'000'000'000;
constexpr int kSystemZone = 1 << 30;

// Stepped time starts here, so that no stored moment is 0, which much code takes for "never".
constexpr int64_t kSteppedStart = 100 * kNanoseconds;

std::atomic<bool> stepped{false};
std::atomic<int64_t> steppedNow{kSteppedStart};  // nanoseconds
std::atomic<int64_t> steppedShift{0};            // from stepped time to the date, nanoseconds
std::atomic<int64_t> systemShift{0};             // from the system's date to ours, milliseconds
std::atomic<int> zone{kSystemZone};

int64_t systemMilliseconds() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

}  // namespace

int64_t epochMilliseconds() {
    if (stepped) return (steppedNow + steppedShift) / 1'000'000;
    return systemMilliseconds() + systemShift;
}

int zoneOffsetSeconds() {
    const int set = zone;
    if (set != kSystemZone) return set;
    const std::time_t now = static_cast<std::time_t>(epochSeconds());
    std::tm local{};
    tzset();  // the device may have moved
    return localtime_r(&now, &local) ? static_cast<int>(local.tm_gmtoff) : 0;
}

int64_t monotonicMicroseconds() {
    if (stepped) return steppedNow / 1000;
    // Unlike the usual steady clock, this one goes on while the device sleeps.
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return int64_t{now.tv_sec} * 1'000'000 + now.tv_nsec / 1000;
}

bool isStepped() {
    return stepped;
}

void startStepped(int64_t epochSeconds, int zoneOffsetSeconds) {
    steppedNow = kSteppedStart;
    steppedShift = epochSeconds * kNanoseconds - kSteppedStart;
    zone = zoneOffsetSeconds;
    stepped = true;
}

void advance(double seconds) {
    if (stepped && seconds > 0) steppedNow += std::llround(seconds * kNanoseconds);
}

void setDate(int64_t epochSeconds) {
    if (stepped)
        steppedShift = epochSeconds * kNanoseconds - steppedNow;
    else
        systemShift = epochSeconds * 1000 - systemMilliseconds();
}

void setZone(int offsetSeconds) {
    zone = offsetSeconds;
}

void followSystem() {
    stepped = false;
    systemShift = 0;
    zone = kSystemZone;
}

}  // namespace engine::clock
