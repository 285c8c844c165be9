// Makes the game's sounds from short descriptions.
//
//   make_sounds SOUND_LIST.plist sounds.txt OUTPUT_DIRECTORY
//
// Every path in the list gets a ".wav" (one channel, 16 bit). How a description reads stands at the
// head of sounds.txt.
#include <fnmatch.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <pugixml.hpp>
#include <sstream>
#include <string>
#include <vector>

namespace {

constexpr int kRate = 22050;
constexpr double kTurn = 6.283185307179586;

[[noreturn]] void fail(const std::string& message) {
    std::fprintf(stderr, "make_sounds: %s\n", message.c_str());
    std::exit(1);
}

struct Section {
    std::string pattern;
    std::vector<std::string> lines;
};

struct Tone {
    std::string wave;
    double from = 440, to = 440;  // pitch, or for noise how bright it is
    double start = 0, length = 0.2, volume = 0.5;
};

// The sound under way. Music wraps around its end, so that it loops without a seam.
struct Track {
    std::vector<double> samples;
    bool loops = false;

    void add(size_t at, double value) {
        if (at >= samples.size()) {
            if (loops)
                at %= samples.size();
            else
                samples.resize(at + 1);
        }
        samples[at] += value;
    }
};

double wave(const std::string& kind, double phase) {
    const double part = phase / kTurn - std::floor(phase / kTurn);
    if (kind == "sine") return std::sin(phase);
    if (kind == "triangle") return 1 - 4 * std::abs(part - 0.5);
    if (kind == "square") return (part < 0.5 ? 1 : -1) * 0.5;
    if (kind == "saw") return (2 * part - 1) * 0.6;
    if (kind == "soft") return std::sin(phase) + 0.25 * std::sin(2 * phase);
    fail("there is no wave " + kind);
}

void play(Track& track, const Tone& tone) {
    const auto first = static_cast<size_t>(tone.start * kRate);
    const auto count = static_cast<size_t>(tone.length * kRate);
    double phase = 0, held = 0;
    uint32_t chance = 12345;
    for (size_t i = 0; i < count; ++i) {
        const double t = static_cast<double>(i) / static_cast<double>(count);
        const double pitch = tone.from * std::pow(tone.to / tone.from, t);
        const double attack = std::min(1.0, static_cast<double>(i) / (0.004 * kRate));
        double value = 0;
        if (tone.wave == "noise") {
            chance = chance * 1664525 + 1013904223;
            const double now = static_cast<double>(chance >> 8) / 8388608.0 - 1;
            held += (now - held) * std::min(1.0, pitch / (kRate / 4.0));
            value = held;
        } else if (tone.wave == "bell") {
            value = (std::sin(phase) + 0.5 * std::sin(2.76 * phase) * std::exp(-6 * t) +
                     0.3 * std::sin(5.4 * phase) * std::exp(-12 * t)) *
                    0.7;
        } else {
            value = wave(tone.wave, phase);
        }
        phase += kTurn * pitch / kRate;
        const double fall = std::exp(-4 * t) * (1 - t);
        track.add(first + i, value * attack * fall * tone.volume);
    }
}

// "c4", "f#5", "bb3": its pitch. 0 when it is no note.
double pitchOf(const std::string& note) {
    static const int steps[] = {9, 11, 0, 2, 4, 5, 7};  // a to g above c
    if (note.empty() || note[0] < 'a' || note[0] > 'g') return 0;
    int step = steps[note[0] - 'a'];
    size_t at = 1;
    if (at < note.size() && note[at] == '#') ++step, ++at;
    if (at < note.size() && note[at] == 'b') --step, ++at;
    const int octave = at < note.size() ? note[at] - '0' : 4;
    return 440 * std::pow(2.0, (step - 9) / 12.0 + octave - 4);
}

void drum(Track& track, char kind, double start) {
    if (kind == 'k') play(track, {"sine", 130, 45, start, 0.22, 0.9});
    if (kind == 's') play(track, {"noise", 5000, 2500, start, 0.16, 0.4});
    if (kind == 'h') play(track, {"noise", 9000, 9000, start, 0.05, 0.16});
}

// A stable small number for a name, so that sounds of one family differ a little.
double variation(const std::string& name) {
    uint32_t hash = 5381;
    for (const char letter : name) hash = hash * 33 ^ static_cast<unsigned char>(letter);
    return static_cast<double>(hash % 9) / 4.0 - 1;  // -1 to 1
}

Track perform(const Section& section, const std::string& path) {
    Track track;
    double beat = 0, vary = 0;
    for (const std::string& line : section.lines) {
        std::istringstream words(line);
        std::string kind;
        words >> kind;
        if (kind == "vary") {
            words >> vary;
        } else if (kind == "tempo") {
            double tempo = 120, beats = 64;
            words >> tempo >> beats;
            beat = 30 / tempo;  // an eighth
            track.loops = true;
            track.samples.resize(static_cast<size_t>(beat * beats * kRate));
        } else if (kind == "voice") {
            std::string wave, word;
            double volume = 0.2, length = 2;
            words >> wave >> volume >> length;
            double start = 0;
            while (words >> word) {
                if (word == "|") continue;
                if (wave == "drums") {
                    for (const char hit : word) drum(track, hit, start);
                } else {
                    std::istringstream notes(word);
                    for (std::string note; std::getline(notes, note, '+');)
                        if (const double pitch = pitchOf(note); pitch > 0)
                            play(track, {wave, pitch, pitch, start, beat * length, volume});
                }
                start += beat;
            }
        } else {
            Tone tone;
            tone.wave = kind;
            std::string pitch;
            words >> pitch >> tone.start >> tone.length >> tone.volume;
            const size_t to = pitch.find('>');
            const double change = 1 + vary * variation(path);
            tone.from = std::atof(pitch.substr(0, to).c_str()) * change;
            tone.to = to == std::string::npos ? tone.from
                                              : std::atof(pitch.substr(to + 1).c_str()) * change;
            if (!(tone.from > 0 && tone.to > 0) || !words) fail("what is \"" + line + "\"?");
            play(track, tone);
        }
    }
    return track;
}

void write(const Track& track, const std::filesystem::path& path) {
    double loudest = 0;
    for (const double sample : track.samples) loudest = std::max(loudest, std::abs(sample));
    const double scale = loudest > 0.85 ? 0.85 / loudest : 1;
    std::vector<int16_t> samples;
    for (const double sample : track.samples)
        samples.push_back(static_cast<int16_t>(std::lround(sample * scale * 32767)));

    std::filesystem::create_directories(path.parent_path());
    std::ofstream file(path, std::ios::binary);
    const auto bytes = static_cast<uint32_t>(samples.size() * 2);
    auto number = [&](uint32_t value, int size) {
        for (int i = 0; i < size; ++i) file.put(static_cast<char>(value >> (8 * i)));
    };
    file << "RIFF", number(36 + bytes, 4), file << "WAVEfmt ";
    number(16, 4), number(1, 2), number(1, 2), number(kRate, 4), number(kRate * 2, 4);
    number(2, 2), number(16, 2), file << "data", number(bytes, 4);
    for (const int16_t sample : samples) number(static_cast<uint16_t>(sample), 2);
    if (!file.flush()) fail("could not write " + path.string());
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 4) fail("usage: make_sounds SOUND_LIST.plist sounds.txt OUTPUT_DIRECTORY");
    std::vector<Section> sections;
    std::ifstream description(arguments[2]);
    for (std::string line; std::getline(description, line);) {
        line = line.substr(0, line.find("  #"));
        if (line.empty() || line[0] == '#') continue;
        if (line[0] == '[')
            sections.push_back({line.substr(1, line.find(']') - 1), {}});
        else if (sections.empty())
            fail("sounds.txt begins without a [name]");
        else
            sections.back().lines.push_back(line);
    }

    pugi::xml_document list;
    if (!list.load_file(arguments[1])) fail(std::string("could not read ") + arguments[1]);
    for (const pugi::xpath_node& found : list.select_nodes("//string")) {
        const std::string path = found.node().text().get();
        // The last description that fits, so that special ones follow the general ones.
        const auto fitting =
            std::find_if(sections.rbegin(), sections.rend(), [&path](const Section& section) {
                return fnmatch(section.pattern.c_str(), path.c_str(), 0) == 0;
            });
        if (fitting == sections.rend()) fail("sounds.txt describes nothing for " + path);
        write(perform(*fitting, path), std::filesystem::path(arguments[3]) / path);
    }
}
