#pragma once

// Names the makers of the stage's HUD and of what shows over the battle; called once at launch.
void registerHud();
