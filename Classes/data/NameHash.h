#pragma once

#include <cstdint>
#include <functional>
#include <string_view>
#include <unordered_map>
#include <utility>

// The hash by which factories pick a class by name: 5381 for the empty text, else the first
// character (as a signed byte) XOR 33 times the hash of the rest. Usable in a `case`.
constexpr uint32_t nameHash(std::string_view text) {
    uint32_t hash = 5381;
    for (std::size_t i = text.size(); i-- > 0;)
        hash = static_cast<uint32_t>(static_cast<int32_t>(static_cast<signed char>(text[i]))) ^
               (33u * hash);
    return hash;
}

// Makes objects by name. Each class names its own maker at launch, so that the factory need not
// know it. A name that nobody gave makes null.
template <class Made, class... Arguments>
class NameFactory {
public:
    using Maker = std::function<Made*(Arguments...)>;
    void add(std::string_view name, Maker maker) { makers_[nameHash(name)] = std::move(maker); }
    bool has(std::string_view name) const { return makers_.count(nameHash(name)) > 0; }
    Made* create(std::string_view name, Arguments... arguments) const {
        const auto maker = makers_.find(nameHash(name));
        return maker == makers_.end() ? nullptr : maker->second(arguments...);
    }

private:
    std::unordered_map<uint32_t, Maker> makers_;
};
