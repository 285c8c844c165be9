#pragma once

// Names the maker of the stage's lessons; called once at launch.
void registerLessons();
