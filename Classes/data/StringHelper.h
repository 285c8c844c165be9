#pragma once

#include <string>

// Counts of seconds as short texts.
class StringHelper {
public:
    enum TimeStrFormat { Seconds = 1, Minutes = 2, Hours = 4, Days = 8 };

    // Only the largest unit that fits: "2d", "01h", "59m", "05s".
    static std::string getMinimumFormatTime(long seconds);
    // The units asked for; what a missing one would hold goes to the next: "62m 05s".
    static std::string getStrTimeFormatted(long seconds, int units);
};
