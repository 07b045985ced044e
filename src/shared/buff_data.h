#pragma once

#include <string>
#include <vector>

#include "engine/core/describe.h"
#include "shared/buff_type.h"
#include "shared/hotel_name.h"

// What wearing a skin changes in a level.
struct BuffData {
    std::string UniqueId;  // of all buffs that can be in force together
    bool WorksInAllHoteles = false;
    HotelName WorksInSelectedHotel = HotelName::WestRoad;  // if not in all
    BuffType Type = BuffType::WaitTime;
    // What is added, by how much it is multiplied, and of what: a role, or the type and number of an upgrade.
    std::vector<std::string> Params;

    DESCRIBE(BuffData, (), (UniqueId, WorksInAllHoteles, WorksInSelectedHotel, Type, Params))
};
