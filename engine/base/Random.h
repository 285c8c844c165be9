#pragma once

#include <cstdint>

// The game's chances. One shared 32-bit Mersenne Twister, seeded once, by the host or from the
// random device; any thread. The older generator `rand` is separate and is reseeded at scene
// changes.
namespace engine::random {

void seed(uint32_t seed);
// Both ends belong to the range; swapped ends are put right.
int integer(int low, int high);
// From 0 up to, not including, 1.
double real();

void seedRand(uint32_t seed);
// 0 to 2^31 - 1.
int rand();
// An index below `count`, picked as `rand` * 2^-31 * count in single precision, which can reach
// `count` itself and is then the last one. 0 when there is nothing to pick.
int pick(int count);

}  // namespace engine::random
