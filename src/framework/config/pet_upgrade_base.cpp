/*
 * Registers the pet record and its nested level record by type.
 */
#include "framework/config/pet_upgrade_base.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"

REGISTER(PetUpgradeBase::PetUpgradeLevel);
REGISTER(PetUpgradeBase);
