/*
 * Joins a role's buff with the one for all roles: values add up, multipliers multiply (2 and 1.5
 * give 3).
 */
#include "gameplay/characters_buffs.h"

float CharactersBuffs::GetFinalValueForCharacter(HotelPosition character) const {
    return Stat(HotelPosition::All).AddedValue + Stat(character).AddedValue;
}

float CharactersBuffs::GetFinalMultiplierForCharacter(HotelPosition character) const {
    return Stat(HotelPosition::All).Multiplier * Stat(character).Multiplier;
}
