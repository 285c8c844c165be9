#pragma once

#include <string_view>

#include "engine/skeleton/Skeleton.h"

// How the figures of a fight are played: as fast as the game runs when the motion starts. False,
// and nothing plays, for a figure or a motion that isn't there.
namespace motions {

bool play(engine::Skeleton* figure, std::string_view motion, bool loops = false);
// A plain blow: it lands 0.2 s after it began, however fast the game runs, and so does the picture.
bool strike(engine::Skeleton* figure);
// The first motion that the figure has, shown.
bool playOnly(engine::Skeleton* figure, bool loops = false);
// Hides a figure and lets it rest, so that it costs nothing.
void hide(engine::Skeleton* figure);
// Stands still as "idle" begins, for the next time.
void rest(engine::Skeleton* figure);

}  // namespace motions
