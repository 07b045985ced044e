#pragma once

#include "engine/core/describe.h"

// The hotels, in the order in which they open.
enum class HotelName {
    None = -1, WestRoad, Island, ForestLake, SakuraLeaf, Honeymoon, ArabianNight, Castle, Submarine, Space = 100,
};
DESCRIBE_ENUM(HotelName, None, WestRoad, Island, ForestLake, SakuraLeaf, Honeymoon, ArabianNight, Castle, Submarine, Space);
