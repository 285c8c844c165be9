#pragma once

#include <string>

namespace DB {
struct TStatData;
}  // namespace DB

// What the party's blessings come to, wherever they are listed.
namespace blessings {

// What one of its stats gives at a level, in the unit of its text; nothing at level 0.
float valueAt(const DB::TStatData& stat, int level);
// What they all give now, a line each, in the three columns that they are read in: attack; defence
// and skills; fortune.
std::string column(int number);  // 1 to 3

}  // namespace blessings
