/*
 * Shows labels with the time left for upgrades on their way, over the stations they belong to.
 * FillTimersForLocation frees all labels, sorts the deliveries by time left and gives the first
 * maxTimers of them to AddNewDeliveryTimer, which takes a free label or makes one. It runs at the
 * start and again whenever one of the subscribed events reports a change. Each label looks for its
 * station in FindPlace, and LateUpdate then keeps it there, clear of the labels before it in the
 * list. A tap on a label opens the upgrades window at its upgrade.
 */
#include "meta/menu/delivery_timers_controller.h"

#include <algorithm>
#include <cmath>

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/ui/button.h"
#include "engine/ui/collider.h"
#include "engine/ui/layout_group.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "framework/time/timer_task.h"
#include "framework/windows/ui_manager.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/presentation/graphic_tag.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "meta/upgrades/upgrades_window.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"
#include "profile/upgrades_node.h"
#include "ui/countdown_text.h"

namespace {

// What is made somewhere is better there: pancakes in the kitchen.
std::pair<HotelUpgradeType, int> MakerOf(HotelUpgradeType type, int number) {
    // The first item that depends on this upgrade and names a generator decides. Without such an
    // item, or without a hotel, the upgrade stands for itself.
    if (const LocationConfig* hotel = LocationConfig::Instance())
        for (const auto& [name, item] : hotel->itemsConfig)
            if (item.upgradeDependence == type && item.numberInType == number && item.upgradeOfGenerator != HotelUpgradeType::None)
                return {item.upgradeOfGenerator, item.numberOfGenerator};
    return {type, number};
}

// Where a station takes taps, in all its parts: the desk has two.
std::optional<Box> AreaOf(const SceneObject& station) {
    std::optional<Box> area;
    for (const Collider2D* part : station.GetComponentsInChildren<Collider2D>(true)) {
        if (!part->IsEnabled()) continue;
        // The first part is joined with itself, and so starts the area.
        const Box more = part->Bounds(), all = area.value_or(more);
        const float left = std::min(all.x, more.x), bottom = std::min(all.y, more.y);
        // A Box holds a corner and a size, so the edges are turned back into lengths: parts from 0
        // to 2 and from 3 to 5 give left 0 and width 5. Without an enabled part the area stays
        // empty.
        area = {left, bottom, std::max(all.Right(), more.Right()) - left, std::max(all.Top(), more.Top()) - bottom};
    }
    return area;
}

}  // namespace

REGISTER(DeliveryTimerUI);
REGISTER(DeliveryTimersController);

void DeliveryTimerUI::Wake() { _toUpgradeButton->Add(Bind<&DeliveryTimerUI::OnUpgradeButtonClick>(this)); }

void DeliveryTimerUI::SetUpgradeReference(const UpgradeSaveToken& upgrade) {
    // Type and number are kept rather than the token's address; SetText looks the token up each
    // time and so reads its present state.
    _upgradeType = upgrade.upgradeType;
    _upgradeNumber = upgrade.numberOfSameUpgradeType;
    FindPlace();
    SetText();
}

void DeliveryTimerUI::FindPlace() {
    // Labels are used again, and the last upgrade's place must not stay.
    _place.reset();
    const auto maker = MakerOf(_upgradeType, _upgradeNumber);
    for (const BaseUpgradeController* binding : Scenes::FindAllInScene<BaseUpgradeController>(false)) {
        if (std::pair(binding->upgradeType, binding->upgradeNumber) != maker) continue;
        const std::optional<Box> area = AreaOf(binding->Object());
        // A station that takes no taps is passed over; another with the same type and number may
        // still serve.
        if (!area) continue;
        // In the middle, a good third of the way up: from y = 10 with a height of 20 it is 17.
        _place = {area->Center().x, area->y + area->height * 0.35f};
        break;
    }
    // With a place LateUpdate sets the position, and the layout would pull against it. Without one
    // the layout arranges the label.
    GetComponent<LayoutElement>()->ignoreLayout = _place.has_value();
}

void DeliveryTimerUI::SetText() {
    if (!IsBusy()) return;
    const UpgradeSaveToken* upgrade = UpgradesNode::GetDataForUpgrade(ProgressNode::CurrentSelectedLocation(), _upgradeType, _upgradeNumber);
    if (!upgrade) return;
    // Asked before the timer, so a finished delivery shows its text and not a countdown.
    if (upgrade->IsReadyToReceive()) _timeLeftText->SetText(Localization::Get("UpgradeDeliveryTab/CompleteKey"));
    else if (upgrade->deliveryTimer) _timeLeftText->SetText(CountdownText(upgrade->deliveryTimer->LeftTime()));
}

void DeliveryTimerUI::OnUpgradeButtonClick() {
    UIManager::Show<UpgradesWindow>([this](UpgradesWindow& window) {
        // Set before Show, so the window already knows its upgrade when it opens.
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

// Between the menu's columns, where there is room on any screen, and none over another.
void DeliveryTimersController::LateUpdate() {
    const Box room = objectToParentTimers->Rect()->WorldBox();
    for (auto label = _deliveryTimers.begin(); label != _deliveryTimers.end(); ++label) {
        if (!(*label)->IsBusy() || !(*label)->Place()) continue;
        // Turned into world units, since the room and the positions compared below are in them.
        const Vec2 size = (*label)->Object().Rect()->Size() * RectTransform::WorldUnit, wanted = GraphicTag::PlaceOver(*(*label)->Place());
        // Clamps the centre, so half the size is kept free at each edge: in a room from 0 to 20 a
        // label 4 wide stays between 2 and 18.
        Vec2 place{std::clamp(wanted.x, room.x + size.x / 2, room.Right() - size.x / 2), std::clamp(wanted.y, room.y + size.y / 2, room.Top() - size.y / 2)};
        const auto isTaken = [&](const DeliveryTimerUI* other) {
            const Vec2 distance = other->Object().Position() - place;
            // Centres closer than one size on both axes mean an overlap. The 0.99 forgives
            // rounding when a label sits exactly one height above another.
            return other->IsBusy() && std::abs(distance.x) < size.x && std::abs(distance.y) < size.y * 0.99f;
        };
        while (std::any_of(_deliveryTimers.begin(), label, isTaken)) place.y += size.y / 4;
        (*label)->Object().SetPosition(place);
    }
}

void DeliveryTimersController::FillTimersForLocation() {
    for (DeliveryTimerUI* label : _deliveryTimers) {
        // The labels are hidden and kept, not destroyed; once cleared they count as free for
        // AddNewDeliveryTimer.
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
        // A delivery without a timer gets the smallest possible time and so comes first, before
        // one with five minutes left.
        return upgrade->deliveryTimer ? upgrade->deliveryTimer->LeftTime() : TimeSpan(std::numeric_limits<std::int64_t>::min());
    };
    // Labels are handed out from the front of the list, so the soonest delivery gets the first one
    // and is the last to be pushed aside in LateUpdate. Equal times keep the order of the profile.
    std::ranges::stable_sort(deliveries, {}, timeLeft);
    // Beyond maxTimers the deliveries with the longest wait get no label.
    for (int i = 0; i < std::min(maxTimers, static_cast<int>(deliveries.size())); i++) AddNewDeliveryTimer(*deliveries[static_cast<std::size_t>(i)]);
}

void DeliveryTimersController::AddNewDeliveryTimer(const UpgradeSaveToken& upgrade) {
    auto label = std::ranges::find_if(_deliveryTimers, [](const DeliveryTimerUI* one) { return !one->IsBusy(); });
    // Growing the vector may move it and void the old iterator, so the one returned by insert is
    // used from here on.
    if (label == _deliveryTimers.end()) label = _deliveryTimers.insert(label, &Instantiate(*_deliveryTimerPrototype, objectToParentTimers));
    (*label)->SetUpgradeReference(upgrade);
    (*label)->Object().SetActive(true);
}
