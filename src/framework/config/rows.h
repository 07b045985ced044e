#pragma once

#include <algorithm>
#include <vector>

// The entry of a list, or none where there is no such place.
template <class List>
auto* At(List& list, int index) {
    return index >= 0 && index < static_cast<int>(list.size()) ? &list[static_cast<std::size_t>(index)] : nullptr;
}

// The first row with that key, or none.
template <class List, class Field, class Key>
auto* FindRow(List& rows, Field key, const Key& value) {
    const auto found = std::ranges::find(rows, value, key);
    return found == std::ranges::end(rows) ? nullptr : &*found;
}
