#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

// What a player does in the game that no screen offers yet: plays do it by name, through the same
// tables that the screens will use. The list stands in README.md beside this file.
namespace host::game {

using Words = std::vector<std::string>;

// Calls `done` with the result code, at once or when the server has answered. False for an unknown
// action or a wrong number of words.
bool knows(const Words& words);
void act(const Words& words, std::function<void(int code)> done);

// Counts the coins and keys that the player is told he gets, from now on and over all restarts of a
// play, in a file of its own: what the game and its server say can be held against it.
void countEarnings(const std::string& folder);

// Our own tools, over whatever the game shows: for F1 in the window, and for plays. `opened` hears
// of each time from now on, before they open.
void listenForTools(std::function<void()> opened);
void openTools();

// What the game itself says the player has: coin, ruby, key, stone, level HERO, build HERO,
// copies ITEM, grade ITEM, zone, stage ...
std::optional<std::string> value(const std::string& name, int id);

}  // namespace host::game
