#pragma once

namespace host {

// "kit": a stage without a battle. It has the stage's screen, door, loading indicator and gestures,
// and a button for each piece that the game's screens are built from. The line at its foot says
// what happened last.
void registerKitScene();

}  // namespace host
