/*
 * Draws from two independent generators: a Mersenne Twister behind a mutex, and the C library's,
 * which keeps its own state, so draws or seeds of one don't shift the other's sequence.
 */
#include "engine/base/Random.h"

#include <algorithm>
#include <cstdlib>
#include <mutex>
#include <random>

namespace engine::random {

namespace {

std::mutex lock;

std::mt19937& generator() {
    static std::mt19937 shared{std::random_device{}()};
    return shared;
}

}  // namespace

void seed(uint32_t seed) {
    std::lock_guard guard(lock);
    generator().seed(seed);
}

int integer(int low, int high) {
    if (low > high) std::swap(low, high);
    std::lock_guard guard(lock);
    return std::uniform_int_distribution<int>(low, high)(generator());
}

double real() {
    std::lock_guard guard(lock);
    // The largest draw, 2^32 - 1, gives 1 - 2^-32, which a double holds exactly.
    return generator()() * 0x1p-32;
}

void seedRand(uint32_t seed) {
    std::srand(seed);
}

int rand() {
    return std::rand();
}

int pick(int count) {
    // One number each time, also where there is no choice: what follows stays the same.
    const int index =
        static_cast<int>(static_cast<float>(rand()) * 0x1p-31f * static_cast<float>(count));
    // With count 5, a draw of 2^31 - 1 rounds up to 2^31 as a float and gives 5, held to 4.
    return std::clamp(index, 0, std::max(count - 1, 0));
}

}  // namespace engine::random
