#include "engine/audio/SoundLength.h"

#include <cstring>

namespace engine::audio {

namespace {

template <class T>
T readNumber(const std::vector<uint8_t>& file, std::size_t at) {
    T value = 0;
    if (at + sizeof value <= file.size()) std::memcpy(&value, file.data() + at, sizeof value);
    return value;
}

bool holds(const std::vector<uint8_t>& file, std::size_t at, const char* word) {
    const std::size_t length = std::strlen(word);
    return at + length <= file.size() && std::memcmp(file.data() + at, word, length) == 0;
}

double waveLength(const std::vector<uint8_t>& file) {
    uint32_t bytesPerSecond = 0;
    for (std::size_t at = 12; at + 8 <= file.size();) {
        const auto size = readNumber<uint32_t>(file, at + 4);
        if (holds(file, at, "fmt ")) bytesPerSecond = readNumber<uint32_t>(file, at + 16);
        if (holds(file, at, "data") && bytesPerSecond > 0) {
            const std::size_t there = std::min<std::size_t>(size, file.size() - at - 8);
            return static_cast<double>(there) / bytesPerSecond;
        }
        at += 8 + static_cast<std::size_t>(size) + size % 2;
    }
    return 0;
}

// The last page tells how many samples came before its end; the first one their rate.
double oggLength(const std::vector<uint8_t>& file) {
    const std::size_t first = 27 + readNumber<uint8_t>(file, 26);
    double rate = 0;
    if (holds(file, first, "\x01vorbis")) rate = readNumber<uint32_t>(file, first + 12);
    if (holds(file, first, "OpusHead")) rate = 48000;
    if (rate <= 0) return 0;
    for (std::size_t at = file.size(); at-- > 0;) {
        if (!holds(file, at, "OggS")) continue;
        const auto samples = readNumber<int64_t>(file, at + 6);
        if (samples >= 0) return static_cast<double>(samples) / rate;
    }
    return 0;
}

}  // namespace

double soundLength(const std::vector<uint8_t>& file) {
    if (holds(file, 0, "RIFF") && holds(file, 8, "WAVE")) return waveLength(file);
    if (holds(file, 0, "OggS")) return oggLength(file);
    return 0;
}

}  // namespace engine::audio
