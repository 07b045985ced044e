#pragma once

#include "engine/core/open_enum.h"

// The hotels, in the order in which they open.
enum class HotelName {
    None = -1, WestRoad, Island, ForestLake, SakuraLeaf, Honeymoon, ArabianNight, Castle, Submarine, Space = 100,
};
DESCRIBE_OPEN_ENUM(HotelName, None, WestRoad, Island, ForestLake, SakuraLeaf, Honeymoon, ArabianNight, Castle, Submarine, Space);
