/*
 * Shows a gift of gems and pays it out. ShowReward swaps the first screen for the gift, and
 * TakeReward adds the gems, lets the subclass react, sends icons flying and closes the window
 * after a pause. The gems are in the balance before anything moves, so the animation has no part
 * in the payment.
 */
#include "meta/rewards/gem_gift_window.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/motion/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "framework/config/global_config.h"
#include "framework/windows/window_state_controller.h"
#include "meta/menu/menu_ui_controller.h"
#include "profile/balance_node.h"
#include "ui/hud/gold_pool.h"
#include "ui/money_flights.h"

REGISTER(GemGiftWindow);

namespace {
constexpr float TimeUntilClosing = 1.4f;  // seconds
}  // namespace

void GemGiftWindow::Start() {
    for (const Ref<Text>& amount : amounts) amount->SetText("+" + std::to_string(GlobalConfigManager::Main().FreeGemsAmount));
    getButton->Add(Bind<&GemGiftWindow::TakeReward>(this));
}

void GemGiftWindow::ShowReward() {
    startScreen->SetActive(false);
    rewardScreen->SetActive(true);
}

bool GemGiftWindow::IsRewardShown() const { return rewardScreen->IsActiveSelf(); }

void GemGiftWindow::TakeReward() {
    // The exchange sets the flag and returns its old value, so a second press during the 1.4
    // seconds before closing pays nothing.
    if (std::exchange(rewardInProcess, true)) return;
    const int gems = GlobalConfigManager::Main().FreeGemsAmount;
    BalanceNode::AddGems(gems);
    OnRewardTaken();
    // At most five icons fly: 3 gems send 3, and 50 send 5.
    MoneyFlights::FlyFrom(ResourceType::Gems, gemStartPoint->Position(), {.icons = std::min(gems, 5)});
    Sequence().AppendInterval(TimeUntilClosing).AppendCall(Bind<&WindowStateController::ForcedHide>(GetComponent<WindowStateController>())).Play();
}
