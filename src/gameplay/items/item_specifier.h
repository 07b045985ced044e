#pragma once

#include <string>

#include "engine/core/describe.h"

class Picture;
struct ItemTypeData;

// An item by its name in the location's item table, which also says which upgrade sets its level.
struct ItemSpecifier {
    std::string Name;

    ItemSpecifier() = default;
    ItemSpecifier(std::string name) : Name(std::move(name)) {}

    const ItemTypeData* TypeData() const;  // its row in the table, or none
    Picture* Sprite() const;               // as its upgrade level looks; none without a row
    Picture* BubbleSprite() const;         // the same for bubbles; some items have none
    Picture* Icon() const;                 // that for bubbles, or else the usual one

    bool operator==(const ItemSpecifier& other) const { return Name == other.Name; }

    DESCRIBE(ItemSpecifier, (), (Name))
};

template <>
struct std::hash<ItemSpecifier> {
    std::size_t operator()(const ItemSpecifier& item) const noexcept { return std::hash<std::string>()(item.Name); }
};
