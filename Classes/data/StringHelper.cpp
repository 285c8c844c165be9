/*
 * Writes counts of seconds as short texts, either as one rounded-down unit or as a chosen set of
 * units.
 */
#include "data/StringHelper.h"

#include <algorithm>

#include "engine/base/Text.h"

std::string StringHelper::getMinimumFormatTime(long seconds) {
    // Each limit is the last second of the smaller unit: 86399 gives "23h", 86400 gives "1d".
    if (seconds > 86399) return engine::format("%ldd", seconds / 86400);
    if (seconds > 3599) return engine::format("%02ldh", seconds / 3600);
    if (seconds > 59) return engine::format("%02ldm", seconds / 60);
    // Negative counts fall through to here and show as "00s".
    return engine::format("%02lds", std::max(seconds, 0L));
}

std::string StringHelper::getStrTimeFormatted(long seconds, int units) {
    std::string text;
    // Units must go from large to small, and only one that is written takes its share away: 90061
    // with Days and Hours gives "1d 01h ", with the space kept and the last 61 seconds dropped.
    if (units & Days) text += engine::format("%ldd ", seconds / 86400), seconds %= 86400;
    if (units & Hours) text += engine::format("%02ldh ", seconds / 3600), seconds %= 3600;
    if (units & Minutes) text += engine::format("%02ldm ", seconds / 60), seconds %= 60;
    if (units & Seconds) text += engine::format("%02lds", seconds);
    return text;
}
