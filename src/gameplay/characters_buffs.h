#pragma once

#include <array>

#include "shared/buff_stat.h"
#include "shared/hotel_position.h"

// One BuffStat per role of the staff, and one for all roles, which adds to each.
class CharactersBuffs {
public:
    BuffStat& Stat(HotelPosition character) { return stats[static_cast<int>(character) + 1]; }
    float GetFinalValueForCharacter(HotelPosition character) const;
    float GetFinalMultiplierForCharacter(HotelPosition character) const;

private:
    const BuffStat& Stat(HotelPosition character) const { return stats[static_cast<int>(character) + 1]; }

    std::array<BuffStat, 4> stats;  // All is -1
};
