#pragma once

#include <boost/describe/enumerators.hpp>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// One value of an enumeration, in the order in which they were described.
struct EnumEntry {
    const char* name;
    long long value;
};

namespace enums {

template <class E, template <class...> class List, class... Entry>
std::span<const EnumEntry> Entries(List<Entry...>) {
    if constexpr (sizeof...(Entry) == 0) {
        return {};
    } else {
        static constexpr EnumEntry entries[] = {{Entry::name, static_cast<long long>(Entry::value)}...};
        return entries;
    }
}

std::string Name(std::span<const EnumEntry> entries, long long value);
bool Parse(std::span<const EnumEntry> entries, std::string_view text, bool ignoreCase, long long& value);
bool Has(std::span<const EnumEntry> entries, long long value);

}  // namespace enums

template <class E>
std::span<const EnumEntry> EnumEntries() {
    return enums::Entries<E>(boost::describe::describe_enumerators<E>());
}

// The name of an enumeration's value; its number where the value has no name.
template <class E>
std::string EnumName(E value) { return enums::Name(EnumEntries<E>(), static_cast<long long>(value)); }

// The values in the order in which they were described.
template <class E>
const std::vector<E>& EnumValues() {
    static const std::vector<E> values = [] {
        std::vector<E> list;
        for (const EnumEntry& entry : EnumEntries<E>()) list.push_back(static_cast<E>(entry.value));
        return list;
    }();
    return values;
}

template <class E>
bool IsEnumValue(E value) { return enums::Has(EnumEntries<E>(), static_cast<long long>(value)); }

// Reads a name or a decimal number.
template <class E>
std::optional<E> ParseEnum(std::string_view text, bool ignoreCase = false) {
    long long value = 0;
    if (!enums::Parse(EnumEntries<E>(), text, ignoreCase, value)) return std::nullopt;
    return static_cast<E>(value);
}
