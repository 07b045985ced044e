#include "stations/pets/pet.h"

#include "engine/core/register.h"

REGISTER(Pet);
