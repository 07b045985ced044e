/*
 * Describes the saved record of the player's pets, a row with level and unlock mark for each
 * beside the current selection, and declares the static operations over it, which read and store
 * it through ProfileNode.
 */
#pragma once

#include <vector>

#include "profile/profile_node.h"
#include "shared/pet_type.h"

struct PetSaveToken {
    PetType petType = PetType::None;
    int level = 0;
    bool isUnlocked = false;

    DESCRIBE(PetSaveToken, (), (petType, level, isUnlocked))
};

struct PetsDataContainer {
    PetType CurrentSelectedPet = PetType::None;
    std::vector<PetSaveToken> PetsData;

    DESCRIBE(PetsDataContainer, (), (CurrentSelectedPet, PetsData))
};

class PetsNode : public ProfileNode<PetsDataContainer, PetsNode> {
public:
    static PetsDataContainer GetDefaultData();
    static void Join(PetsDataContainer& ours, const PetsDataContainer& theirs);

    // Hands out a copy, which stays valid when another profile replaces the record.
    static PetType CurrentSelectedPet() { return Data().CurrentSelectedPet; }
    static bool IsPetUnlocked(PetType type);
    static void SelectPet(PetType type);
    static void UnlockPet(PetType type);  // and selects it

    static void CheckForConfigUpdates();  // new pets of the table, and those that open by themselves
    static void CheckPetsUnlock();
};
