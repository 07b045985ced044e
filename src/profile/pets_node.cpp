/*
 * Keeps a row for each pet of the config, with its unlocked flag and level, and the pet selected.
 * CheckForConfigUpdates adds missing rows before it tries to unlock, since UnlockPet works only on
 * a pet that has one. Null entries in the config list are skipped throughout.
 */
#include "profile/pets_node.h"

#include "engine/base/log.h"
#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "framework/config/pet_upgrade_base.h"
#include "framework/config/pets_config.h"
#include "framework/config/rows.h"
#include "framework/core/log.h"
#include "profile/join.h"
#include "splittests/behaviors.h"

REGISTER(PetSaveToken);
REGISTER(PetsDataContainer);

namespace {

PetSaveToken* Find(PetType type) { return FindRow(PetsNode::Data().PetsData, &PetSaveToken::petType, type); }

PetSaveToken CreateNewPetData(PetType type) {
    LogInfo("*** New pet data for " + EnumName(type) + " was created! ***");
    return {type};
}

void UnlockIfReached(const PetUpgradeBase& pet) {
    // UnlockPet also selects, so a pet unlocked earlier must not pass here again, or it would
    // replace the player's choice at each check.
    if (pet.isAutoUnlock && !PetsNode::IsPetUnlocked(pet.petType) && pet.autoUnlockOnLevel.IsOpenByProgress(false)) PetsNode::UnlockPet(pet.petType);
}

}  // namespace

void PetsNode::Join(PetsDataContainer& ours, const PetsDataContainer& theirs) {
    // Each field is joined by itself: a locked pet of level 3 and an unlocked one of level 1 give
    // an unlocked pet of level 3.
    join::Rows(ours.PetsData, theirs.PetsData, &PetSaveToken::petType, [](PetSaveToken& pet, const PetSaveToken& other) {
        join::Any(pet.isUnlocked, other.isUnlocked);
        join::Greater(pet.level, other.level);
    });
    if (ours.CurrentSelectedPet == PetType::None) ours.CurrentSelectedPet = theirs.CurrentSelectedPet;
}

PetsDataContainer PetsNode::GetDefaultData() {
    PetsDataContainer data;
    for (const PetUpgradeBase* pet : PetsConfigManager::Main().PetsConfigList)
        if (pet) data.PetsData.push_back(CreateNewPetData(pet->petType));
    return data;
}

bool PetsNode::IsPetUnlocked(PetType type) {
    const PetSaveToken* pet = Find(type);
    return pet && pet->isUnlocked;
}

void PetsNode::SelectPet(PetType type) {
    // Choosing the same pet again costs no save.
    if (Data().CurrentSelectedPet == type) return;
    Data().CurrentSelectedPet = type;
    Save();
}

void PetsNode::UnlockPet(PetType type) {
    PetSaveToken* pet = Find(type);
    // Leaves before anything changes, so an unknown pet is never selected.
    if (!pet) return Log::Error<PetsNode>("data/configs has no pet " + EnumName(type));
    pet->isUnlocked = true;
    // Set directly and not through SelectPet, which would return without saving the new flag if
    // this pet were already selected.
    Data().CurrentSelectedPet = type;
    Save();
}

void PetsNode::CheckForConfigUpdates() {
    const bool isAutomatic = HardLevelTest<PetGumBehavior>();
    for (const PetUpgradeBase* pet : PetsConfigManager::Main().PetsConfigList) {
        if (!pet) continue;
        if (!Find(pet->petType)) Data().PetsData.push_back(CreateNewPetData(pet->petType));
        // Only the unlocking depends on the test; missing rows are added in any case.
        if (isAutomatic) UnlockIfReached(*pet);
    }
    Save();
}

// Unlike CheckForConfigUpdates, it doesn't ask for the test and adds no rows, and saving is left
// to UnlockPet.
void PetsNode::CheckPetsUnlock() {
    for (const PetUpgradeBase* pet : PetsConfigManager::Main().PetsConfigList)
        if (pet) UnlockIfReached(*pet);
}
