#pragma once

#include <optional>

#include "shared/hotel_upgrade_type.h"
#include "shared/upgrade_entity.h"

// The upgrade that a wish hangs on: what it pays and how much patience it gains grow with the level that the player has.
struct UpgradeLink {
    HotelUpgradeType type = HotelUpgradeType::None;
    UpgradeEntity entity = UpgradeEntity::Item;  // which kind of upgrade; an item's changes nothing
    std::optional<int> number = {};              // which of that type; without it the first one counts

    int Gold() const;
    float Patience() const;  // seconds
};
