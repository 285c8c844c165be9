#pragma once

#include <vector>

#include "Score.h"

// Plays pieces of the score into samples: one channel, from -1 to 1.
constexpr int kRate = 22050;  // samples a second; nothing sounds above 7 kHz

// Each step up is the next take, or the next name of those that share a piece: a little higher.
std::vector<double> perform(const Piece& piece, int stepsUp);
