#pragma once

#include <map>
#include <string>
#include <vector>

// The game's score as it stands in score.txt, which tells how to read it. It knows what is played
// and when; how that sounds is Instruments' business.

// A part of a voice's sound: a sine at a multiple of the pitch, or noise around it.
struct Partial {
    double ratio = 1, level = 1;
    double fall = 0;  // seconds to a tenth, at middle c; 0 holds
    bool isNoise = false;
};

struct Voice {
    double attack = 0, release = 0;   // seconds
    double drumFrom = 0, drumTo = 0;  // Hz; of a drum, which has but one pitch
    std::vector<Partial> partials;
};

struct Note {
    const Voice* voice = nullptr;
    double from = 0, to = 0;       // Hz, at its beginning and its end
    double start = 0, length = 0;  // seconds
    double volume = 1;
};

// One loop of music, or the recipe of all effects whose names fit its own.
struct Piece {
    std::string name;  // of an effect: * stands for anything
    bool loops = false;
    double level = 1, room = 0;
    double length = 0;  // seconds, of a loop
    int takes = 1;
    std::vector<Note> notes;
};

struct Score {
    std::map<std::string, Voice> voices;
    std::vector<Piece> pieces;

    // The last piece that fits the name; null without one.
    const Piece* pieceFor(const std::string& name) const;
};

// Throws std::runtime_error with the line that it doesn't understand.
Score readScore(const std::string& path);
