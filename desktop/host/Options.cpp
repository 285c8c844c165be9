#include "Options.h"

#include <charconv>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <utility>

namespace host {

namespace {

constexpr char kHelp[] = R"(Starts the game in a window.

  play [OPTIONS] [PLAY]

PLAY is a file of steps, which the game then goes through; tests/plays/ holds examples. In a window
you can take over when its last step is done. That player goes with the window, unless --data gives
him a folder; go on there without PLAY.

  --headless       run PLAY without a window, as fast as the machine can
  --scene NAME     begin in another scene, such as "bench"
  --data DIR       the player's folder; an empty or new one starts as a new player
  --server URL     a game server; without one the game brings its own
  --slow SECONDS   so long its answers take
  --seed NUMBER    the same number gives the same chances
  --offline        the device has no network
  --size WxH       the screen's size in pixels; the game stands upright
  --shots DIR      where a play puts its pictures; "" draws them without saving
  --content DIR    the game's content, when it does not lie beside the program

In the window the mouse is the finger, Esc is the back key, and F1 opens our own tools.
)";

template <class Number>
bool readNumber(const char* text, Number& number) {
    const char* end = text + std::strlen(text);
    const auto result = std::from_chars(text, end, number);
    return result.ec == std::errc() && result.ptr == end;
}

bool readSize(const char* text, int& width, int& height) {
    const char* end = text + std::strlen(text);
    const auto first = std::from_chars(text, end, width);
    return first.ec == std::errc() && *first.ptr == 'x' && readNumber(first.ptr + 1, height) &&
           width >= 64 && height >= 64 && width <= 8192 && height <= 8192;
}

// Folders are meant as seen from here, wherever the game looks for them later.
std::string folder(const char* path) {
    return *path ? std::filesystem::absolute(path).lexically_normal().string() : "";
}

}  // namespace

bool readOptions(int count, char** words, Options& options, int& exitCode) {
    exitCode = 2;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        if (word == "--help" || word == "-h") {
            std::fputs(kHelp, stdout);
            exitCode = 0;
            return false;
        }
        if (word == "--headless") {
            options.headless = true;
            continue;
        }
        if (word == "--offline") {
            options.offline = true;
            continue;
        }
        if (word == "--keeps-data") {
            options.keepsData = true;
            continue;
        }
        if (word.substr(0, 2) != "--") {
            if (!options.play.empty()) {
                std::fprintf(stderr, "orrin: one play at a time, please: %s\n", word.c_str());
                return false;
            }
            options.play = word;
            continue;
        }
        if (i + 1 == count) {
            std::fprintf(stderr, "orrin: %s is unknown or lacks its value; see --help\n",
                         word.c_str());
            return false;
        }
        const char* value = words[++i];
        bool understood = true;
        if (word == "--scene")
            options.scene = value;
        else if (word == "--data")
            options.data = folder(value);
        else if (word == "--content")
            options.content = folder(value);
        else if (word == "--server")
            options.server = value;
        else if (word == "--slow")
            options.slow = value;
        else if (word == "--shots")
            options.shots = folder(value);
        else if (word == "--seed")
            understood = readNumber(value, options.seed);
        else if (word == "--size")
            understood = readSize(value, options.width, options.height);
        else if (word == "--resume-after")
            understood = readNumber(value, options.resumeAfterSteps);
        else if (word == "--resume-date")
            understood = readNumber(value, options.resumeDate);
        else
            understood = false;
        if (!understood) {
            std::fprintf(stderr, "orrin: %s %s is not understood; see --help\n", word.c_str(),
                         value);
            return false;
        }
    }
    if (options.headless && options.play.empty()) {
        std::fputs("orrin: --headless needs a play, a file of steps; see --help\n", stderr);
        return false;
    }
    if (options.width > options.height) std::swap(options.width, options.height);
    return true;
}

}  // namespace host
