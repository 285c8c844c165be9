#pragma once

#include <cstdint>
#include <string>
#include <vector>

// A WAV file of one channel, 22050 samples a second.
inline std::string waveFile(const std::vector<int16_t>& samples) {
    const auto bytes = [](auto value) {
        return std::string(reinterpret_cast<const char*>(&value), sizeof value);
    };
    const auto size = static_cast<uint32_t>(samples.size() * 2);
    return "RIFF" + bytes(36 + size) + "WAVEfmt " + bytes(uint32_t{16}) + bytes(uint16_t{1}) +
           bytes(uint16_t{1}) + bytes(uint32_t{22050}) + bytes(uint32_t{44100}) +
           bytes(uint16_t{2}) + bytes(uint16_t{16}) + "data" + bytes(size) +
           std::string(reinterpret_cast<const char*>(samples.data()), size);
}
