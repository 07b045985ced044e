/*
 * Counts the portions in a tank and shows them by a scaled filler and by one object per portion.
 * The amount is changed only in SetResourceAmount, which tells the listeners, redraws, and at zero
 * puts up a bubble and makes the tank tappable. Staff who bring the right item then start a timed
 * task: OnStart uses the item and hides the bubble, and OnEnd fills the tank on success. Capacity
 * and working time come from the upgrade controller.
 */
#include "stations/items/item_production_resource.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "engine/motion/tween.h"
#include "engine/trees/tree_task.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/operation/assistance_controller.h"
#include "gameplay/presentation/request_bubble_view.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/upgradable_kind.h"
#include "gameplay/upgrades/upgrade_controllers.h"

REGISTER(ItemProductionResource);

[[maybe_unused]] static const bool isUpgradable =
    UpgradableKind::Add<ItemProductionResource, &ItemProductionResource::upgradeController, &ItemProductionResource::ApplyUpgrades>(
        RevealOrder::ProductionResources);

void ItemProductionResource::Wake() {
    PlayableEntityOverTime::Wake();
    EventsController::Subscribe<UpdateEntities, &ItemProductionResource::OnUpdateEntities>(this);
    EventsController::Subscribe<Game_Clear, &ItemProductionResource::OnGameClear>(this);
    SetTappable(false);
}

void ItemProductionResource::Start() { ApplyUpgrades(); }

void ItemProductionResource::ApplyUpgrades() {
    if (upgradeController) upgradeController->ApplyUpgradeArt();
    // The controller may belong to a service or a generator. If it has no level data, capacity and
    // time stay as they were; the capacity is 0 at first.
    if (const auto* service = dynamic_cast<ServiceUpgradeController*>(upgradeController.Get()); service && service->serviceUpgradeLevel()) {
        _resourceCapacity = service->serviceUpgradeLevel()->serviceCapacity;
        timeForOperation = service->ServiceInfo()->GetOperationTime(service->Level());
    } else if (const auto* generator = dynamic_cast<GeneratorUpgradeController*>(upgradeController.Get()); generator && generator->generatorLevelInfo()) {
        _resourceCapacity = generator->generatorLevelInfo()->itemsCapacity;
        timeForOperation = generator->GetItemConsumingTime();
    }
    // Higher levels share the last filler: with three of them, level 5 gives index 2.
    if (!_fillerObjects.empty()) _currentFillerObject = _fillerObjects[std::min<std::size_t>(upgradeController->Level(), _fillerObjects.size() - 1)];
    SetMaxResource();
}

// Levels

void ItemProductionResource::OnUpdateEntities() {
    if (!upgradeController || !upgradeController->isJustUpgraded) ApplyUpgrades();
}

void ItemProductionResource::OnGameClear() {
    // SetMaxResource leaves the bubble alone, so it has to be hidden separately.
    HideEmptyNotify();
    SetMaxResource();
}

// What is in it

// Until the player has heard of what fills it, it never runs dry.
void ItemProductionResource::UsePortion() {
    if (!upgradeController || upgradeController->IsUnlocked()) SetResourceAmount(_resourceAmount - 1);
}

void ItemProductionResource::SetResourceAmount(int amount) {
    // With a capacity of 3, an amount of 5 becomes 3 and -1 becomes 0.
    _resourceAmount = std::clamp(amount, 0, _resourceCapacity);
    onResourceAmountChanged();
    ShowAmount();
    // A tank without capacity is at zero without having been used up, so it doesn't ask for a
    // refill.
    if (_resourceAmount > 0 || _resourceCapacity == 0) return;
    ShowEmptyNotify();
    onResourceEmpty();
}

void ItemProductionResource::ShowAmount() const {
    constexpr float Time = 0.5f;  // seconds
    for (std::size_t i = 0; i < portions.size(); i++) portions[i]->SetActive(static_cast<int>(i) < _resourceAmount);
    if (!_currentFillerObject) return;
    // 2 of 4 portions give 0.5. The max avoids a division by zero while there is no capacity.
    const float part = static_cast<float>(_resourceAmount) / static_cast<float>(std::max(_resourceCapacity, 1));
    Tween::Scale(_currentFillerObject, {_currentFillerObject->LocalScale().x, part}, Time).Play();
}

void ItemProductionResource::ShowEmptyNotify() {
    // Comes first, so that the tank can be tapped even if no bubble is to be had.
    SetRefillEnabled(true);
    if (_emptyNotify) return;
    _emptyNotify = RequestBubbleView::Take(HotelPosition::All);
    if (!_emptyNotify) return;
    const auto& icons = LocationConfig::Instance()->assistIcons;
    const auto icon = icons.find(notifyBubbleIconKey);
    _emptyNotify->PlayableEntity = this;
    _emptyNotify->ShowBubbleCustom(emptyNotifyTransform, icon == icons.end() ? nullptr : icon->second.Get(), CustomBubble::ServiceRequest);
}

void ItemProductionResource::HideEmptyNotify() {
    SetRefillEnabled(false);
    // The reference is emptied along with hiding, so the tank takes a new bubble the next time it
    // runs dry.
    if (RequestBubbleView* bubble = std::exchange(_emptyNotify, nullptr)) bubble->HideBubble();
}

void ItemProductionResource::SetRefillEnabled(bool isEnabled) {
    _isRefillEnabled = isEnabled;
    SetTappable(isEnabled);
}

// Filling it

void ItemProductionResource::OnMouseTapBehavior(bool) {
    if (_isRefillEnabled) PlayableEntityOverTime::OnMouseTapBehavior(false);
}

bool ItemProductionResource::OnStart(Employee& employee) {
    constexpr double HintCooldown = 3;  // seconds
    if (!employee.HaveAnyItem(itemSpecifier)) {
        if (Clock::Now() >= _nextHint) AssistanceController::Show(itemSpecifier.Name, &employee);
        // Each try without the item moves the next hint to three seconds from now, whether one was
        // shown or not. After a hint at 10 and a try at 12, the next can't come before 15.
        _nextHint = std::max(_nextHint, Clock::Now() + HintCooldown);
        return false;
    }
    PlayableEntityOverTime::OnStart(employee);
    onStart();
    employee.UseItem(itemSpecifier, false);
    HideEmptyNotify();
    return true;
}

void ItemProductionResource::OnEnd(Employee& employee, TaskStatus status) {
    PlayableEntityOverTime::OnEnd(employee, status);
    if (status != TaskStatus::Success) return;
    // An ItemProduction that listens to the amount starts working again here, before onRefilled is
    // raised.
    SetMaxResource();
    onRefilled();
}
