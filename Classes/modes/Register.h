#pragma once

// Names the makers of the side battles and what they tell others; called once at launch.
void registerModes();
