/*
 * Declares the saved record of passives and the static methods that read and change it. Selection
 * and unlocking are stored apart: one value for the whole record, and a flag in each row.
 */
#pragma once

#include <vector>

#include "profile/profile_node.h"
#include "shared/passives_type.h"

struct PassiveSaveToken {
    // The key of the row: lookups and Join go by it.
    PassivesType passiveType = PassivesType::None;
    bool isUnlocked = false;

    DESCRIBE(PassiveSaveToken, (), (passiveType, isUnlocked))
};

struct PassivesDataContainer {
    PassivesType CurrentSelectedPassive = PassivesType::None;
    std::vector<PassiveSaveToken> PassivesData;

    DESCRIBE(PassivesDataContainer, (), (CurrentSelectedPassive, PassivesData))
};

class PassivesNode : public ProfileNode<PassivesDataContainer, PassivesNode> {
public:
    static PassivesDataContainer GetDefaultData();
    static void Join(PassivesDataContainer& ours, const PassivesDataContainer& theirs);

    static PassivesType CurrentSelectedPassive() { return Data().CurrentSelectedPassive; }
    static bool IsPassiveUnlocked(PassivesType type);
    // Doesn't check that the passive is unlocked; the caller has to.
    static void SelectPassive(PassivesType type);
    static void UnlockPassive(PassivesType type);  // and selects it

    static void CheckForConfigUpdates();  // new perks of the table, and those that open by themselves
    static void CheckPassivesUnlock();
};
