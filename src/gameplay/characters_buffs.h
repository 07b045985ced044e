#pragma once

#include <array>

#include "shared/buff_stat.h"
#include "shared/hotel_position.h"

// One BuffStat per role of the staff, and one for all roles, which adds to each.
class CharactersBuffs {
public:
    void ChangeAddedValue(HotelPosition character, float change) { Stat(character).ChangeAddedValue(change); }
    void AddMultiplier(HotelPosition character, float added) { Stat(character).AddMultiplier(added); }
    void RemoveMultiplier(HotelPosition character, float added) { Stat(character).RemoveMultiplier(added); }

    float GetFinalValueForCharacter(HotelPosition character) const;
    float GetFinalMultiplierForCharacter(HotelPosition character) const;

private:
    BuffStat& Stat(HotelPosition character) { return stats[static_cast<int>(character) + 1]; }
    const BuffStat& Stat(HotelPosition character) const { return stats[static_cast<int>(character) + 1]; }

    std::array<BuffStat, 4> stats;  // All is -1
};
