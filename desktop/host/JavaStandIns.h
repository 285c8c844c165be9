#pragma once

#include <cstdint>

namespace host {

// The app's Java classes, as far as a desk can play their part: what the device says about itself,
// and whether it has a network. With a seed the device's id comes from it, else from the game's own
// making.
void provideJavaStandIns(uint32_t seed);

}  // namespace host
