#pragma once

#include <string>

#include "engine/core/describe.h"
#include "framework/shared/hotel_upgrade_type.h"

// An item by its name in the location's item table, which also says which upgrade sets its level.
struct ItemSpecifier {
    std::string Name;
    HotelUpgradeType UpgradeType = HotelUpgradeType::None;
    int NumberOfSameTypeUpgrades = 0;

    ItemSpecifier() = default;
    ItemSpecifier(std::string name) : Name(std::move(name)) {}

    bool operator==(const ItemSpecifier& other) const { return Name == other.Name; }

    DESCRIBE(ItemSpecifier, (), (Name, UpgradeType, NumberOfSameTypeUpgrades))
};

template <>
struct std::hash<ItemSpecifier> {
    std::size_t operator()(const ItemSpecifier& item) const noexcept { return std::hash<std::string>()(item.Name); }
};
