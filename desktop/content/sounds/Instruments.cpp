#include "Instruments.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace {

constexpr double kTurn = 6.283185307179586;
constexpr double kTop = 7000;  // Hz; phones are shrill above, and nobody misses it

struct Track {
    std::vector<double> samples;
    bool loops = false;  // what rings over the end is heard at the beginning

    double& at(std::size_t place) {
        if (place >= samples.size() && !loops) samples.resize(place + 1);
        return samples[place < samples.size() ? place : place % samples.size()];
    }
};

// Notes climb the ladder d g a, which rubs against no chord of the music; everything else by 6 %.
double climb(double pitch, int steps) {
    for (; steps > 0; --steps) {
        const double aboveA = std::fmod(12 * std::log2(pitch / 440) + 120.0001, 12);  // half tones
        const auto is = [aboveA](double note) { return std::abs(aboveA - note) < 0.01; };
        pitch *= is(0) || is(5) ? std::pow(2, 5 / 12.0) : is(10) ? std::pow(2, 2 / 12.0) : 1.06;
    }
    return pitch;
}

// White noise, twice through a band of an octave around the pitch.
class Noise {
public:
    explicit Noise(std::size_t seed) : chance_(static_cast<uint32_t>(seed) + 1) {}

    double next(double pitch) {
        if (pitch != pitch_) {
            pitch_ = pitch;
            width_ = 2 * std::sin(kTurn / 2 * std::min(pitch, kTop) / kRate);
            loudness_ = 3.4 * std::sqrt(1000 / pitch);  // as loud as a tone, wherever it lies
        }
        chance_ = chance_ * 1664525 + 1013904223;
        const double white = static_cast<double>(chance_ >> 8) / 8388608.0 - 1;
        return loudness_ * second_.pass(first_.pass(white, width_), width_);
    }

private:
    struct Band {
        double low = 0, band = 0;
        double pass(double in, double width) {
            low += width * band;
            return band += width * (in - low - 0.9 * band);
        }
    };
    uint32_t chance_;
    Band first_, second_;
    double pitch_ = 0, width_ = 0, loudness_ = 0;
};

// A sine. Most keep their pitch: these turn by the same angle each time, which needs no sine.
class Sine {
public:
    Sine(double phase, bool glides) : phase_(phase), glides_(glides) {}

    double next(double pitch) {
        if (glides_) {
            const double value = std::sin(phase_);
            phase_ += kTurn * pitch / kRate;
            return value;
        }
        if (!turns_) {
            turns_ = true;
            sine_ = std::sin(phase_), cosine_ = std::cos(phase_);
            turnSine_ = std::sin(kTurn * pitch / kRate),
            turnCosine_ = std::cos(kTurn * pitch / kRate);
        }
        const double value = sine_;
        sine_ = value * turnCosine_ + cosine_ * turnSine_;
        cosine_ = cosine_ * turnCosine_ - value * turnSine_;
        return value;
    }

private:
    double phase_;
    bool glides_, turns_ = false;
    double sine_ = 0, cosine_ = 0, turnSine_ = 0, turnCosine_ = 0;
};

void play(Track& track, const Note& note) {
    const Voice& voice = *note.voice;
    const auto first = static_cast<std::size_t>(std::lround(note.start * kRate));
    const auto count = static_cast<std::size_t>((note.length + voice.release) * kRate);
    const auto held = static_cast<std::size_t>(note.length * kRate);
    const bool glides = note.from != note.to;
    const double slide = std::pow(note.to / note.from, 1 / (note.length * kRate));

    // Attack and release are half cosines, the same for all partials.
    std::vector<double> envelope(count, note.volume);
    for (std::size_t i = 0; i < count && static_cast<double>(i) < voice.attack * kRate; ++i)
        envelope[i] *=
            0.5 - 0.5 * std::cos(kTurn / 2 * static_cast<double>(i) / (voice.attack * kRate));
    for (std::size_t i = held + 1; i < count; ++i) {
        const double released = static_cast<double>(i) / kRate - note.length;
        envelope[i] *= 0.5 + 0.5 * std::cos(kTurn / 2 * released / voice.release);
    }

    for (const Partial& partial : voice.partials) {
        double pitch = note.from * partial.ratio;
        if (!partial.isNoise && std::max(note.from, note.to) * partial.ratio > kTop) continue;
        // High notes fall faster.
        const double fall = partial.fall * std::sqrt(261.6 / note.from);
        const double fade = partial.fall > 0 ? std::pow(10.0, -1 / (fall * kRate)) : 1;
        // A repeated note goes on where the one before it was, so that the two don't beat.
        Sine sine(glides ? 0 : kTurn * std::fmod(note.start * pitch, 1), glides);
        Noise noise(first);
        double loudness = partial.level;
        for (std::size_t i = 0; i < count; ++i, loudness *= fade) {
            const double value = partial.isNoise ? noise.next(pitch) : sine.next(pitch);
            track.at(first + i) += value * loudness * envelope[i];
            if (glides && i <= held) pitch *= slide;
        }
    }
}

// A small wooden room: four delays that feed each other, darker with every turn.
void addRoom(Track& track, double loudness) {
    if (loudness <= 0) return;
    static constexpr std::size_t kLengths[] = {1117, 1361, 1559, 1777};  // samples
    if (!track.loops) track.samples.resize(track.samples.size() + kRate / 2);
    std::vector<double> delays[4];
    for (int k = 0; k < 4; ++k) delays[k].assign(kLengths[k], 0);
    std::size_t places[4] = {};
    double dark[4] = {}, bass = 0;
    const auto echo = [&](double sound) {
        bass += (sound - bass) * 0.06;  // below 200 Hz stays dry
        double sum = 0;
        for (int k = 0; k < 4; ++k) sum += dark[k] += (delays[k][places[k]] - dark[k]) * 0.55;
        for (int k = 0; k < 4; ++k) {
            delays[k][places[k]] = sound - bass + 0.78 * (dark[k] - sum / 2);
            if (++places[k] == kLengths[k]) places[k] = 0;
        }
        return dark[0] - dark[1] + dark[2] - dark[3];
    };
    // A loop goes through the room once before, so that its beginning hears its end.
    if (track.loops)
        for (const double sample : track.samples) echo(sample);
    for (double& sample : track.samples) sample += loudness * echo(sample);
}

// A file's end is followed by silence for whoever compresses it. So a loop begins up to 20 ms
// before its first note, where the wave is nearest to nought.
void turnToSilence(std::vector<double>& samples) {
    const auto edge = [&samples](std::size_t back) {
        const std::size_t at = samples.size() - 1 - back;
        return std::abs(samples[at]) + std::abs(samples[(at + 1) % samples.size()]);
    };
    std::size_t best = 0;
    for (std::size_t back = 1; back < kRate / 50; ++back)
        if (edge(back) < edge(best)) best = back;
    std::rotate(samples.begin(), samples.end() - static_cast<std::ptrdiff_t>(best), samples.end());
}

// An effect ends when it can't be heard any more, and without an edge.
void trimEnd(std::vector<double>& samples) {
    while (samples.size() > 1 && std::abs(samples.back()) < 0.0005) samples.pop_back();
    const std::size_t edge = std::min<std::size_t>(samples.size(), kRate / 100);
    for (std::size_t i = 0; i < edge; ++i)
        samples[samples.size() - 1 - i] *= static_cast<double>(i) / static_cast<double>(edge);
}

}  // namespace

std::vector<double> perform(const Piece& piece, int stepsUp) {
    Track track;
    track.loops = piece.loops;
    track.samples.resize(static_cast<std::size_t>(std::lround(piece.length * kRate)));
    for (Note note : piece.notes) {
        note.from = climb(note.from, stepsUp);
        note.to = climb(note.to, stepsUp);
        play(track, note);
    }
    addRoom(track, piece.room);
    for (double& sample : track.samples) sample *= piece.level;
    piece.loops ? turnToSilence(track.samples) : trimEnd(track.samples);
    return std::move(track.samples);
}
