/*
 * Calculates with whole decimal numbers of any length, kept as a sign and segments of eight
 * digits, the lowest first. Zero has no segments and counts as positive, and results lose their
 * empty top segments, since comparing, counting digits and dividing rely on a top that is not
 * zero. Adding and multiplying take two segments at a time as one 64-bit word. Products and
 * quotients each have a quick way for short numbers and slower ones for long numbers.
 */
#include "data/BigInteger.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <istream>
#include <limits>
#include <ostream>
#include <vector>

#include "engine/base/Text.h"

namespace {

using Two = unsigned __int128;

constexpr int32_t kBase = Segments::kBase;
constexpr int kSegmentDigits = 8;
// Above this many products of segments the convolution is faster.
constexpr uint64_t kLongProduct = 1048576;

constexpr int32_t kPowersOfTen[] = {1, 10, 100, 1000, 10000, 100000, 1000000, 10000000};

// Of a segment.
int digitsOf(int32_t value) {
    // 350 reaches 1, 10 and 100 but not 1000, so it has 3 digits; 0 has none. The test against
    // eight comes first, because the table ends there.
    int digits = 0;
    while (digits < kSegmentDigits && value >= kPowersOfTen[digits]) ++digits;
    return digits;
}

// Pairs of digits, "00" to "99".
struct Pairs {
    char text[200];
    constexpr Pairs() : text() {
        for (int i = 0; i < 100; ++i) {
            text[2 * i] = static_cast<char>('0' + i / 10);
            text[2 * i + 1] = static_cast<char>('0' + i % 10);
        }
    }
};
constexpr Pairs kPairs;

// All eight digits of a segment.
void writeSegment(char* to, uint32_t segment) {
    // 1234567 splits into 123 and 4567 and then into 01, 23, 45 and 67, so the leading zero is
    // written too: "01234567".
    const uint32_t high = segment / 10000, low = segment % 10000;
    std::memcpy(to, kPairs.text + 2 * (high / 100), 2);
    std::memcpy(to + 2, kPairs.text + 2 * (high % 100), 2);
    std::memcpy(to + 4, kPairs.text + 2 * (low / 100), 2);
    std::memcpy(to + 6, kPairs.text + 2 * (low % 100), 2);
}

// Eight digits at once: neighbours are joined to pairs, pairs to fours, fours to the whole.
uint32_t readSegment(const char* from) {
    // Needs eight digits and a processor that stores the lowest byte first. From "12345678" the
    // first step leaves 12, 34, 56 and 78 in every other byte; the masks drop the bytes between.
    // The upper half of the first product is then 12 * 1000000 + 56 * 100, that of the second 34 *
    // 10000 + 78, together 12345678.
    uint64_t chunk;
    std::memcpy(&chunk, from, 8);
    chunk -= 0x3030303030303030ull;
    chunk = chunk * 10 + (chunk >> 8);
    return static_cast<uint32_t>(
        (((chunk & 0x000000ff000000ffull) * 0x000f424000000064ull) +
         (((chunk >> 16) & 0x000000ff000000ffull) * 0x0000271000000001ull)) >>
        32);
}

}  // namespace

const BigInteger BigInteger::ZERO(0);
const BigInteger BigInteger::ONE(1);

void Segments::grow(uint32_t size) {
    // At least doubles, so that adding segment after segment seldom copies, and stays even,
    // because segments are also read in pairs: 9 wanted with room for 4 gives 10.
    const uint32_t capacity = (std::max(size, 2 * capacity_) + 1) & ~1u;
    auto* memory = new int32_t[capacity];
    std::memcpy(memory, data(), 2 * words() * sizeof(int32_t));
    // The old memory is still read by the copy above, so it can go only now.
    release();
    heap_ = memory;
    capacity_ = capacity;
}

void Segments::resizeLong(uint32_t size) {
    if (size > capacity_) grow(size);
    // Inside the object the spare places are kept at zero, so growing needs no clearing and
    // shrinking clears what it drops. On the heap the new places are cleared, and the second half
    // of the last pair as well: from 5 to 3 segments, place 3 becomes 0, or the last word would
    // read an old segment.
    const uint32_t from = std::min(size, size_), end = isInside() ? size_ : (size + 1) & ~1u;
    if (from < end) std::memset(data() + from, 0, (end - from) * sizeof(int32_t));
    size_ = size;
}

void Segments::assignLong(const Segments& other) {
    if (other.size_ > capacity_) {
        // Nothing of the old value is needed, so `grow` is left with nothing to copy.
        size_ = 0;
        grow(other.size_);
    }
    resize(other.size_);
    std::memcpy(data(), other.data(), size_ * sizeof(int32_t));
}

// --- making ---

BigInteger::BigInteger(std::string_view text) {
    if (!text.empty() && text.front() == '-') {
        positive = false;
        text.remove_prefix(1);
    }
    // Reading stops at the first character that is no digit; a text without digits gives zero.
    std::size_t length = 0;
    while (length < text.size() && text[length] >= '0' && text[length] <= '9') ++length;
    std::size_t begin = 0;
    while (begin < length && text[begin] == '0') ++begin;
    const std::size_t count = length - begin;
    // Rounded up: ten digits need (10 + 7) / 8 = 2 segments.
    segments.resize(static_cast<uint32_t>((count + kSegmentDigits - 1) / kSegmentDigits));
    int32_t* segment = segments.data();
    std::size_t end = length;
    // Goes from the end, where the lowest segment lies: "1234567890" gives 34567890 first, and the
    // 12 that remains becomes the top.
    for (; end >= begin + kSegmentDigits; end -= kSegmentDigits)
        *segment++ = static_cast<int32_t>(readSegment(text.data() + end - kSegmentDigits));
    if (end > begin) {
        int32_t top = 0;
        for (std::size_t i = begin; i < end; ++i) top = top * 10 + (text[i] - '0');
        *segment = top;
    }
    // "-0" and "-" become plain zero, for there is no negative one.
    if (segments.empty()) positive = true;
}

BigInteger::BigInteger(long long value) : positive(value >= 0) {
    // Negated as an unsigned value, because the lowest long long has no positive counterpart.
    auto magnitude = value < 0 ? 0 - static_cast<unsigned long long>(value)
                               : static_cast<unsigned long long>(value);
    for (; magnitude > 0; magnitude /= kBase)
        segments.push_back(static_cast<int32_t>(magnitude % kBase));
}

BigInteger& BigInteger::clear() {
    segments.clear();
    positive = true;
    return *this;
}
BigInteger& BigInteger::abs() {
    positive = true;
    return *this;
}
BigInteger& BigInteger::flip_positive() {
    // Zero stays positive.
    positive = segments.empty() || !positive;
    return *this;
}
BigInteger& BigInteger::delete_precode_zero() {
    segments.dropZeros();
    if (segments.empty()) positive = true;
    return *this;
}

// --- adding ---

BigInteger& BigInteger::addLong(const BigInteger& a, const BigInteger& b, bool bPositive) {
    // The sign of `b` comes in `bPositive` and its own is not read, so subtracting is adding with
    // the sign turned. For 5 and -8 the signs differ, the larger magnitude is 8, and 8 - 5 gets
    // the sign of the 8: -3.
    const bool aPositive = a.positive, isSum = aPositive == bPositive;
    // A sum only asks which one has more words.
    const int order = isSum ? static_cast<int>(a.segments.words() >= b.segments.words()) * 2 - 1
                            : a.segments.compare(b.segments);
    // Only opposite signs with equal magnitudes get here.
    if (order == 0) return clear();
    const Segments &larger = order < 0 ? b.segments : a.segments,
                   &smaller = order < 0 ? a.segments : b.segments;
    // Both lengths are taken before the resize, which may change one of the operands.
    const uint32_t words = larger.words(), shared = smaller.words();
    segments.resize(2 * words);  // it may be one of the two
    positive = order < 0 ? bPositive : aPositive;

    // Taken after the resize, since that may move the memory of an operand.
    const int32_t *from = larger.data(), *with = smaller.data();
    int32_t* to = segments.data();
    uint64_t carry = 0;
    uint32_t i = 0;
    const auto walk = [&](auto step) {
        // First the words that both have, then the longer one's for as long as something is
        // carried. The words left over do not change and are copied below, unless the result
        // already lies there.
        for (; i < shared; ++i)
            Segments::store(to, i, step(Segments::load(from, i), Segments::load(with, i), carry));
        for (; i < words && carry; ++i)
            Segments::store(to, i, step(Segments::load(from, i), 0, carry));
    };
    if (isSum)
        walk([](uint64_t a, uint64_t b, uint64_t& carry) { return Segments::sum(a, b, carry); });
    else
        walk([](uint64_t a, uint64_t b, uint64_t& carry) {
            return Segments::difference(a, b, carry);
        });
    if (to != from) std::memcpy(to + 2 * i, from + 2 * i, (words - i) * sizeof(uint64_t));
    // Only a sum can carry beyond the top; a difference takes the smaller from the larger.
    if (carry) segments.push_back(1);
    return delete_precode_zero();
}

// --- multiplying ---

namespace {

constexpr uint64_t kSixteen = 10000000000000000;  // 10^16

// A word holds the higher segment in its upper half: 12 and 34567890 become 1234567890. `toWord`
// splits it again.
uint64_t toSixteen(uint64_t word) {
    return (word >> 32) * kBase + (word & 0xffffffff);
}
uint64_t toWord(uint64_t sixteenDigits) {
    return ((sixteenDigits / kBase) << 32) | (sixteenDigits % kBase);
}

// A magnitude in steps of sixteen digits, whose products the processor makes in one go.
class Limbs {
public:
    explicit Limbs(const Segments& segments) : size_(segments.words()) {
        // Up to 512 digits fit into the object itself, without asking for memory.
        if (size_ > kFew) many_.resize(size_);
        at_ = size_ > kFew ? many_.data() : few_;
        for (uint32_t i = 0; i < size_; ++i) at_[i] = toSixteen(segments.word(i));
    }
    // `at_` may point into the object's own array, so a copy would point into the other one.
    Limbs(const Limbs&) = delete;
    Limbs& operator=(const Limbs&) = delete;
    uint32_t size() const { return size_; }
    uint64_t operator[](uint32_t i) const { return at_[i]; }

private:
    static constexpr uint32_t kFew = 32;
    uint32_t size_;
    uint64_t few_[kFew];
    std::vector<uint64_t> many_;
    uint64_t* at_;
};

// Takes the lowest sixteen digits off a value below 2^117. The processor divides such values far
// slower than it multiplies with the reciprocal, which is at most two too low.
uint64_t takeSixteen(Two& value) {
    // 2^117 / 10^16 just fits 64 bits, and so does a value below 2^117 without its lowest 53 bits.
    // The upper half of their product is the quotient, or slightly less.
    constexpr auto kReciprocal = static_cast<uint64_t>((Two(1) << 117) / kSixteen);
    auto quotient =
        static_cast<uint64_t>((Two(static_cast<uint64_t>(value >> 53)) * kReciprocal) >> 64);
    // The upper bits may be lost here: the true rest is below 3 * 10^16 and fits 64 bits.
    uint64_t rest = static_cast<uint64_t>(value) - quotient * kSixteen;
    for (int i = 0; i < 2; ++i) {
        // Corrects without a branch: `0 - isOver` is either all zeros or all ones, so 10^16 is
        // taken off or nothing is.
        const uint64_t isOver = rest >= kSixteen;
        quotient += isOver;
        rest -= kSixteen & (0 - isOver);
    }
    // The caller's value becomes the quotient, which is what the next column has to carry.
    value = quotient;
    return rest;
}

// Four segments fit a number that the processor knows.
Two toBinary(const Segments& segments) {
    return segments.empty()
               ? 0
               : (segments.size() > 2 ? Two(toSixteen(segments.word(1))) * kSixteen : 0) +
                     toSixteen(segments.word(0));
}
void fromBinary(Two value, Segments& segments) {
    // The value must be below 10^32, since the second word takes everything above the lowest
    // sixteen digits.
    segments.resize(4);
    segments.setWord(0, toWord(takeSixteen(value)));
    segments.setWord(1, toWord(static_cast<uint64_t>(value)));
    segments.dropZeros();
}

}  // namespace

BigInteger BigInteger::operator*(const BigInteger& other) const {
    BigInteger product;
    const uint32_t n = segments.size(), m = other.segments.size();
    if (n == 0 || m == 0) return product;
    // Both fit sixteen digits, so one multiplication of the processor does it. `force_fft` on
    // either side passes this by.
    if (n <= 2 && m <= 2 && !force_fft && !other.force_fft) {
        fromBinary(Two(toSixteen(segments.word(0))) * toSixteen(other.segments.word(0)),
                   product.segments);
        product.positive = positive == other.positive;
        return product;
    }
    if (force_fft || other.force_fft || uint64_t{n} * m > kLongProduct) {
        __fft_mul(*this, other, product);
    } else {
        // Column by column. A column has at most 512 products of less than 10^32, and what the one
        // before carries.
        const Limbs a(segments), b(other.segments);
        const uint32_t count = a.size() + b.size();
        product.segments.resize(2 * count);
        Two sum = 0;
        for (uint32_t k = 0; k + 1 < count; ++k) {
            // Column k adds up the products whose places sum to k, and the bounds keep both places
            // in range: with 3 and 2 limbs, column 3 has only a[2] * b[1].
            const uint32_t end = std::min(k + 1, a.size());
            for (uint32_t i = k < b.size() ? 0 : k - b.size() + 1; i < end; ++i)
                sum += Two(a[i]) * b[k - i];
            product.segments.setWord(k, toWord(takeSixteen(sum)));
        }
        // The last column has no products of its own, only what was carried.
        product.segments.setWord(count - 1, toWord(static_cast<uint64_t>(sum)));
    }
    product.positive = positive == other.positive;
    // `delete_precode_zero` gives a reference, and without the move the whole product would be
    // copied.
    return std::move(product.delete_precode_zero());
}

namespace {

struct Complex {
    double re, im;
    Complex operator+(Complex o) const { return {re + o.re, im + o.im}; }
    Complex operator-(Complex o) const { return {re - o.re, im - o.im}; }
    Complex operator*(Complex o) const { return {re * o.re - im * o.im, im * o.re + re * o.im}; }
};

// In place; `roots` are the n roots of unity, conjugated for the way back.
void transform(std::vector<Complex>& values, const std::vector<Complex>& roots) {
    // The size must be a power of two. Values first change places so that each lands at its index
    // with the bits reversed, then neighbouring parts are joined to twice the length until one is
    // left. The way back is not divided by n here; the caller does that.
    const std::size_t n = values.size();
    // j is i with its bits reversed, counted up from the top bit: of 8 values, 1 goes with 4 and 3
    // with 6. The test i < j swaps each pair once, not back again.
    for (std::size_t i = 1, j = 0; i < n; ++i) {
        std::size_t bit = n >> 1;
        for (; j & bit; bit >>= 1) j ^= bit;
        j ^= bit;
        if (i < j) std::swap(values[i], values[j]);
    }
    for (std::size_t length = 2; length <= n; length *= 2) {
        // One table of n roots serves all lengths: a part of length 4 among 16 takes every fourth
        // root.
        const std::size_t half = length / 2, step = n / length;
        for (std::size_t start = 0; start < n; start += length)
            for (std::size_t k = 0; k < half; ++k) {
                const Complex even = values[start + k],
                              odd = values[start + k + half] * roots[k * step];
                values[start + k] = even + odd;
                values[start + k + half] = even - odd;
            }
    }
}

// Four decimal digits each, the lowest first.
std::vector<Complex> fourDigits(const Segments& segments, std::size_t size) {
    std::vector<Complex> digits(size, Complex{0, 0});
    for (uint32_t i = 0; i < segments.size(); ++i) {
        // 12345678 gives 5678 and then 1234. Small digits keep the sums of products low enough to
        // be rounded to the right whole number.
        digits[2 * i].re = segments[i] % 10000;
        digits[2 * i + 1].re = segments[i] / 10000;
    }
    return digits;
}

}  // namespace

void __fft_mul(const BigInteger& a, const BigInteger& b, BigInteger& out) {
    // At least twice as many places as the longer number has digits of four, so the top of the
    // product cannot run round into its bottom: two segments each make 4 digits and a size of 8.
    const std::size_t count = 2 * std::size_t{std::max(a.segments.size(), b.segments.size())};
    std::size_t size = 1;
    while (size / 2 < count) size *= 2;
    std::vector<Complex> roots(size);
    for (std::size_t j = 0; j < size; ++j) {
        const double angle =
            2 * 3.141592653589793 * static_cast<double>(j) / static_cast<double>(size);
        roots[j] = {std::cos(angle), std::sin(angle)};
    }
    std::vector<Complex> left = fourDigits(a.segments, size), right = fourDigits(b.segments, size);
    transform(left, roots);
    transform(right, roots);
    for (std::size_t i = 0; i < size; ++i) left[i] = left[i] * right[i];
    // Conjugated roots turn the transform round.
    for (Complex& root : roots) root.im = -root.im;
    transform(left, roots);

    // Both factors have been read by now. The sign is left to the caller.
    out.segments.clear();
    int64_t carry = 0;
    const auto next = [&](std::size_t i) {
        // Division by the size completes the way back, and adding a half rounds away the error of
        // the doubles.
        if (i < size) carry += static_cast<int64_t>(left[i].re / static_cast<double>(size) + 0.5);
        const int64_t digit = carry % 10000;
        carry /= 10000;
        return static_cast<int32_t>(digit);
    };
    for (std::size_t i = 0; i < size || carry > 0; i += 2) {
        // Taken on its own, because `next` changes the carry and the order of two calls within one
        // expression is not fixed.
        const int32_t low = next(i);
        out.segments.push_back(low + 10000 * next(i + 1));
    }
    out.delete_precode_zero();
}

// --- dividing ---

namespace {

// By a single segment; gives the rest.
int32_t divideByOne(const Segments& a, int32_t divisor, Segments& quotient) {
    quotient.resize(a.size());
    uint64_t rest = 0;
    for (uint32_t i = a.size(); i-- > 0;) {
        // The rest is below the divisor, so each quotient fits one segment. 3|50000000 by 7 gives
        // 0 with rest 3, then 350000000 / 7 = 50000000; the empty top is dropped by the caller.
        rest = rest * kBase + static_cast<uint64_t>(a[i]);
        quotient[i] = static_cast<int32_t>(rest / static_cast<uint64_t>(divisor));
        rest %= static_cast<uint64_t>(divisor);
    }
    return static_cast<int32_t>(rest);
}

// Multiplies in place. The carry stays below the factor, so the value grows by one segment at
// most.
void scale(Segments& value, int32_t factor) {
    uint64_t carry = 0;
    for (uint32_t i = 0; i < value.size(); ++i) {
        carry += static_cast<uint64_t>(value[i]) * static_cast<uint64_t>(factor);
        value[i] = static_cast<int32_t>(carry % kBase);
        carry /= kBase;
    }
    if (carry) value.push_back(static_cast<int32_t>(carry));
}

}  // namespace

// Divides the magnitudes and gives both results as positive; the operators set the signs.
// `quotient` must be neither of the operands, for it is cleared before they are read.
void divide(const BigInteger& dividend, const BigInteger& divisor, BigInteger& quotient,
            BigInteger& remainder) {
    if (divisor.is_zero()) throw BigInteger::arithmetic_error("Divide by zero");
    quotient.clear();
    const uint32_t n = divisor.segments.size();
    if (dividend.segments.size() < n) {
        remainder = dividend;
        remainder.abs();
        return;
    }
    if (Segments::areShort(dividend.segments, divisor.segments)) {
        const Two a = toBinary(dividend.segments), b = toBinary(divisor.segments);
        const Two result = a / b;
        fromBinary(a - result * b, remainder.segments);
        fromBinary(result, quotient.segments);
        remainder.abs();
        return;
    }
    if (n == 1) {
        const int32_t rest = divideByOne(dividend.segments, divisor.segments[0], quotient.segments);
        remainder = BigInteger(rest);
        quotient.delete_precode_zero();
        return;
    }

    // Long division, segment by segment. Both sides are scaled first, so that the divisor's top
    // segment is large and each guess is at most two too high.
    const int32_t factor = kBase / (divisor.segments.back() + 1);
    Segments rest = dividend.segments, by = divisor.segments;
    const uint32_t m = rest.size() - n;
    scale(rest, factor);
    scale(by, factor);
    // One segment above the dividend, often zero, so that the first guess also has two segments to
    // look at.
    rest.resize(m + n + 1);
    quotient.segments.resize(m + 1);
    // One segment was dealt with above, so there is a second one here.
    const uint64_t top = static_cast<uint64_t>(by[n - 1]),
                   second = static_cast<uint64_t>(by[n - 2]);
    for (uint32_t j = m + 1; j-- > 0;) {
        const uint64_t lead =
            static_cast<uint64_t>(rest[j + n]) * kBase + static_cast<uint64_t>(rest[j + n - 1]);
        uint64_t guess = lead / top, left = lead % top;
        // Tests the guess against the divisor's second segment and lowers it while it is too high.
        // Once `left` reaches the base the test can no longer hold, so the loop ends.
        while (guess >= static_cast<uint64_t>(kBase) ||
               guess * second > left * kBase + static_cast<uint64_t>(rest[j + n - 2])) {
            --guess;
            left += top;
            if (left >= static_cast<uint64_t>(kBase)) break;
        }
        int64_t borrow = 0;
        uint64_t carry = 0;
        // Takes guess times the divisor from the rest at place j. The round with i = n has no
        // divisor segment and only settles carry and borrow at the top.
        for (uint32_t i = 0; i <= n; ++i) {
            carry += guess * (i < n ? static_cast<uint64_t>(by[i]) : 0);
            int64_t digit = rest[i + j] - static_cast<int64_t>(carry % kBase) - borrow;
            carry /= kBase;
            borrow = digit < 0;
            rest[i + j] = static_cast<int32_t>(borrow ? digit + kBase : digit);
        }
        // The guess was still one too high: the divisor is added back once. What is carried out of
        // the top cancels the borrow and is dropped.
        if (borrow) {
            --guess;
            int32_t over = 0;
            for (uint32_t i = 0; i <= n; ++i) {
                const int32_t sum = rest[i + j] + (i < n ? by[i] : 0) + over;
                over = sum >= kBase;
                rest[i + j] = over ? sum - kBase : sum;
            }
        }
        quotient.segments[j] = static_cast<int32_t>(guess);
    }
    quotient.delete_precode_zero();
    BigInteger scaled;
    scaled.segments = std::move(rest);
    scaled.delete_precode_zero();
    remainder.clear();
    // Scaling both sides leaves the quotient alone but multiplies the rest: 17 by 5 doubled is 34
    // by 10, again 3, with rest 4, and 4 / 2 = 2.
    divideByOne(scaled.segments, factor, remainder.segments);
    remainder.delete_precode_zero();
}

BigInteger BigInteger::operator/(const BigInteger& other) const {
    BigInteger quotient, remainder;
    divide(*this, other, quotient, remainder);
    // Rounds towards zero: -7 / 2 is -3, and the rest takes the dividend's sign, -1.
    quotient.positive = quotient.is_zero() || positive == other.positive;
    return quotient;
}

BigInteger BigInteger::operator%(const BigInteger& other) const {
    BigInteger quotient, remainder;
    divide(*this, other, quotient, remainder);
    remainder.positive = remainder.is_zero() || positive;
    return remainder;
}

BigInteger& BigInteger::pow(int exponent) {
    BigInteger result(1), power(*this);
    // Squares and halves: for 13 the result takes the powers 1, 4 and 8. The last square is left
    // out as nobody needs it. Exponents of 0 and below give 1.
    for (; exponent > 0; exponent /= 2) {
        if (exponent % 2) result *= power;
        if (exponent > 1) power *= power;
    }
    return *this = std::move(result);
}

// The memo knows only the exponent, so each map must serve a single base.
BigInteger BigInteger::pow(int exponent, std::map<int, BigInteger>& memo) const {
    const auto known = memo.find(exponent);
    if (known != memo.end()) return known->second;
    BigInteger result(*this);
    result.pow(exponent);
    if (exponent > 1) memo.emplace(exponent, result);
    return result;
}

// --- texts and numbers ---

int BigInteger::segment_length(int value) {
    int digits = 0;
    for (; value != 0; value /= 10) ++digits;
    return digits;
}

int BigInteger::digits() const {
    if (segments.empty()) return 0;
    return static_cast<int>(segments.size() - 1) * kSegmentDigits + digitsOf(segments.back());
}

int BigInteger::trailing_zeros() const {
    // Zero counts as the one digit "0". Otherwise some segment is not zero, which ends both loops:
    // 120 * 10^8 has 8 zeros from its empty segment and one from 120.
    if (segments.empty()) return 1;
    uint32_t low = 0;
    while (segments[low] == 0) ++low;
    int zeros = static_cast<int>(low) * kSegmentDigits;
    for (int32_t segment = segments[low]; segment % 10 == 0; segment /= 10) ++zeros;
    return zeros;
}

std::string BigInteger::to_string() const {
    if (segments.empty()) return "0";
    const std::size_t sign = positive ? 0 : 1;
    const std::size_t topDigits = static_cast<std::size_t>(digitsOf(segments.back()));
    // Filled with minus signs, so the sign already stands and the digits overwrite the rest.
    std::string text(sign + topDigits + kSegmentDigits * (segments.size() - 1), '-');
    char top[kSegmentDigits];
    writeSegment(top, static_cast<uint32_t>(segments.back()));
    char* to = text.data() + sign;
    std::memcpy(to, top + kSegmentDigits - topDigits, topDigits);
    to += topDigits;
    for (uint32_t i = segments.size() - 1; i-- > 0; to += kSegmentDigits)
        writeSegment(to, static_cast<uint32_t>(segments[i]));
    return text;
}

std::string BigInteger::to_currency() const {
    // The first digits and their number are enough; a minus sign counts as a character.
    const int length = digits() + (positive ? 0 : 1);
    // From 405 characters on there is no suffix; the last one in use is "ez".
    if (length / 3 > 134) return "overflow";
    if (length <= 3) return to_string();
    char text[2 * kSegmentDigits + 1];
    char* end = text;
    if (!positive) *end++ = '-';
    // The top segment goes without leading zeros and the next with all eight digits, which is
    // enough for the five characters at most that are shown.
    end = std::to_chars(end, text + sizeof text, segments.back()).ptr;
    if (segments.size() > 1) {
        writeSegment(end, static_cast<uint32_t>(segments[segments.size() - 2]));
        end += kSegmentDigits;
    }

    // One to three characters stand before the point and two after it, cut off and not rounded:
    // 1234567 gives "1.23M", 12345 "12.34K" and 123456 "123.45K".
    const int places[] = {5, 3, 4};
    const int shown = places[length % 3];
    const int index = length % 3 == 0 ? length / 3 - 1 : length / 3;
    char out[16];
    char* to = out;
    int from = 0;
    if (!positive) *to++ = text[from++];
    // The minus can take the only place before the point: -123 has four characters and becomes
    // "-0.12K".
    if (from == shown - 2) *to++ = '0';
    while (from < shown - 2) *to++ = text[from++];
    *to++ = '.';
    while (from < shown) *to++ = text[from++];
    // After T come pairs of letters, so 10^15, with index 5, is "1.00aa".
    if (index < 5) {
        *to++ = "KMBT"[index - 1];
    } else {
        *to++ = static_cast<char>('a' + (index - 5) / 26);
        *to++ = static_cast<char>('a' + (index - 5) % 26);
    }
    return {out, to};
}

int BigInteger::to_number() const {
    const int limit = std::numeric_limits<int>::max();
    // More than two segments are beyond an int anyway. Values out of range stop at its limits, and
    // the negative side reaches one further: 3000000000 gives 2147483647.
    int64_t magnitude = segments.size() > 2 ? std::numeric_limits<int64_t>::max() : 0;
    if (segments.size() <= 2)
        for (uint32_t i = segments.size(); i-- > 0;) magnitude = magnitude * kBase + segments[i];
    if (positive) return static_cast<int>(std::min<int64_t>(magnitude, limit));
    return static_cast<int>(-std::min<int64_t>(magnitude, int64_t{limit} + 1));
}

double BigInteger::to_real() const {
    using Limits = std::numeric_limits<double>;
    // The clamp keeps numbers beyond a double's range at its largest finite value.
    return std::clamp(engine::leadingNumber(to_string().c_str()), Limits::lowest(), Limits::max());
}

std::ostream& operator<<(std::ostream& stream, const BigInteger& value) {
    return stream << value.to_string();
}

std::istream& operator>>(std::istream& stream, BigInteger& value) {
    value.clear();
    if (!stream) return stream;
    std::string text;
    // Skips everything up to a minus or a digit. From "ab-12x" it reads -12 and leaves the x in
    // the stream, because `peek` does not take it; without a number the value stays zero.
    for (char c; text.empty() && stream.get(c);)
        if (c == '-' || (c >= '0' && c <= '9')) text += c;
    if (text.empty()) return stream;
    for (int next = stream.peek(); next >= '0' && next <= '9'; next = stream.peek())
        text += static_cast<char>(stream.get());
    value = BigInteger(text);
    return stream;
}
