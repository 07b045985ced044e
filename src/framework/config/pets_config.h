#pragma once

#include <vector>

#include "framework/config/config.h"
#include "framework/config/sheet_singleton.h"
#include "shared/pet_type.h"

class Pet;
class PetUpgradeBase;

struct PetsConfig : Config {
    std::vector<Ref<PetUpgradeBase>> PetsConfigList;
    std::vector<Ref<Pet>> PetsPrefabList;

    DESCRIBE(PetsConfig, (Config), (PetsConfigList, PetsPrefabList))
};

class PetsConfigManager : public SheetSingleton<PetsConfig, PetsConfigManager> {
public:
    static PetUpgradeBase* GetPetConfig(PetType type);
    static Pet* GetPetPrefab(PetType type);

private:
    DESCRIBE(PetsConfigManager, (SheetParserContainer), (_localInstance))
};
