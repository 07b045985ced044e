/*
 * Finds matches by searching on from the end of the last one: "aa" in "aaaa" gives 0 and 2.
 */
#include "framework/util/collection_utils.h"

#include <stdexcept>

std::vector<int> CollectionUtils::AllIndexesOf(std::string_view text, std::string_view value) {
    // An empty value would never move the search forward.
    if (value.empty()) throw std::invalid_argument("the string to find may not be empty");
    std::vector<int> places;
    for (std::size_t at = text.find(value); at != std::string_view::npos; at = text.find(value, at + value.size())) places.push_back(static_cast<int>(at));
    return places;
}
