/*
 * Carries over one piece of saved data, then has ForceAppUpdater check the version and keeps the
 * verdict in three public flags.
 */
#include "services/version_control_manager.h"

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "framework/windows/ui_manager.h"
#include "profile/balance_node.h"
#include "profile/profile_manager.h"
#include "services/force_app_updater.h"

REGISTER(VersionControlManager);

void VersionControlManager::CheckVersionUpdate(bool withSceneLoad) {
    if (withSceneLoad) Scenes::Load("StartScreen");
    UpdateCustomChanges();
    ForceAppUpdater::Validate(Bind<&VersionControlManager::OnAnswer>(this));
}

// Whoever had bought gems before the first purchase was doubled doesn't get it doubled now.
void VersionControlManager::UpdateCustomChanges() {
    static constexpr const char* done = "WasUpdatedFirstPurchaseGems";
    // The stored mark keeps the copy from being made again. It is set after the save, so a run cut
    // short between the two repeats the copy.
    if (StoredSettings::GetInt(done) != 0) return;
    BalanceNode::Data().IsClaimedGemMultiplyPurchase = BalanceNode::Data().IsMadeFirstPurchase;
    BalanceNode::Save();
    StoredSettings::SetInt(done, 1);
}

void VersionControlManager::OnAnswer(ResultVersionValidation answer) {
    // A failed check lets the game go on: NetworkError sets both isNetworkProblem and
    // versionApplied, and only IncorrectVersion clears the latter.
    isNetworkProblem = answer == ResultVersionValidation::NetworkError || answer == ResultVersionValidation::InternalError;
    versionApplied = answer != ResultVersionValidation::IncorrectVersion;
    if (answer == ResultVersionValidation::CorrectVersion) LogInfo("******Latest update is installed******");
    if (versionApplied) return;
    LogInfo("*******Game have new update!*******");
    ProfileManager::SetUpdateGiftReceivedState(false);
    needUpdate = true;
    UIManager::Show(WindowsEnum::UpdateRewardWindow);
}
