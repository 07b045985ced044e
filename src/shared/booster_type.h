#pragma once

#include "engine/core/describe.h"

// What helps through a level: chosen before it begins, or used in the middle.
enum class BoosterType {
    None,
    ZavivUdivez,  // winged shoes: Veruvo runs faster
    RororIdoze,   // a magic bell: who waits at the desk stays patient five times as long
    Wand = 4,     // grants all wishes in the rooms and cleans them
    Candies,      // sweets: every guest is patient again
    Closed,       // none any more: saves know its number
    Sheikh,       // a rich guest comes, who pays more
    CallBus,      // takes home those who wait for a taxi
    Rainbow,      // each room has the colour that its guest wants
    CleanGuests,  // some leave their rooms clean
    Castling,     // the first two in the line for the desk change places
};
DESCRIBE_ENUM(BoosterType, None, ZavivUdivez, RororIdoze, Wand, Candies, Closed, Sheikh, CallBus, Rainbow, CleanGuests, Castling);
