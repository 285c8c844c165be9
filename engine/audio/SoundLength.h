#pragma once

#include <cstdint>
#include <vector>

namespace engine::audio {

// Seconds that a sound file plays, read from its frame alone; WAV and Ogg (Vorbis, Opus). 0 for
// anything else.
double soundLength(const std::vector<uint8_t>& file);

}  // namespace engine::audio
