#pragma once

namespace host {

// "battle", "duel" and "master": the player's party on the ground of his zone, against one wave of
// his stage after another; the first hero against one monster; and the party against the zone's
// master. There is nothing around it: no screen, no sections, no server.
//
// The game's data has to be there, so a play opens it from the stage.
void registerBattleScenes();

}  // namespace host
