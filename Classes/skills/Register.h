#pragma once

// Names the makers of every skill and of what skills bring to the battle; called once at launch.
void registerSkills();
