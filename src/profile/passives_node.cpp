/*
 * Keeps a row for each passive of the config, with its unlocked flag, and the one selected.
 * CheckForConfigUpdates brings the rows in line with the config; UnlockIfReached then opens those
 * whose level is reached. Unlocking needs an existing row and ends in SelectPassive, which saves.
 */
#include "profile/passives_node.h"

#include "engine/base/log.h"
#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "framework/config/passives_config.h"
#include "framework/config/rows.h"
#include "framework/core/log.h"
#include "profile/join.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

REGISTER(PassiveSaveToken);
REGISTER(PassivesDataContainer);

namespace {

// Points into the vector, so don't keep the result across a push_back.
PassiveSaveToken* Find(PassivesType type) { return FindRow(PassivesNode::Data().PassivesData, &PassiveSaveToken::passiveType, type); }

PassiveSaveToken CreateNewPassiveData(PassivesType type) {
    LogInfo("*** New passive data for " + EnumName(type) + " was created! ***");
    return {type};
}

void UnlockIfReached(const PassivesConfig::PassiveInfo& passive) {
    // Passives already unlocked are left out because UnlockPassive also selects: without this,
    // each check would override the player's choice.
    if (passive.isAutoUnlock && !PassivesNode::IsPassiveUnlocked(passive.PassiveType) && passive.AutoUnlockLevel.IsOpenByProgress(false))
        PassivesNode::UnlockPassive(passive.PassiveType);
}

}  // namespace

void PassivesNode::Join(PassivesDataContainer& ours, const PassivesDataContainer& theirs) {
    // Rows are matched by type, and a passive unlocked on either side stays unlocked.
    join::Rows(ours.PassivesData, theirs.PassivesData, &PassiveSaveToken::passiveType,
               [](PassiveSaveToken& passive, const PassiveSaveToken& other) { join::Any(passive.isUnlocked, other.isUnlocked); });
    // Our selection wins; theirs only fills a gap.
    if (ours.CurrentSelectedPassive == PassivesType::None) ours.CurrentSelectedPassive = theirs.CurrentSelectedPassive;
}

PassivesDataContainer PassivesNode::GetDefaultData() {
    PassivesDataContainer data;
    for (const auto& passive : PassivesConfigManager::Main().Passives) data.PassivesData.push_back(CreateNewPassiveData(passive.PassiveType));
    return data;
}

bool PassivesNode::IsPassiveUnlocked(PassivesType type) {
    const PassiveSaveToken* passive = Find(type);
    return passive && passive->isUnlocked;
}

void PassivesNode::SelectPassive(PassivesType type) {
    Data().CurrentSelectedPassive = type;
    Save();
}

void PassivesNode::UnlockPassive(PassivesType type) {
    PassiveSaveToken* passive = Find(type);
    // A type without a row is logged and leaves the selection as it was.
    if (!passive) return Log::Error<PassivesNode>("data/configs has no " + EnumName(type));
    passive->isUnlocked = true;
    // Also saves the flag set above.
    SelectPassive(type);
}

void PassivesNode::CheckForConfigUpdates() {
    const auto* test = BehaviorsManager::GetBehavior<ClockBehavior>();
    const bool isAutomatic = test && test->IsShowPassives();
    for (const auto& passive : PassivesConfigManager::Main().Passives) {
        // The row must be there before UnlockIfReached, or UnlockPassive would find nothing to
        // unlock. If several open in one pass, the last in the table ends up selected.
        if (!Find(passive.PassiveType)) Data().PassivesData.push_back(CreateNewPassiveData(passive.PassiveType));
        if (isAutomatic) UnlockIfReached(passive);
    }
    Save();
}

void PassivesNode::CheckPassivesUnlock() {
    for (const auto& passive : PassivesConfigManager::Main().Passives) UnlockIfReached(passive);
}
