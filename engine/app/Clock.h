#pragma once

#include <cstdint>

// The one clock. Everything in the system that asks for a date, a zone or a duration asks here.
//
// In real time it follows the system's clock. In a stepped run it stands still, begins at a fixed
// date, and moves only when the host moves it, frame by frame; then an evening of play takes
// seconds and goes the same way each time. Any thread may read it.
namespace engine::clock {

int64_t epochMilliseconds();  // the date, UTC
inline int64_t epochSeconds() {
    return epochMilliseconds() / 1000;
}  // the date, UTC
int zoneOffsetSeconds();          // what the device's zone adds to UTC now
int64_t monotonicMicroseconds();  // since some moment; never goes back
inline double monotonicSeconds() {
    return static_cast<double>(monotonicMicroseconds()) * 1e-6;
}

// For the host and for tests.
bool isStepped();
void startStepped(int64_t epochSeconds, int zoneOffsetSeconds = 0);
void advance(double seconds);  // stepped only
// The player sets the device's date or zone: monotonic time does not notice.
void setDate(int64_t epochSeconds);
void setZone(int offsetSeconds);
void followSystem();

}  // namespace engine::clock
