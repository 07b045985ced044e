/*
 * Holds what one pet is and costs: its kind, texts and pictures, the rule for unlocking it, and a
 * list of levels with prices and cooldowns.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/core/asset.h"
#include "profile/at_level_data.h"
#include "shared/pet_type.h"

class Picture;

// A pet and its levels, of which pets use the first.
class PetUpgradeBase : public Asset {
public:
    struct PetUpgradeLevel {
        Ref<Picture> petSpriteUI;
        int goldPrice = 0, gemsPrice = 0;
        float petStartCooldown = 0, petAbilityCooldown = 0;  // seconds
        float petAbilityParameter = 0, petAbilityParameter_2 = 0;

        DESCRIBE(PetUpgradeLevel, (),
                 (petSpriteUI, goldPrice, gemsPrice, petStartCooldown, petAbilityCooldown, petAbilityParameter, petAbilityParameter_2))
    };

    // The key that PetsConfigManager searches by; of two records with the same value the first
    // listed wins.
    PetType petType = PetType::None;
    std::string petName, petDescription;  // terms
    bool isAutoUnlock = false;
    AtLevelData autoUnlockOnLevel;
    std::vector<PetUpgradeLevel> petUpgradeLevels;
    Ref<Picture> petSelectedSprite;

    DESCRIBE(PetUpgradeBase, (Asset), (petType, petName, petDescription, isAutoUnlock, autoUnlockOnLevel, petUpgradeLevels, petSelectedSprite))
};
