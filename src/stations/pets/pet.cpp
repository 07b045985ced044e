#include "stations/pets/pet.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "framework/config/pets_config.h"

REGISTER(Pet);

Pet* Pet::GetPetPrefab(PetType type) {
    for (SceneObject* original : PetsConfigManager::Main().PetsPrefabList)
        if (Pet* pet = original ? original->GetComponent<Pet>() : nullptr; pet && pet->petType == type) return pet;
    return nullptr;
}
