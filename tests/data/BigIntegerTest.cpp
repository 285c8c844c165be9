/*
 * Holds BigInteger against GMP on random numbers, and against fixed values where it has rules of
 * its own. RandomTexts makes decimal texts from a seed, both libraries read the same text, and
 * SAME compares what they write after each operation. The other tests pin down the edges: reading,
 * showing as currency, limits of built-in types, moves, division by zero and powers. A segment
 * holds eight decimal digits, which is why many values here lie around multiples of eight.
 */
#include "data/BigInteger.h"

#include <gmpxx.h>
#include <gtest/gtest.h>

#include <random>
#include <sstream>

namespace {

// Goes through a text, so the exponent may exceed what built-in types hold: 3 gives "1000".
BigInteger powerOfTen(int exponent) {
    return BigInteger("1" + std::string(static_cast<std::size_t>(exponent), '0'));
}

// Whole numbers as play makes them, and those on which carries and borrows break: long runs of 0
// and 9, powers of ten, and one more or less than these.
class RandomTexts {
public:
    explicit RandomTexts(unsigned seed) : random_(seed) {}

    // Gives 1 to `longest` digits in runs of 1 to 20, half of the runs random on average, the
    // others only 0 or only 9. The last run is cut to the length. Leading zeros and "-000" can
    // come out, so reading is tested as well.
    std::string next(int longest) {
        const int length = 1 + below(longest);
        std::string digits;
        while (static_cast<int>(digits.size()) < length) {
            const char kinds[] = {'0', '9', 'r', 'r'};
            const char kind = kinds[below(4)];
            for (int left = 1 + below(20); left > 0; --left)
                digits += kind == 'r' ? static_cast<char>('0' + below(10)) : kind;
        }
        digits.resize(static_cast<std::size_t>(length));
        return below(2) ? "-" + digits : digits;
    }
    // From 0 to end - 1; `end` must be above 0. The plain remainder is used because the standard
    // distributions may give other numbers with another library, and a seed should bring back the
    // same cases.
    int below(int end) { return static_cast<int>(random_() % static_cast<unsigned>(end)); }

private:
    // Each draw moves this on, so one more or one less changes all cases after it.
    std::mt19937 random_;
};

// An exponent of 0 gives 1, also for the base 0, as BigInteger::pow does.
mpz_class power(const mpz_class& base, unsigned exponent) {
    mpz_class result;
    mpz_pow_ui(result.get_mpz_t(), base.get_mpz_t(), exponent);
    return result;
}

// Needs `a` and `b` in scope for its message, and a function that returns nothing, since ASSERT_EQ
// leaves it. mpz_class(...) makes a number of GMP's unevaluated expressions.
#define SAME(ours, theirs) \
    ASSERT_EQ((ours).to_string(), mpz_class(theirs).get_str()) << a << " and " << b

// Another run: ORRIN_SEED=2 ORRIN_CASES=3000000 test_data --gtest_filter=*GMP*
int setting(const char* name, int otherwise) {
    const char* text = std::getenv(name);
    return text ? std::atoi(text) : otherwise;
}

TEST(BigInteger, AgreesWithGMP) {
    RandomTexts texts(static_cast<unsigned>(setting("ORRIN_SEED", 1)));
    for (int left = setting("ORRIN_CASES", 20000); left > 0; --left) {
        const int lengths[] = {9, 20, 40, 80, 450};
        const std::string first = texts.next(lengths[texts.below(5)]),
                          second = texts.next(lengths[texts.below(5)]);
        const BigInteger a(first), b(second);
        const mpz_class x(first, 10), y(second, 10);  // a leading 0 is no octal
        SAME(a, x);
        SAME(a + b, x + y);
        SAME(a - b, x - y);
        SAME(a * b, x * y);
        // compare() has to give exactly -1, 0 or 1, not just the right sign.
        ASSERT_EQ(a.compare(b), x < y ? -1 : x > y) << a << " and " << b;
        // GMP aborts on a zero divisor, so those pairs are left to RefusesToDivideByZero. Both
        // sides round towards zero, and the remainder has the dividend's sign: -7 / 2 is -3, -7 %
        // 2 is -1.
        if (y != 0) {
            SAME(a / b, x / y);
            SAME(a % b, x % y);
        }
        // In place, with a value that was longer before, and with the value itself.
        BigInteger c(a);
        c += b;
        SAME(c, x + y);
        c -= a;
        SAME(c, y);
        c += c;
        SAME(c, y + y);
        c -= c;
        // Zero has one form only: no segments and a positive sign. A leftover zero segment or
        // minus would show here.
        ASSERT_TRUE(c == BigInteger::ZERO && c.positive && c.segments.empty());
        // GMP writes zero as "0", one digit, where digits() counts none.
        ASSERT_EQ(a.digits(), x == 0 ? 0 : static_cast<int>(mpz_class(abs(x)).get_str().size()));
        // Powers are dear, so only every sixteenth case takes one. With 450 digits and the
        // exponent 8 they reach about 3,600 digits.
        if (left % 16 == 0) {
            const int exponent = texts.below(9);
            SAME(BigInteger(a).pow(exponent), power(x, static_cast<unsigned>(exponent)));
        }
    }
}

TEST(BigInteger, VeryLongProductsAgreeWithGMP) {
    // 1,024 segments are the longest that are multiplied plainly.
    const std::string longest(1024 * 8, '9'), longer(1025 * 8, '9'), odd(8192 * 3 + 5, '7');
    // The pairs lie at the limit, one segment beyond it on one side, and far beyond it. Nines make
    // the largest carries, and 8192 * 3 + 5 digits leave a top segment of only five.
    const std::pair<std::string, std::string> cases[] = {
        {longest, longest}, {longer, longest}, {odd, longer}, {odd, "-" + odd}};
    for (const auto& [a, b] : cases)
        EXPECT_EQ((BigInteger(a) * BigInteger(b)).to_string(),
                  mpz_class(mpz_class(a) * mpz_class(b)).get_str());

    // The flag sends even short numbers down the other way, which must give the same result. A
    // copy doesn't take the flag along.
    BigInteger forced(-12), other("100000000000000000000");
    forced.force_fft = true;
    EXPECT_EQ((forced * other).to_string(), "-1200000000000000000000");
    EXPECT_EQ(forced * BigInteger::ZERO, BigInteger::ZERO);
    EXPECT_FALSE(BigInteger(forced).force_fft);
}

// Reading stops at the first character that is no digit, and what has no digits is 0. "100000001"
// needs two segments, 1 and 00000001, whose inner zeros must be written out again.
TEST(BigInteger, ReadsTexts) {
    const std::pair<const char*, const char*> cases[] = {{"", "0"},
                                                         {"0", "0"},
                                                         {"-0", "0"},
                                                         {"000", "0"},
                                                         {"-", "0"},
                                                         {"-42", "-42"},
                                                         {"000123", "123"},
                                                         {"123456789012", "123456789012"},
                                                         {"12.5", "12"},
                                                         {"x", "0"},
                                                         {"100000001", "100000001"}};
    for (const auto& [text, value] : cases) {
        EXPECT_EQ(BigInteger(text).to_string(), value) << text;
        EXPECT_EQ(BigInteger(text).positive, value[0] != '-') << text;
    }
    // The amount of this number is one more than the greatest long long, so simply negating it
    // would overflow.
    EXPECT_EQ(BigInteger(std::numeric_limits<long long>::min()).to_string(),
              "-9223372036854775808");
}

// Text before a number is skipped. A lone minus gives 0, and so does a stream at its end; the 5s
// show that the old value is really overwritten.
TEST(BigInteger, IsReadFromAStream) {
    std::istringstream stream("gold: 12345678901234567890, debt: -7 - end");
    BigInteger gold, debt, alone(5), none(5);
    stream >> gold >> debt >> alone;
    EXPECT_EQ(gold.to_string(), "12345678901234567890");
    EXPECT_EQ(debt, BigInteger(-7));
    EXPECT_EQ(alone, BigInteger::ZERO);
    stream >> none;
    EXPECT_EQ(none, BigInteger::ZERO);
}

// Digits are cut off, not rounded: 1239 is 1.23K, and 999999 doesn't become 1000.00K. Two-letter
// units begin at 10^15, one for every three digits: 10^93 is 26 units further, so "aa" has moved
// on to "ba". The last is "ez", which ends below 10^404.
TEST(BigInteger, ShowsCurrency) {
    const std::pair<BigInteger, const char*> cases[] = {
        {0, "0"},
        {999, "999"},
        {1000, "1.00K"},
        {1234, "1.23K"},
        {1239, "1.23K"},
        {12345, "12.34K"},
        {123456, "123.45K"},
        {999999, "999.99K"},
        {1234567, "1.23M"},
        {powerOfTen(15), "1.00aa"},
        {powerOfTen(93), "1.00ba"},
        {powerOfTen(400), "10.00ey"},
        {powerOfTen(402), "1.00ez"},
        {powerOfTen(404) - 1, "99.99ez"},
        {powerOfTen(404), "overflow"},
        // The minus sign takes a digit's place.
        {-12, "-12"},
        {-123, "-0.12K"},
        {-999, "-0.99K"},
        {-1234, "-1.23K"},
        {-12345, "-12.34K"},
        {-123456, "-0.12M"},
        {BigInteger(0) - powerOfTen(403), "overflow"},
    };
    for (const auto& [value, shown] : cases) EXPECT_EQ(value.to_currency(), shown) << value;
}

// to_number() stops at the limits of int and to_real() at the greatest double instead of infinity.
// to_builtin() keeps just the lowest eight digits, one segment.
TEST(BigInteger, BecomesABuiltInNumber) {
    EXPECT_EQ(BigInteger(42).to_number(), 42);
    EXPECT_EQ(powerOfTen(10).to_number(), 2147483647);
    EXPECT_EQ(BigInteger("-99999999999999999999999999").to_number(), -2147483648);
    EXPECT_EQ(BigInteger(-2147483648LL).to_number(), -2147483648);
    EXPECT_DOUBLE_EQ(BigInteger("-123456789012345678901234").to_real(), -1.2345678901234568e23);
    EXPECT_EQ(powerOfTen(400).to_real(), std::numeric_limits<double>::max());
    EXPECT_EQ(BigInteger("1234567890123").to_builtin(), 67890123);
}

// Zero has no digits but one trailing zero. The 16 zeros fill two whole segments, so counting must
// go on past them. segment_length() counts the digits of one value: 10 has two.
TEST(BigInteger, CountsDigits) {
    EXPECT_EQ(BigInteger::ZERO.digits(), 0);
    EXPECT_EQ(BigInteger::ZERO.trailing_zeros(), 1);
    EXPECT_EQ(BigInteger("50000000000000000").trailing_zeros(), 16);
    EXPECT_EQ(BigInteger::segment_length(0), 0);
    EXPECT_EQ(BigInteger::segment_length(10), 2);
    EXPECT_EQ(BigInteger::segment_length(2147483647), 10);
}

// What was moved away is zero, and zero has no sign.
TEST(BigInteger, LeavesZeroBehind) {
    // One value fits a single segment, the other takes 51.
    for (const std::string& text : {std::string("-5"), "-1" + std::string(400, '0')}) {
        BigInteger made(text), assigned(text);
        const BigInteger first(std::move(made));
        BigInteger second;
        second = std::move(assigned);
        EXPECT_EQ(first.to_string(), text);
        EXPECT_EQ(second.to_string(), text);
        EXPECT_EQ(made, BigInteger::ZERO);
        EXPECT_EQ(assigned, BigInteger::ZERO);
        assigned = second;
        EXPECT_EQ(assigned, second);
    }
}

TEST(BigInteger, RefusesToDivideByZero) {
    // 0 / 0 has to throw as well, not give 0.
    for (const BigInteger& dividend : {BigInteger(7), BigInteger(0)}) {
        EXPECT_THROW(dividend / BigInteger::ZERO, BigInteger::arithmetic_error);
        EXPECT_THROW(dividend % BigInteger::ZERO, BigInteger::arithmetic_error);
    }
    BigInteger kept(7);
    try {
        kept /= BigInteger::ZERO;
        FAIL();
    } catch (const BigInteger::arithmetic_error& error) {
        EXPECT_STREQ(error.what(), "Divide by zero");
    }
    // The divisor is checked before anything is written, so a failed /= leaves the value alone.
    EXPECT_EQ(kept, BigInteger(7));
}

// The second call gets the map as the first one left it and must come to the same result.
TEST(BigInteger, KeepsPowersForTheNextOne) {
    std::map<int, BigInteger> powers;
    EXPECT_EQ(BigInteger(3).pow(13, powers), BigInteger(1594323));
    EXPECT_EQ(BigInteger(3).pow(13, powers), BigInteger(1594323));
    EXPECT_EQ(BigInteger::ZERO, BigInteger(0).pow(5));
    EXPECT_EQ(BigInteger::ONE, BigInteger(0).pow(0));
}

}  // namespace
