#pragma once

#include <string>

namespace DB {
struct TPassiveItemData;
struct TStatData;
}  // namespace DB

// What the party's blessings come to, wherever they are listed.
namespace blessings {

// What one of its stats gives at a level, in the unit of its text; nothing at level 0.
float valueAt(const DB::TStatData& stat, int level);
// A line for each stat of the blessings of one type, as they are now.
std::string linesOf(int passiveType);
// The three columns that they are read in: attack; defence and skills; fortune.
std::string column(int number);  // 1 to 3

}  // namespace blessings
