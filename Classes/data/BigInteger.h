#pragma once

#include <cstdint>
#include <cstring>
#include <iosfwd>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

// A whole number without an upper end: coins, hit points, damage, combat power. Shown in full, or
// short as players read it ("1.23K", "10.00aa").
//
// The digits stand in segments of eight, the lowest first. Values of up to 48 digits live inside
// the object, so the numbers of everyday play need no memory of their own.
class BigInteger {
public:
    // Eight decimal digits each.
    class Segments {
    public:
        static constexpr uint32_t kInside = 6;

        Segments() = default;
        Segments(const Segments& other) { assign(other.data(), other.size_); }
        Segments(Segments&& other) noexcept { take(other); }
        ~Segments() {
            if (capacity_ > kInside) delete[] heap_;
        }
        Segments& operator=(const Segments& other) {
            if (this != &other) assign(other.data(), other.size_);
            return *this;
        }
        Segments& operator=(Segments&& other) noexcept {
            if (this == &other) return *this;
            if (capacity_ > kInside) delete[] heap_;
            take(other);
            return *this;
        }

        uint32_t size() const { return size_; }
        bool empty() const { return size_ == 0; }
        int32_t* data() { return capacity_ > kInside ? heap_ : inside_; }
        const int32_t* data() const { return capacity_ > kInside ? heap_ : inside_; }
        int32_t& operator[](uint32_t i) { return data()[i]; }
        int32_t operator[](uint32_t i) const { return data()[i]; }
        int32_t back() const { return data()[size_ - 1]; }
        void clear() { size_ = 0; }
        void pop_back() { --size_; }
        void push_back(int32_t segment) {
            if (size_ == capacity_) reserve(2 * capacity_);
            data()[size_++] = segment;
        }
        void resize(uint32_t size) {  // new ones are 0
            if (size > capacity_) reserve(size);
            if (size > size_) std::memset(data() + size_, 0, (size - size_) * sizeof(int32_t));
            size_ = size;
        }
        void reserve(uint32_t capacity);

    private:
        void assign(const int32_t* from, uint32_t size) {
            if (size > capacity_) {
                size_ = 0;
                reserve(size);
            }
            std::memcpy(data(), from, size * sizeof(int32_t));
            size_ = size;
        }
        void take(Segments& other) noexcept {
            size_ = std::exchange(other.size_, 0);
            capacity_ = std::exchange(other.capacity_, kInside);
            if (capacity_ > kInside)
                heap_ = other.heap_;
            else
                std::memcpy(inside_, other.inside_, sizeof inside_);
        }

        uint32_t size_ = 0, capacity_ = kInside;
        union {
            int32_t inside_[kInside] = {};
            int32_t* heap_;
        };
    };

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
    BigInteger& operator=(BigInteger&&) noexcept = default;

    int compare(const BigInteger& other) const;  // -1, 0 or 1
    bool operator<(const BigInteger& o) const { return compare(o) < 0; }
    bool operator<=(const BigInteger& o) const { return compare(o) <= 0; }
    bool operator>(const BigInteger& o) const { return compare(o) > 0; }
    bool operator>=(const BigInteger& o) const { return compare(o) >= 0; }
    bool operator==(const BigInteger& o) const { return compare(o) == 0; }
    bool operator!=(const BigInteger& o) const { return compare(o) != 0; }

    BigInteger& operator+=(const BigInteger& other) { return add(other, other.positive); }
    BigInteger& operator-=(const BigInteger& other) { return add(other, !other.positive); }
    BigInteger& operator*=(const BigInteger& other) { return *this = *this * other; }
    // Cut toward zero; the remainder takes the dividend's sign. By zero throws arithmetic_error.
    BigInteger& operator/=(const BigInteger& other) { return *this = *this / other; }
    BigInteger& operator%=(const BigInteger& other) { return *this = *this % other; }
    friend BigInteger operator+(BigInteger a, const BigInteger& b) { return std::move(a += b); }
    friend BigInteger operator-(BigInteger a, const BigInteger& b) { return std::move(a -= b); }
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
    BigInteger& add(const BigInteger& other, bool otherPositive);
    static int compareMagnitudes(const Segments& a, const Segments& b);
};

// Both at once, of the magnitudes.
void divide(const BigInteger& dividend, const BigInteger& divisor, BigInteger& quotient,
            BigInteger& remainder);
// The magnitude of a product, by convolution.
void __fft_mul(const BigInteger& a, const BigInteger& b, BigInteger& out);
