// The game's whole numbers beside GMP's and Boost's: what play does with them all the time, at the
// lengths it meets (8 to 60 digits), and at the longest that players can still read (400).
#include <benchmark/benchmark.h>
#include <gmpxx.h>

#include <algorithm>
#include <boost/multiprecision/cpp_int.hpp>
#include <random>
#include <string>
#include <vector>

#include "data/BigInteger.h"

using Boost = boost::multiprecision::cpp_int;

namespace {

constexpr std::size_t kCount = 64;  // different values, so that nothing is learned by heart

std::vector<std::string> texts(int64_t digits, unsigned seed) {
    std::mt19937 random(seed);
    std::vector<std::string> all(kCount);
    for (std::string& text : all) {
        text += static_cast<char>('1' + random() % 9);
        while (text.size() < static_cast<std::size_t>(digits))
            text += static_cast<char>('0' + random() % 10);
    }
    return all;
}

template <class Number>
std::vector<Number> numbers(int64_t digits, unsigned seed) {
    std::vector<Number> all;
    for (const std::string& text : texts(digits, seed)) all.emplace_back(text);
    return all;
}

std::string textOf(const BigInteger& value) {
    return value.to_string();
}
std::string textOf(const mpz_class& value) {
    return value.get_str();
}
std::string textOf(const Boost& value) {
    return value.str();
}

// What one would write on top of another library: the first digits of the full text.
template <class Number>
std::string currencyOf(const Number& value) {
    const std::string text = textOf(value);
    if (text.size() <= 3) return text;
    const std::size_t places[] = {5, 3, 4}, shown = places[text.size() % 3];
    const std::size_t index = (text.size() - 1) / 3;
    std::string out = text.substr(0, shown - 2) + '.' + text.substr(shown - 2, 2);
    if (index < 5) return out += "KMBT"[index - 1];
    out += static_cast<char>('a' + (index - 5) / 26);
    return out += static_cast<char>('a' + (index - 5) % 26);
}
std::string currencyOf(const BigInteger& value) {
    return value.to_currency();
}

// Calls with two values of the length, another pair each time.
template <class Number, class Work>
void each(benchmark::State& state, Work work, int64_t otherDigits = 0) {
    const auto a = numbers<Number>(state.range(0), 1);
    const auto b = numbers<Number>(otherDigits ? otherDigits : state.range(0), 2);
    std::size_t i = 0;
    for (auto _ : state) {
        work(a[i], b[i]);
        i = (i + 1) % kCount;
    }
}

template <class Number>
void Add(benchmark::State& state) {
    each<Number>(state, [](const Number& a, const Number& b) {
        Number sum = a + b;
        benchmark::DoNotOptimize(sum);
    });
}
template <class Number>
void AddInPlace(benchmark::State& state) {  // a balance of this length grows by small gains
    Number balance = numbers<Number>(state.range(0), 3)[0];
    each<Number>(
        state,
        [&](const Number&, const Number& gain) {
            balance += gain;
            benchmark::DoNotOptimize(balance);
        },
        std::max<int64_t>(1, state.range(0) - 8));
}
template <class Number>
void Subtract(benchmark::State& state) {
    each<Number>(state, [](const Number& a, const Number& b) {
        Number rest = a - b;
        benchmark::DoNotOptimize(rest);
    });
}
template <class Number>
void Compare(benchmark::State& state) {
    each<Number>(state, [](const Number& a, const Number& b) {
        bool isLess = a < b;
        benchmark::DoNotOptimize(isLess);
    });
}
template <class Number>
void Multiply(benchmark::State& state) {
    each<Number>(state, [](const Number& a, const Number& b) {
        Number product = a * b;
        benchmark::DoNotOptimize(product);
    });
}
template <class Number>
void Divide(benchmark::State& state) {  // by half the digits
    each<Number>(
        state,
        [](const Number& a, const Number& b) {
            Number quotient = a / b;
            benchmark::DoNotOptimize(quotient);
        },
        state.range(0) / 2);
}
template <class Number>
void ToText(benchmark::State& state) {
    each<Number>(state, [](const Number& a, const Number&) {
        std::string text = textOf(a);
        benchmark::DoNotOptimize(text);
    });
}
template <class Number>
void FromText(benchmark::State& state) {
    const auto all = texts(state.range(0), 1);
    std::size_t i = 0;
    for (auto _ : state) {
        Number value(all[i]);
        benchmark::DoNotOptimize(value);
        i = (i + 1) % kCount;
    }
}
template <class Number>
void ToCurrency(benchmark::State& state) {
    each<Number>(state, [](const Number& a, const Number&) {
        std::string text = currencyOf(a);
        benchmark::DoNotOptimize(text);
    });
}

#define LENGTHS Arg(8)->Arg(30)->Arg(60)->Arg(400)
#define SIDE_BY_SIDE(work)                         \
    BENCHMARK_TEMPLATE(work, BigInteger)->LENGTHS; \
    BENCHMARK_TEMPLATE(work, mpz_class)->LENGTHS;  \
    BENCHMARK_TEMPLATE(work, Boost)->LENGTHS

SIDE_BY_SIDE(Add);
SIDE_BY_SIDE(AddInPlace);
SIDE_BY_SIDE(Subtract);
SIDE_BY_SIDE(Compare);
SIDE_BY_SIDE(Multiply);
SIDE_BY_SIDE(Divide);
SIDE_BY_SIDE(ToText);
SIDE_BY_SIDE(FromText);
SIDE_BY_SIDE(ToCurrency);

}  // namespace
