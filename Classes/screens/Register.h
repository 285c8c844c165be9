#pragma once

// Names the makers of the menu and its pages; called once at launch.
void registerScreens();
