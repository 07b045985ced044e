/*
 * Registers Pet with the engine and holds nothing else.
 */
#include "stations/pet.h"

#include "engine/core/register.h"

REGISTER(Pet);
