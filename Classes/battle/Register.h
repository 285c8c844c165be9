#pragma once

// Names the makers of heroes, monsters and numbers, and lets the tables reach the heroes who fight;
// called once at launch.
void registerBattle();
