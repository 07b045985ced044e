/*
 * Describes the table of pets, with records and prefabs in two separate lists, and gives access to
 * the records by type.
 */
#pragma once

#include <vector>

#include "framework/config/config.h"
#include "framework/config/sheet_singleton.h"
#include "shared/pet_type.h"

class PetUpgradeBase;
class SceneObject;

struct PetsConfig : Config {
    // Order matters to GetPetConfig only for duplicates, as it stops at the first match.
    std::vector<Ref<PetUpgradeBase>> PetsConfigList;
    std::vector<Ref<SceneObject>> PetsPrefabList;  // each with its Pet

    DESCRIBE(PetsConfig, (Config), (PetsConfigList, PetsPrefabList))
};

class PetsConfigManager : public SheetSingleton<PetsConfig, PetsConfigManager> {
public:
    static PetUpgradeBase* GetPetConfig(PetType type);

private:
    DESCRIBE(PetsConfigManager, (SheetParserContainer), (_localInstance))
};
