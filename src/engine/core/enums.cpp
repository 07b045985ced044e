#include "engine/core/enums.h"

#include <algorithm>
#include <charconv>

#include "engine/core/text.h"

namespace enums {

std::string Name(std::span<const EnumEntry> entries, long long value) {
    const auto found = std::ranges::find(entries, value, &EnumEntry::value);
    return found == entries.end() ? std::to_string(value) : found->name;
}

bool Parse(std::span<const EnumEntry> entries, std::string_view text, bool ignoreCase, long long& value) {
    const auto found = std::ranges::find_if(entries, [&](const EnumEntry& entry) {
        return text == entry.name || (ignoreCase && EqualsIgnoringCase(text, entry.name));
    });
    if (found != entries.end()) {
        value = found->value;
        return true;
    }
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size();
}

bool Has(std::span<const EnumEntry> entries, long long value) { return std::ranges::find(entries, value, &EnumEntry::value) != entries.end(); }

}  // namespace enums
