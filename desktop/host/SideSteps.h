#pragma once

#include <functional>

// The way off the road that plays take: into any side battle at any level, whatever door stands
// before it.
namespace host::side {

using Done = std::function<void(int code)>;

// The battle of this level: a lair's rank, a level of the day's dungeon or of a treasure.
void enter(int level, Done done);

// Waits until the player is back on the road: 0 when stage, kills, keys and bought time are as they
// were.
void compareRoad(Done done);

}  // namespace host::side
