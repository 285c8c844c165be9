#pragma once

#include <cstdint>
#include <string_view>

// The hash by which factories pick a class by name: 5381 for the empty text, else the first
// character (as a signed byte) XOR 33 times the hash of the rest. Usable in a `case`.
constexpr uint32_t nameHash(std::string_view text) {
    uint32_t hash = 5381;
    for (std::size_t i = text.size(); i-- > 0;)
        hash = static_cast<uint32_t>(static_cast<int32_t>(static_cast<signed char>(text[i]))) ^
               (33u * hash);
    return hash;
}
