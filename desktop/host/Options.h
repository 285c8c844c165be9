#pragma once

#include <cstdint>
#include <string>

namespace host {

// What the command line asks for.
struct Options {
    std::string program;        // where it lies, with the content near it; "" = the running one
    std::string play;           // file of steps; "" = none
    bool headless = false;      // no window, game time as fast as it goes
    std::string scene;          // start with this scene in place of the game
    std::string data;           // folder of the player's data; "" = the usual one
    std::string content;        // folder of the game's content
    std::string server;         // address of a game server; "" = one of our own
    std::string slow;           // seconds until our own one answers
    std::string shots = ".";    // folder for the pictures that a play takes; none = they are only drawn
    uint32_t seed = 0;          // of all chances; 0 = 1 in a headless run, else any
    int width = 0, height = 0;  // of the screen, in pixels; 0 = 540 x 960, headless 720 x 1280

    bool offline = false;  // the device has no network at first

    // For a play that starts the application anew: where it goes on, and the clock by then.
    int resumeAfterSteps = 0;
    int64_t resumeDate = 0;
    bool keepsData = false;  // a temporary folder that outlives this start
};

// False when the program should end at once, with this exit code.
bool readOptions(int count, char** words, Options& options, int& exitCode);

}  // namespace host
