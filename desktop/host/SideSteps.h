#pragma once

#include <functional>

// The ways off the road that plays take: into any side battle at any level, whatever door stands
// before it, and into one in which nothing happens.
namespace host::side {

using Done = std::function<void(int code)>;

// The battle of this level: a lair's rank, a level of the day's dungeon or of a treasure.
void enter(int level, Done done);

// Into the empty one, and back. The way back ends with 0 when stage, kills, keys and bought time
// are as they were.
void leaveRoad(Done done);
void comeBack(Done done);
void compareRoad(Done done);  // the same for any battle: waits until he is back

}  // namespace host::side
