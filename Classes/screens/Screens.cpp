/*
 * Keeps a map from names to openers, filled by add and searched by open.
 */
#include "screens/Screens.h"

#include <map>

namespace screens {

// The map is created on first use, so add works however early it is called.
static std::map<std::string_view, Opener>& openers() {
    static std::map<std::string_view, Opener> all;
    return all;
}

// A name added twice keeps the later opener.
void add(std::string_view name, Opener open) {
    openers()[name] = open;
}

bool open(std::string_view name) {
    const auto opener = openers().find(name);
    if (opener == openers().end()) return false;
    opener->second();
    return true;
}

std::vector<std::string_view> names() {
    std::vector<std::string_view> names;
    for (const auto& [name, open] : openers()) names.push_back(name);
    return names;
}

}  // namespace screens
