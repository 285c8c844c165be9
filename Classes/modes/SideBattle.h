#pragma once

#include <functional>

// What the ways into a lair and into the day's dungeon have in common.
class SideBattleController {
public:
    // Whether the server has taken it. Refused, nothing has changed, and the player was told why.
    // The game is covered until then; who asks needs no indicator of his own.
    using Answer = std::function<void(bool accepted)>;
};
