#pragma once

#include <algorithm>
#include <compare>
#include <cstdint>
#include <cstdlib>
#include <limits>
#include <string>

// A small number that is used like a BigInteger, where neither size nor speed asks for one. It
// stays within the range of an int. Dividing by zero gives 0, and leaves the dividend over.
class PInteger {
public:
    static const PInteger ZERO, ONE;

    PInteger(int value = 0) : value_(value) {}
    // An optional sign and digits; reading ends at the first other character.
    explicit PInteger(const std::string& text) : PInteger(held(std::atoll(text.c_str()))) {}

    PInteger& operator+=(PInteger o) { return *this = held(wide() + o.wide()); }
    PInteger& operator-=(PInteger o) { return *this = held(wide() - o.wide()); }
    PInteger& operator*=(PInteger o) { return *this = held(wide() * o.wide()); }
    PInteger& operator/=(PInteger o) { return *this = held(o.value_ ? wide() / o.wide() : 0); }
    // Unlike that of a BigInteger, the remainder is negative when just one of the two is.
    PInteger& operator%=(PInteger o) {
        const int64_t rest = std::abs(o.value_ ? wide() % o.wide() : wide());
        return *this = held((value_ < 0) == (o.value_ < 0) ? rest : -rest);
    }
    friend PInteger operator+(PInteger a, PInteger b) { return a += b; }
    friend PInteger operator-(PInteger a, PInteger b) { return a -= b; }
    friend PInteger operator*(PInteger a, PInteger b) { return a *= b; }
    friend PInteger operator/(PInteger a, PInteger b) { return a /= b; }
    friend PInteger operator%(PInteger a, PInteger b) { return a %= b; }

    int compare(PInteger o) const { return (value_ > o.value_) - (value_ < o.value_); }
    friend auto operator<=>(PInteger, PInteger) = default;
    PInteger& flip_positive() { return *this = held(-wide()); }

    std::string to_string() const { return std::to_string(value_); }
    std::string to_currency() const { return to_string(); }
    int to_number() const { return value_; }

private:
    int64_t wide() const { return value_; }
    static int held(int64_t value) {
        using Range = std::numeric_limits<int>;
        return static_cast<int>(std::clamp<int64_t>(value, Range::min(), Range::max()));
    }
    int value_;
};

inline const PInteger PInteger::ZERO{0}, PInteger::ONE{1};
