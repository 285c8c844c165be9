#pragma once

#include <filesystem>
#include <vector>

// Samples of one channel, from -1 to 1, as files. Both throw std::runtime_error.
void writeWave(const std::filesystem::path& path, const std::vector<double>& samples);    // 16 bit
void writeVorbis(const std::filesystem::path& path, const std::vector<double>& samples);  // Ogg
