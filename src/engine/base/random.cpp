/*
 * Draws numbers and shuffle positions from two separate generators, both seeded from the device at
 * start. After Seed, the same calls in the same order give the same results.
 */
#include "engine/base/random.h"

#include <random>

namespace {
std::mt19937_64 dice(std::random_device{}());
std::mt19937_64 shuffler(std::random_device{}());

// Written out, for the standard distributions differ between libraries: a seed must give the same level everywhere.
std::uint64_t Below(std::mt19937_64& source, std::uint64_t count) {
    // The highest draw that keeps remainders equally likely. With a maximum of 15 and a count of
    // 6, last is 11: 12 to 15 are drawn again. The count must not be 0.
    const std::uint64_t last = source.max() - (source.max() % count + 1) % count;
    std::uint64_t number;
    do number = source();
    while (number > last);
    return number % count;
}
}  // namespace

int Random::Range(int from, int to) {
    if (to <= from) return from;
    return from + static_cast<int>(Below(dice, static_cast<std::uint64_t>(static_cast<std::int64_t>(to) - from)));
}

float Random::Range(float from, float to) {
    // Dividing by 2^53 - 1, not by 2^53 as Share does, lets the fraction reach 1.
    return static_cast<float>(from + (static_cast<double>(to) - from) * (static_cast<double>(dice() >> 11) / static_cast<double>((1ull << 53) - 1)));
}

double Random::Share() { return static_cast<double>(dice() >> 11) / static_cast<double>(1ull << 53); }

void Random::Seed(std::uint64_t seed) {
    dice.seed(seed);
    shuffler.seed(seed ^ 0x9E3779B97F4A7C15ull);
}

std::size_t Random::ShuffleIndex(std::size_t count) { return static_cast<std::size_t>(Below(shuffler, count)); }
