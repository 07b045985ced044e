#pragma once

#include "engine/core/describe.h"
#include "framework/shared/hotel_name.h"
#include "framework/shared/level_difficulty.h"

// The level at which something opens, as tables name it. In no hotel: never.
struct AtLevelData {
    HotelName _locationName = HotelName::WestRoad;
    LevelDifficulty _difficulty = LevelDifficulty::Starting;
    int _levelInHardness = 1;  // counted through all chapters of that difficulty

    DESCRIBE(AtLevelData, (), (_locationName, _difficulty, _levelInHardness))
};
