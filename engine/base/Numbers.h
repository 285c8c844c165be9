#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

namespace engine {

// A number in a smaller type; one that does not fit stays at the end of its range.
template <class T>
constexpr T held(int64_t number) {
    using Range = std::numeric_limits<T>;
    return static_cast<T>(std::clamp<int64_t>(number, Range::min(), Range::max()));
}

}  // namespace engine
