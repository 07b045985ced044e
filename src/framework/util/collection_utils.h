#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/random.h"

namespace CollectionUtils {

// Do at least so many elements fit?
template <class Range, class Predicate>
bool IsContainsCount(const Range& range, Predicate fits, int neededCount) {
    int count = 0;
    return std::ranges::any_of(range, [&](const auto& element) { return fits(element) && ++count >= neededCount; });
}

// The list must not be empty.
template <class List>
auto& GetRandomElement(List& list) {
    return list[static_cast<std::size_t>(Random::Range(0, static_cast<int>(list.size())))];
}

template <class T>
void Shuffle(std::vector<T>& list) { Random::Shuffle(list); }

// Where the value begins in the text, each time. Occurrences don't overlap.
std::vector<int> AllIndexesOf(std::string_view text, std::string_view value);

}  // namespace CollectionUtils
