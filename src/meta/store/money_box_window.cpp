/*
 * Shows how full the piggy bank is, sells its contents and plays the breaking of the pig once they
 * are bought. UpdateWindowData redraws everything from the config and MoneyBoxNode, at the start
 * and whenever the gems change or the purchase manager becomes ready. The purchase event then
 * leads to flying gems and a timed closing of the window.
 */
#include "meta/store/money_box_window.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/motion/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/economy_events.h"
#include "events/records/purchase_events.h"
#include "framework/config/reward_configs.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/windows/window_state_controller.h"
#include "meta/purchases_manager.h"
#include "profile/money_box_node.h"
#include "ui/money_flights.h"

REGISTER(MoneyBoxWindow);

namespace {

constexpr float BreakingTime = 0.6f, RestTime = 1.2f;  // seconds
constexpr int GemsPerIcon = 10;

}  // namespace

void MoneyBoxWindow::Start() {
    _description->SetText(Localization::Format("MoneyBoxWindow/Description", MoneyBoxConfigManager::Main().maxGemsAmount));
    _purchaseButton->Add(Bind<&MoneyBoxWindow::OnPurchaseButtonClicked>(this));
    UpdateWindowData();
    // Noted at the start for the number of flying icons, because the count in the node may have
    // changed by the time the purchase event arrives.
    _getGems = MoneyBoxNode::Data().moneyBoxGemCount;
    EventsController::Subscribe<&MoneyBoxWindow::OnInAppPurchase>(this);
    EventsController::Subscribe<MoneyBoxGemsChangedEvent, &MoneyBoxWindow::UpdateWindowData>(this);
    EventsController::Subscribe<PurchaseManagerReady, &MoneyBoxWindow::UpdateWindowData>(this);
}

void MoneyBoxWindow::UpdateWindowData() {
    const MoneyBoxConfig& config = MoneyBoxConfigManager::Main();
    const int gems = MoneyBoxNode::Data().moneyBoxGemCount;
    // 150 gems of 600 give 0.25; on a bar 400 wide the marker then stands at 100. Nothing here
    // clamps the share, so the config needs a maximum above zero and the count should stay within
    // it.
    const float share = static_cast<float>(gems) / static_cast<float>(config.maxGemsAmount);
    _currentGemsLabel->SetText(std::to_string(gems));
    _progressFiller->fillAmount = share;
    _currentGemTransform->SetAnchoredPosition({share * _progressFiller->Object().Rect()->Width(), 0});
    // FillStage must give 0, 1 or 2: at() throws for anything else.
    _currentGemImage->sprite = _gemPictures.at(static_cast<std::size_t>(config.FillStage(gems)));
    _pigImage->sprite = config.PigFor(gems);
    _purchaseButton->interactable = gems > 0 && PurchasesManager::IsForSale(config.inAppId);
    _purchaseButtonText->SetText(PurchasesManager::GetPriceString(config.inAppId));
}

void MoneyBoxWindow::OnPurchaseButtonClicked() {
    if (const IProduct* product = PurchasesManager::Get(MoneyBoxConfigManager::Main().inAppId)) PurchasesManager::BuyProduct(*product);
}

// The gems are in the wallet by now.
void MoneyBoxWindow::OnInAppPurchase(const InAppPurchaseEvent& event) {
    // The event comes for other products, too, and those must not break the pig.
    if (event.product->ProductId() != MoneyBoxConfigManager::Main().inAppId) return;
    SoundFXController::Play(SoundType::Gift);
    _pigImage->Object().SetActive(false);
    _pigDestroy->SetActive(true);
    // 35 gems send 3 icons; 7 would give 0 by integer division, so at least one flies.
    MoneyFlights::FlyFrom(ResourceType::Gems, _pigImage->Object().Position(), {.icons = std::max(_getGems / GemsPerIcon, 1), .time = 2});
    // The broken pig is visible for 0.6 seconds, and the window closes 1.2 seconds after it
    // vanishes, 1.8 in all.
    Sequence()
        .AppendInterval(BreakingTime)
        .AppendCall(Bind<&SceneObject::SetActive>(_pigDestroy.Get(), false))
        .AppendInterval(RestTime)
        .AppendCall(Bind<&WindowStateController::ForcedHide>(GetComponent<WindowStateController>()))
        .Play();
}
