#pragma once

#include <cstdint>
#include <utility>
#include <vector>

// The game's dice. Seeded anew at each start, or by a test so that a level plays the same way twice.
class Random {
public:
    static int Range(int from, int to);        // to is left out; from, if there is nothing between
    static float Range(float from, float to);  // to may come
    static double Share();                     // from 0 to 1, without 1

    // Shuffling has a source of its own, so that a shuffled list doesn't change what comes after.
    template <class T>
    static void Shuffle(std::vector<T>& list) {
        for (std::size_t i = list.size(); i > 1; i--) {
            const std::size_t j = ShuffleIndex(i);
            if (j != i - 1) std::swap(list[i - 1], list[j]);
        }
    }

    static void Seed(std::uint64_t seed);

private:
    static std::size_t ShuffleIndex(std::size_t count);
};
