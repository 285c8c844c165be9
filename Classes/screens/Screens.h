#pragma once

#include <string_view>
#include <vector>

// The game's screens by a short name: what the debug menus offer, and what a play opens without
// walking there. Each opens on top of what is there, as its own button would.
namespace screens {

bool open(std::string_view name);  // false for an unknown name
std::vector<std::string_view> names();

}  // namespace screens
