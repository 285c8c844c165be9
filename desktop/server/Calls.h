#pragma once

#include <string>
#include <vector>

#include "server/Store.h"

namespace server {

using std::string;

// What the server does for a call of the game: SQL on the player's file.
struct Call {
    enum : uint8_t {
        kNobody = 1,    // needs no player
        kArray = 2,     // the reply's object is an array: [first column, second, ...]
        kValue = 4,     // it is one value
        kAccounts = 8,  // concerns more than one player's file: GameServer::State::road does it
    };
    int kind;            // the game's number for it
    string path;         // "{name}" stands for a value
    string script = {};  // changes something, or refuses
    string object = {};  // the parts of the reply; none are empty
    string list = {};
    uint8_t manner = 0;
    // "name=value": a call whose work depends on what it asks for has several rows.
    string when = {};
};

const std::vector<Call>& calls();

// The tables of a player's file with what a newcomer has, and what a connection needs besides.
extern const char* const kNewPlayer;
extern const char* const kPlayerConnection;
// The clock went back: nothing that has happened lies in the future.
extern const char* const kHoldAtNow;
// The player starts the game or takes it out again: what was time away until now.
extern const char* const kComeBack;

}  // namespace server
