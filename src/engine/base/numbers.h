#pragma once

#include <algorithm>
#include <charconv>
#include <clocale>
#include <cmath>
#include <cstdlib>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

// Reads the number that a text begins with, as std::from_chars does: on phones that reads no fractions yet.
template <class Number>
std::from_chars_result ReadNumber(std::string_view text, Number& number) {
    if constexpr (std::is_integral_v<Number>) {
        return std::from_chars(text.data(), text.data() + text.size(), number);
    } else {
        std::string start(text.substr(0, text.find_first_not_of("0123456789.eE+-")));
        std::replace(start.begin(), start.end(), '.', *std::localeconv()->decimal_point);  // it may be a comma
        char* end = nullptr;
        Number read;
        if constexpr (std::is_same_v<Number, float>) read = std::strtof(start.c_str(), &end);
        else read = std::strtod(start.c_str(), &end);
        if (end == start.c_str() || start[0] == '+') return {text.data(), std::errc::invalid_argument};
        const char* const after = text.data() + (end - start.c_str());
        if (std::isinf(read)) return {after, std::errc::result_out_of_range};
        number = read;
        return {after, std::errc()};
    }
}

// The number that a text is, from its first letter to its last: NumberFrom<int>("12"). None for "12 cats", " 12" or "+12".
template <class Number>
std::optional<Number> NumberFrom(std::string_view text) {
    Number number{};
    const auto [end, error] = ReadNumber(text, number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}
