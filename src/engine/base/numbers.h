#pragma once

#include <charconv>
#include <optional>
#include <string_view>

// The number that a text is, from its first letter to its last: NumberFrom<int>("12"). None for "12 cats", " 12" or "+12".
template <class Number>
std::optional<Number> NumberFrom(std::string_view text) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}
