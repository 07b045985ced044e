/*
 * Gives gems for watching a video. Watch starts it, OnVideo reveals the gift once the reward is
 * earned, and the inherited gift window pays it out. Taking the reward starts the wait until the
 * next offer.
 */
#include "ui/free_gems_window.h"

#include "engine/core/register.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "framework/config/global_config.h"
#include "profile/ads_node.h"
#include "profile/balance_node.h"
#include "services/max_controller.h"
#include "ui/hud/gold_pool.h"
#include "ui/window_state_controller.h"

REGISTER(FreeGemsWindow);

void FreeGemsWindow::Start() {
    GemGiftWindow::Start();
    watchButton->Add(Bind<&FreeGemsWindow::Watch>(this));
    // Set after the base Start, so that the close button ends up with TakeOrClose.
    closeButton->SetOnly(Bind<&FreeGemsWindow::TakeOrClose>(this));
}

// Checked every frame, as a video can become available or run out while the window is open.
void FreeGemsWindow::Update() { watchButton->interactable = MaxController::Instance().IsRewardedVideoAvailable(); }

void FreeGemsWindow::Watch() {
    MaxController& videos = MaxController::Instance();
    if (videos.IsRewardedVideoAvailable()) videos.TryShowRewardedVideo("FreeGemsVideo", Bind<&FreeGemsWindow::OnVideo>(this));
}

void FreeGemsWindow::OnVideo(AdState state) {
    // Any other outcome leaves the window as it was, so the player can try again.
    if (state == AdState::RewardReceived) ShowReward();
}

// What a video has earned is never lost by closing.
void FreeGemsWindow::TakeOrClose() {
    if (IsRewardShown()) TakeReward();
    else GetComponent<WindowStateController>()->Hide();
}

void FreeGemsWindow::OnRewardTaken() {
    const GlobalConfig& config = GlobalConfigManager::Main();
    // The wait starts when the reward is taken, not when the video ends. Its length depends on
    // whether the player has ever bought something.
    AdsNode::StartFreeGemsCooldown(BalanceNode::Data().IsMadeFirstPurchase ? config.WatchAdDelayForPayers : config.WatchAdDelay);
}
