/*
 * Finds a pet's record by a linear search of the table's list.
 */
#include "framework/config/pets_config.h"

#include "engine/base/log.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "framework/config/pet_upgrade_base.h"

REGISTER(PetsConfig);
REGISTER(PetsConfigManager);

// Empty entries are skipped and the first match wins; without one, callers get null and have to
// check for it.
PetUpgradeBase* PetsConfigManager::GetPetConfig(PetType type) {
    for (PetUpgradeBase* pet : Main().PetsConfigList)
        if (pet && pet->petType == type) return pet;
    LogError("No pet config for " + EnumName(type) + ", may be you forgot to assign it");
    return nullptr;
}
