#include "meta/menu/delivery_timers_controller.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/ui/button.h"
#include "engine/ui/localization.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "framework/time/timer_task.h"
#include "framework/windows/ui_manager.h"
#include "meta/upgrades/upgrades_window.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"
#include "profile/upgrades_node.h"
#include "ui/countdown_text.h"

REGISTER(DeliveryTimerUI);
REGISTER(DeliveryTimersController);

void DeliveryTimerUI::Wake() { _toUpgradeButton->Add(Bind<&DeliveryTimerUI::OnUpgradeButtonClick>(this)); }

void DeliveryTimerUI::SetUpgradeReference(const UpgradeSaveToken& upgrade) {
    _upgradeType = upgrade.upgradeType;
    _upgradeNumber = upgrade.numberOfSameUpgradeType;
    SetText();
}

void DeliveryTimerUI::SetText() {
    if (!IsBusy()) return;
    const UpgradeSaveToken* upgrade = UpgradesNode::GetDataForUpgrade(ProgressNode::CurrentSelectedLocation(), _upgradeType, _upgradeNumber);
    if (!upgrade) return;
    if (upgrade->IsReadyToReceive()) _timeLeftText->SetText(Localization::Get("UpgradeDeliveryTab/CompleteKey"));
    else if (upgrade->deliveryTimer) _timeLeftText->SetText(CountdownText(upgrade->deliveryTimer->LeftTime()));
}

void DeliveryTimerUI::OnUpgradeButtonClick() {
    UIManager::Show<UpgradesWindow>([this](UpgradesWindow& window) {
        window.ForceScrollUpgrade = _upgradeType;
        window.ForceScrollUpgradeNumber = _upgradeNumber;
        window.ignoreAutoScrollLogic = true;
        window.Show();
    });
}

void DeliveryTimersController::Start() {
    FillTimersForLocation();
    EventsController::Subscribe<UpgradeDeliveryStartedEvent, &DeliveryTimersController::FillTimersForLocation>(this);
    EventsController::Subscribe<UpgradeDeliveryCompletedEvent, &DeliveryTimersController::FillTimersForLocation>(this);
    EventsController::Subscribe<UpgradeObtainedEvent, &DeliveryTimersController::FillTimersForLocation>(this);
    EventsController::Subscribe<UpgradeSpeedUp, &DeliveryTimersController::FillTimersForLocation>(this);
    EventsController::Subscribe<LocationChangeEvent, &DeliveryTimersController::FillTimersForLocation>(this);
    EventsController::Subscribe<InsideEventStateChanged, &DeliveryTimersController::FillTimersForLocation>(this);
}

void DeliveryTimersController::FillTimersForLocation() {
    for (DeliveryTimerUI* label : _deliveryTimers) {
        label->ClearReference();
        label->Object().SetActive(false);
    }
    if (GameEventsNode::IsInsideEvent()) return;  // what is bought there is there at once
    const HotelUpgradesSaveToken* hotel = UpgradesNode::GetUpgradesDataForHotel(ProgressNode::CurrentSelectedLocation());
    if (!hotel) return;
    std::vector<const UpgradeSaveToken*> deliveries;
    for (const UpgradeSaveToken& upgrade : hotel->UpgradesData)
        if (upgrade.isDelivering) deliveries.push_back(&upgrade);
    const auto timeLeft = [](const UpgradeSaveToken* upgrade) {
        return upgrade->deliveryTimer ? upgrade->deliveryTimer->LeftTime() : TimeSpan(std::numeric_limits<std::int64_t>::min());
    };
    std::ranges::stable_sort(deliveries, {}, timeLeft);
    for (int i = 0; i < std::min(maxTimers, static_cast<int>(deliveries.size())); i++) AddNewDeliveryTimer(*deliveries[static_cast<std::size_t>(i)]);
}

void DeliveryTimersController::AddNewDeliveryTimer(const UpgradeSaveToken& upgrade) {
    auto label = std::ranges::find_if(_deliveryTimers, [](const DeliveryTimerUI* one) { return !one->IsBusy(); });
    if (label == _deliveryTimers.end()) label = _deliveryTimers.insert(label, &Instantiate(*_deliveryTimerPrototype, objectToParentTimers));
    (*label)->SetUpgradeReference(upgrade);
    (*label)->Object().SetActive(true);
}
