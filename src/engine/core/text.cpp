/*
 * Text helpers that go byte by byte and ask no locale, so a machine's language settings don't
 * change their results. They keep no state between calls.
 */
#include "engine/core/text.h"

#include <algorithm>
#include <charconv>

namespace {
char Lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c; }

// 200000, not 2e+05.
template <class Number>
std::string Shortest(Number value) {
    char buffer[400];  // no number is longer
    // to_chars writes no zero at the end, so the text is cut off at result.ptr.
    const auto result = std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::fixed);
    return {buffer, result.ptr};
}
}  // namespace

bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) { return Lower(x) == Lower(y); });
}

std::string ToLower(std::string_view text) {
    std::string result(text);
    std::transform(result.begin(), result.end(), result.begin(), Lower);
    return result;
}

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    for (std::size_t begin = 0;;) {
        const std::size_t end = text.find(separator, begin);
        // For the last part end is npos, and substr cuts the huge count down to what is left. So
        // "a,,b" gives "a", "" and "b", and an empty text gives one empty part.
        parts.emplace_back(text.substr(begin, end - begin));
        if (end == std::string_view::npos) return parts;
        begin = end + 1;
    }
}

std::string Join(const std::vector<std::string>& parts, std::string_view separator) {
    std::string result;
    for (const std::string& part : parts) {
        // Compares addresses, not texts: a later part that equals the first still gets its
        // separator.
        if (&part != &parts.front()) result += separator;
        result += part;
    }
    return result;
}

std::string Trim(std::string_view text) {
    constexpr std::string_view space = " \t\r\n";
    const std::size_t begin = text.find_first_not_of(space);
    // Nothing but blanks: substr would throw when starting at npos.
    if (begin == std::string_view::npos) return {};
    return std::string(text.substr(begin, text.find_last_not_of(space) - begin + 1));
}

std::string ReplaceAll(std::string text, std::string_view from, std::string_view to) {
    // An empty text is found at every place, so the loop below would never end.
    if (from.empty()) return text;
    // The search goes on behind the inserted text, so replacing "a" by "aa" ends too.
    for (std::size_t at = 0; (at = text.find(from, at)) != std::string::npos; at += to.size()) text.replace(at, from.size(), to);
    return text;
}

std::string NumberText(float value) { return Shortest(value); }
std::string NumberText(double value) { return Shortest(value); }
