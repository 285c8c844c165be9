#pragma once

#include <cstdarg>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

// printf-style, for the code's own formats only.
[[gnu::format(printf, 1, 2)]] std::string format(const char* pattern, ...);

// One argument for a pattern that came from a file.
using Argument = std::variant<int64_t, double, std::string>;

// Fills a pattern that came from a text file, a table row or the server. A directive is filled only
// when the next argument fits it (%d %i %u %x with an integer, %f %g with any number, %s with
// anything); width, precision and flags count up to a sane limit; "%%" gives "%". Everything else
// is copied as it stands: wrong, missing or surplus placeholders never read or write anything
// foreign.
std::string fill(std::string_view pattern, const std::vector<Argument>& arguments);

template <class... Arguments>
std::string fill(std::string_view pattern, const Arguments&... arguments) {
    auto one = [](const auto& value) -> Argument {
        using T = std::decay_t<decltype(value)>;
        if constexpr (std::is_floating_point_v<T>)
            return static_cast<double>(value);
        else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
            return static_cast<int64_t>(value);
        else
            return std::string(value);
    };
    return fill(pattern, std::vector<Argument>{one(arguments)...});
}

// The decimal number that a text begins with, after white space, written with a point in every
// language; 0 without one. Words such as "infinite" are no numbers. `end` is left behind it.
double leadingNumber(const char* text, const char** end = nullptr);

}  // namespace engine
