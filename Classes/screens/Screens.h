#pragma once

#include <string_view>
#include <vector>

// The game's screens by a short name: lessons and plays open them without walking there. Each opens
// on top of what is there, as its own button would. Every room names its own at launch
// (`Register.cpp` has those of this one).
namespace screens {

using Opener = void (*)();
void add(std::string_view name, Opener open);  // the name stays where it is

bool open(std::string_view name);  // false for an unknown name
std::vector<std::string_view> names();

}  // namespace screens
