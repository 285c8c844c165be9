#pragma once

#include "battle/MobObject.h"

// Who waits in the side battles: the masters at home, and their helpers, which are the elites of
// the road. In the day's dungeon nobody has a bar over his head: the one on top is everybody.
extern const MobKind kLairMaster, kLairHelper, kDaysMaster, kDaysHelper;
