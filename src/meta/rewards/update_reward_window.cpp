/*
 * Serves two cases with one window, which Start tells apart by needUpdate. If an update is needed,
 * the first screen stays with its button to the store page; if not, the inherited gift is shown at
 * once. Taking the gift marks it as received in the profile.
 */
#include "meta/rewards/update_reward_window.h"

#include "engine/core/register.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "platform/store_page.h"
#include "profile/profile_manager.h"
#include "services/version_control_manager.h"
#include "ui/hud/gold_pool.h"

REGISTER(UpdateRewardWindow);

void UpdateRewardWindow::Start() {
    GemGiftWindow::Start();
    installButton->Add(Bind<&StorePage::Open>());
    const VersionControlManager* versions = VersionControlManager::Instance();
    // Without a version manager no update counts as needed, and the gift is shown.
    const bool needUpdate = versions && versions->needUpdate;
    title->SetKey(needUpdate ? "UpdateRewardWindow/UpdateAvailableTitle" : "UpdateRewardWindow/UpdateRewardTitle");
    GetComponent<Canvas>()->overrideSorting = needUpdate;  // over the loading screen, which waits for ever
    if (!needUpdate) ShowReward();
}

void UpdateRewardWindow::OnRewardTaken() { ProfileManager::SetUpdateGiftReceivedState(true); }
