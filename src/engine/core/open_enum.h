#pragma once

#include <string>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/enums.h"

// An enumeration to which data/kinds.json adds names: {"HotelUpgradeType": ["IceMaker"]}.
// What code names has its number for ever, in saves too. An added kind has one only while the game runs, and is saved by name.
class OpenEnum {
public:
    static constexpr long long FirstAdded = 10000;

    OpenEnum(std::string name, std::span<const EnumEntry> named);
    std::span<const EnumEntry> Entries() const;

private:
    static void ReadKinds();

    std::string name;
    std::span<const EnumEntry> named;
    std::vector<EnumEntry> entries;  // those that code names, and the added ones behind them
};

// In place of DESCRIBE_ENUM.
#define DESCRIBE_OPEN_ENUM(ENUM, ...)                                                                       \
    DESCRIBE_ENUM(ENUM, __VA_ARGS__)                                                                        \
    inline OpenEnum open##ENUM(#ENUM, enums::Entries<ENUM>(boost::describe::describe_enumerators<ENUM>())); \
    template <>                                                                                             \
    inline std::span<const EnumEntry> EnumEntries<ENUM>() {                                                 \
        return open##ENUM.Entries();                                                                        \
    }
