#pragma once

#include <span>
#include <string>

struct EnumEntry;

// The end of a message about a name that an enumeration lacks: where a new one goes. Empty where data can't add any.
std::string WhereNewNamesGo(std::span<const EnumEntry> entries);
