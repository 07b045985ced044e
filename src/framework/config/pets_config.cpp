#include "framework/config/pets_config.h"

#include "engine/core/register.h"
#include "framework/core/log.h"
#include "stations/pet.h"
#include "stations/pet_upgrade_base.h"

REGISTER(PetsConfig);
REGISTER(PetsConfigManager);

PetUpgradeBase* PetsConfigManager::GetPetConfig(PetType type) {
    for (PetUpgradeBase* pet : Main().PetsConfigList)
        if (pet && pet->petType == type) return pet;
    Log::Error<PetsConfigManager>("No config for pet " + EnumName(type));
    return nullptr;
}

Pet* PetsConfigManager::GetPetPrefab(PetType type) {
    for (Pet* pet : Main().PetsPrefabList)
        if (pet && pet->petType == type) return pet;
    Log::Error<PetsConfigManager>("No prefab for pet " + EnumName(type));
    return nullptr;
}
