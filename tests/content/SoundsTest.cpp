// How loud the made sounds are. Nobody can listen to 170 files after each change of the score.
#include <gtest/gtest.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>
#include <vector>

namespace {

namespace fs = std::filesystem;
using Samples = std::vector<double>;

// Samples per second. Neither reader looks at the rate a file states, yet the filters and the
// window length count on this one.
constexpr double kRate = 22050;

// Keeps the first channel only. A file that can't be opened gives no samples; ov_read_float
// returns 0 at the end and less on an error, and both end the loop. Pieces are copied at once
// because the decoder owns their memory.
Samples fromVorbis(const fs::path& path) {
    OggVorbis_File file;
    Samples samples;
    if (ov_fopen(path.c_str(), &file) != 0) return samples;
    float** piece = nullptr;
    int section = 0;
    for (long count = 0; (count = ov_read_float(&file, &piece, 4096, &section)) > 0;)
        samples.insert(samples.end(), piece[0], piece[0] + count);
    ov_clear(&file);
    return samples;
}

// Skips a header of 44 bytes and takes the rest as 16-bit samples of one channel in the machine's
// byte order. 16384 becomes 0.5, -32768 becomes -1. An odd last byte is dropped.
Samples fromWave(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    const std::string bytes{std::istreambuf_iterator<char>(file), {}};
    Samples samples;
    for (std::size_t at = 44; at + 2 <= bytes.size(); at += 2) {
        int16_t value = 0;
        std::memcpy(&value, &bytes[at], 2);
        samples.push_back(value / 32768.0);
    }
    return samples;
}

// Works in place and starts from silence. Each result needs the two inputs and two results before
// it, so the older of each pair is overwritten first.
void filter(Samples& samples, double b0, double b1, double b2, double a1, double a2) {
    double in1 = 0, in2 = 0, out1 = 0, out2 = 0;
    for (double& sample : samples) {
        const double out = b0 * sample + b1 * in1 + b2 * in2 - a1 * out1 - a2 * out2;
        in2 = in1, in1 = sample, out2 = out1, out1 = out;
        sample = out;
    }
}

// LUFS on two loudspeakers (ITU-R BS.1770) of the loudest part of so many seconds.
double loudness(Samples samples, double seconds) {
    // A short sound is filled up with silence and still divided by the whole window: .1 s of sound
    // within .4 s measures 6 dB lower.
    const auto length = static_cast<std::size_t>(seconds * kRate);
    samples.resize(std::max(samples.size(), length));
    // The first filter lifts high tones by about 4 dB, the second removes the lowest ones.
    double k = std::tan(M_PI * 1681.97 / kRate), q = 0.7072, high = 1.5849, edge = 1.2587;
    double unit = 1 + k / q + k * k;
    filter(samples, (high + edge * k / q + k * k) / unit, 2 * (k * k - high) / unit,
           (high - edge * k / q + k * k) / unit, 2 * (k * k - 1) / unit,
           (1 - k / q + k * k) / unit);
    k = std::tan(M_PI * 38.135 / kRate), q = 0.5003, unit = 1 + k / q + k * k;
    filter(samples, 1, -2, 1, 2 * (k * k - 1) / unit, (1 - k / q + k * k) / unit);
    double sum = 0, loudest = 0;
    // A running sum: the square that leaves the window is taken off again, so the effort doesn't
    // grow with the window.
    for (std::size_t i = 0; i < samples.size(); ++i) {
        sum += samples[i] * samples[i];
        if (i >= length) sum -= samples[i - length] * samples[i - length];
        loudest = std::max(loudest, sum);
    }
    // Silence gives minus infinity and music without samples 0 / 0, thus NaN; both fail the lower
    // bound.
    return -0.691 + 10 * std::log10(2 * loudest / static_cast<double>(length));
}

}  // namespace

TEST(Sounds, AreAsLoudAsTheirKind) {
    struct {
        const char* kind;
        double least, most;
    } const kinds[] = {
        // The last one that fits holds. Music is measured as a whole, the rest in its loudest .4 s.
        {"bgm/", -21, -19},
        {"se/", -26, -16.5},
        {"se/char/", -29.5, -25},
        {"se/char/boss/", -24, -22},
        {"se/char/common/critical", -24, -22},
        {"se/mode/common/drop/", -28.5, -26},
        {"se/mode/dungeon/coincount", -34, -31},  // dozens within a second
        {"se/ui/button/push", -24, -22},
    };
    const fs::path root = fs::path(CONTENT_DIR) / "sound";
    int files = 0;
    for (const auto& entry : fs::recursive_directory_iterator(root)) {
        if (entry.path().extension() != ".ogg" && entry.path().extension() != ".wav") continue;
        ++files;
        const std::string name = entry.path().lexically_relative(root);
        const bool isMusic = entry.path().extension() == ".ogg";
        const Samples samples = isMusic ? fromVorbis(entry.path()) : fromWave(entry.path());
        // Narrow prefixes must stand behind wide ones: se/char/boss/x.wav fits se/ and se/char/,
        // too.
        const auto kind =
            std::find_if(std::rbegin(kinds), std::rend(kinds),
                         [&name](const auto& it) { return name.starts_with(it.kind); });
        ASSERT_NE(kind, std::rend(kinds)) << name;
        const double heard =
            loudness(samples, isMusic ? static_cast<double>(samples.size()) / kRate : 0.4);
        EXPECT_GE(heard, kind->least) << name;
        EXPECT_LE(heard, kind->most) << name;
    }
    // A folder without sounds would otherwise pass.
    EXPECT_GT(files, 0);
}
