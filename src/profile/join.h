#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <vector>

#include "framework/config/rows.h"

// For nodes that join the record of another device to their own.
namespace join {

inline void Any(bool& ours, bool theirs) { ours |= theirs; }
template <class Value>
void Greater(Value& ours, const Value& theirs) { ours = std::max(ours, theirs); }

// What only they have comes in; what both have is joined row by row.
template <class Row, class Key, class JoinRow>
void Rows(std::vector<Row>& ours, const std::vector<Row>& theirs, Key key, JoinRow joinRow) {
    for (const Row& row : theirs) {
        if (Row* known = FindRow(ours, key, std::invoke(key, row))) joinRow(*known, row);
        else ours.push_back(row);
    }
}

// Marks and counts: the greater one.
template <class Key, class Value>
void Marks(std::map<Key, Value>& ours, const std::map<Key, Value>& theirs) {
    for (const auto& [key, value] : theirs) Greater(ours.try_emplace(key, value).first->second, value);
}

}  // namespace join
