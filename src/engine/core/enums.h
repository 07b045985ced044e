#pragma once

#include <algorithm>
#include <boost/describe/enumerators.hpp>
#include <boost/mp11/algorithm.hpp>
#include <charconv>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/text.h"

// The name of an enumeration's value; its number where the value has no name.
template <class E>
std::string EnumName(E value) {
    const char* name = nullptr;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<E>>([&](auto entry) {
        if (entry.value == value && !name) name = entry.name;
    });
    return name ? name : std::to_string(static_cast<long long>(value));
}

// The values in the order in which they were described.
template <class E>
const std::vector<E>& EnumValues() {
    static const std::vector<E> values = [] {
        std::vector<E> list;
        boost::mp11::mp_for_each<boost::describe::describe_enumerators<E>>([&](auto entry) { list.push_back(entry.value); });
        return list;
    }();
    return values;
}

template <class E>
bool IsEnumValue(E value) {
    const std::vector<E>& values = EnumValues<E>();
    return std::find(values.begin(), values.end(), value) != values.end();
}

// Reads a name or a decimal number.
template <class E>
std::optional<E> ParseEnum(std::string_view text, bool ignoreCase = false) {
    std::optional<E> found;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<E>>([&](auto entry) {
        if (!found && (text == entry.name || (ignoreCase && EqualsIgnoringCase(text, entry.name)))) found = entry.value;
    });
    if (found) return found;
    long long number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return static_cast<E>(number);
}
