#include "meta/rewards/free_gems_window.h"

#include "engine/core/register.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "framework/config/global_config.h"
#include "framework/windows/window_state_controller.h"
#include "profile/ads_node.h"
#include "profile/balance_node.h"
#include "services/max_controller.h"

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

void FreeGemsWindow::Update() { watchButton->interactable = MaxController::Instance().IsRewardedVideoAvailable(); }

void FreeGemsWindow::Watch() {
    MaxController& videos = MaxController::Instance();
    if (!videos.IsRewardedVideoAvailable()) return;
    videos.TryShowRewardedVideo("FreeGemsVideo", Bind(nullptr, [window = Ref(this)](AdState state) { OnVideo(window, state); }));
}

// The player may have closed the window before the video began.
void FreeGemsWindow::OnVideo(Ref<FreeGemsWindow> window, AdState state) {
    if (state != AdState::RewardReceived) return;
    if (window && !window->IsLeaving()) return window->ShowReward();
    BalanceNode::AddGems(GlobalConfigManager::Main().FreeGemsAmount);
    StartCooldown();
}

// What a video has earned is never lost by closing.
void FreeGemsWindow::TakeOrClose() {
    if (IsRewardShown()) TakeReward();
    else GetComponent<WindowStateController>()->Hide();
}

void FreeGemsWindow::OnRewardTaken() { StartCooldown(); }
