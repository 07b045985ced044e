/*
 * Pays gems for a rewarded video and then starts a wait before the next one. Watch asks for the
 * video: if the window is still open when it has been earned, the gift screen appears and the
 * inherited TakeReward pays. If the window has gone, the second callback pays straight away and
 * starts the wait itself.
 */
#include "meta/rewards/free_gems_window.h"

#include "engine/core/register.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "framework/config/global_config.h"
#include "framework/windows/window_state_controller.h"
#include "meta/rewards/video_reward.h"
#include "profile/ads_node.h"
#include "profile/balance_node.h"

REGISTER(FreeGemsWindow);

namespace {

void StartCooldown() {
    const GlobalConfig& config = GlobalConfigManager::Main();
    AdsNode::StartFreeGemsCooldown(BalanceNode::Data().IsMadeFirstPurchase ? config.WatchAdDelayForPayers : config.WatchAdDelay);
}

}  // namespace

void FreeGemsWindow::Start() {
    GemGiftWindow::Start();
    watchButton->Add(Bind<&FreeGemsWindow::Watch>(this));
    closeButton->SetOnly(Bind<&FreeGemsWindow::TakeOrClose>(this));
}

// Asked again at each update, since a video can become available or stop being so while the window
// is open.
void FreeGemsWindow::Update() { watchButton->interactable = MaxController::Instance().IsRewardedVideoAvailable(); }

void FreeGemsWindow::Watch() {
    WatchForReward(*this, "FreeGemsVideo", [](FreeGemsWindow& window) { window.ShowReward(); }, [] {
        BalanceNode::AddGems(GlobalConfigManager::Main().FreeGemsAmount);
        StartCooldown();
    });
}

// What a video has earned is never lost by closing.
void FreeGemsWindow::TakeOrClose() {
    if (IsRewardShown()) TakeReward();
    else GetComponent<WindowStateController>()->Hide();
}

// TakeReward has already added the gems when it calls this, so only the wait is left to start.
void FreeGemsWindow::OnRewardTaken() { StartCooldown(); }
