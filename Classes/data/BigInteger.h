#pragma once

#include <cstdint>
#include <iosfwd>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

#include "data/Segments.h"

// A whole number without an upper end: coins, hit points, damage, combat power. Shown in full, or
// short as players read it ("1.23K", "10.00aa").
class BigInteger {
public:
    class arithmetic_error : public std::runtime_error {
    public:
        using std::runtime_error::runtime_error;
    };

    static const BigInteger ZERO, ONE;

    BigInteger() = default;
    BigInteger(const BigInteger& other) : segments(other.segments), positive(other.positive) {}
    BigInteger(BigInteger&& other) noexcept
        : segments(std::move(other.segments)), positive(std::exchange(other.positive, true)) {}
    // An optional "-" and decimal digits; reading ends at the first other character.
    BigInteger(std::string_view text);
    BigInteger(const std::string& text) : BigInteger(std::string_view(text)) {}
    BigInteger(const char* text) : BigInteger(std::string_view(text ? text : "")) {}
    BigInteger(long long value);
    BigInteger(long value) : BigInteger(static_cast<long long>(value)) {}
    BigInteger(int value) : BigInteger(static_cast<long long>(value)) {}
    BigInteger& operator=(const BigInteger&) = default;
    BigInteger& operator=(BigInteger&& other) noexcept {
        const bool isPositive = std::exchange(other.positive, true);  // it may be this one
        segments = std::move(other.segments);
        positive = isPositive;
        force_fft = other.force_fft;
        return *this;
    }

    int compare(const BigInteger& other) const {  // -1, 0 or 1
        if (positive != other.positive) return positive ? 1 : -1;
        const int magnitudes = segments.compare(other.segments);
        return positive ? magnitudes : -magnitudes;
    }
    bool operator<(const BigInteger& o) const { return compare(o) < 0; }
    bool operator<=(const BigInteger& o) const { return compare(o) <= 0; }
    bool operator>(const BigInteger& o) const { return compare(o) > 0; }
    bool operator>=(const BigInteger& o) const { return compare(o) >= 0; }
    bool operator==(const BigInteger& o) const { return compare(o) == 0; }
    bool operator!=(const BigInteger& o) const { return compare(o) != 0; }

    BigInteger& operator+=(const BigInteger& other) { return add(*this, other, other.positive); }
    BigInteger& operator-=(const BigInteger& other) { return add(*this, other, !other.positive); }
    BigInteger& operator*=(const BigInteger& other) { return *this = *this * other; }
    // Cut toward zero; the remainder takes the dividend's sign. By zero throws arithmetic_error.
    BigInteger& operator/=(const BigInteger& other) { return *this = *this / other; }
    BigInteger& operator%=(const BigInteger& other) { return *this = *this % other; }
    friend BigInteger operator+(const BigInteger& a, const BigInteger& b) {
        BigInteger sum;
        sum.add(a, b, b.positive);
        return sum;
    }
    friend BigInteger operator-(const BigInteger& a, const BigInteger& b) {
        BigInteger rest;
        rest.add(a, b, !b.positive);
        return rest;
    }
    BigInteger operator*(const BigInteger& other) const;
    BigInteger operator/(const BigInteger& other) const;
    BigInteger operator%(const BigInteger& other) const;

    BigInteger& pow(int exponent);
    BigInteger pow(int exponent, std::map<int, BigInteger>& memo) const;

    BigInteger& clear();
    BigInteger& abs();
    BigInteger& flip_positive();
    BigInteger& delete_precode_zero();

    bool is_zero() const { return segments.empty(); }
    int digits() const;  // 0 for zero
    static int segment_length(int value);
    int trailing_zeros() const;  // 1 for zero
    int to_builtin() const {
        return segments.empty() ? 0 : segments[0];
    }  // the lowest eight digits

    std::string to_string() const;
    std::string to_currency() const;  // "overflow" from 405 characters on
    int to_number() const;            // held within the range of an int
    double to_real() const;

    friend std::ostream& operator<<(std::ostream& stream, const BigInteger& value);
    friend std::istream& operator>>(std::istream& stream, BigInteger& value);

    Segments segments;
    bool positive = true;  // also for zero
    bool force_fft =
        false;  // multiplies the way of very long numbers; a copy does not take it over

private:
    // Becomes a + b, where b counts as if it had the sign given. May be `a` itself.
    BigInteger& add(const BigInteger& a, const BigInteger& b, bool bPositive) {
        const bool aPositive = a.positive;
        if (Segments::areShort(a.segments, b.segments)) {
            if (aPositive == bPositive) {
                positive = aPositive;
                segments.setSum(a.segments, b.segments);
            } else {
                const bool isTurned = segments.setDifference(a.segments, b.segments);
                positive = segments.empty() || (isTurned ? bPositive : aPositive);
            }
            return *this;
        }
        if (aPositive == bPositive && segments.isInside() && a.segments.isInside() &&
            b.segments.isInside()) {
            positive = aPositive;
            if (!segments.setSumInside(a.segments, b.segments)) segments.push_back(1);
            return *this;
        }
        return addLong(a, b, bPositive);
    }
    BigInteger& addLong(const BigInteger& a, const BigInteger& b, bool bPositive);
};

// Both at once, of the magnitudes.
void divide(const BigInteger& dividend, const BigInteger& divisor, BigInteger& quotient,
            BigInteger& remainder);
// The magnitude of a product, by convolution.
void __fft_mul(const BigInteger& a, const BigInteger& b, BigInteger& out);
