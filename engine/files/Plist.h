#pragma once

#include <string>
#include <string_view>

#include "engine/base/Value.h"

// Property lists: XML files of keys and values. Files reads them, Settings keeps itself in one.
namespace engine::plist {

// The outermost dictionary. When the text is damaged the map is empty, and `problem` tells what is
// wrong and in which line.
ValueMap parse(std::string_view text, std::string& problem);

// Numbers, bools, texts, lists and maps; other kinds are left out.
std::string print(const ValueMap& values);

}  // namespace engine::plist
