#pragma once

#include "engine/core/describe.h"

enum class BoosterType {
    None, ZavivUdivez, RororIdoze, Wand = 4, Candies, Closed, Sheikh, CallBus, Rainbow, CleanGuests, Castling,
};
DESCRIBE_ENUM(BoosterType, None, ZavivUdivez, RororIdoze, Wand, Candies, Closed, Sheikh, CallBus, Rainbow, CleanGuests, Castling);
