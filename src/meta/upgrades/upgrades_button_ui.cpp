/*
 * Keeps two marks on the menu button: one for a delivery that waits, one for an upgrade that can
 * be bought. Both are worked out from the profile at the start and again on each subscribed event,
 * so no state is carried between checks.
 */
#include "meta/upgrades/upgrades_button_ui.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "events/events_controller.h"
#include "events/records/economy_events.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "events/records/purchase_events.h"
#include "framework/config/hotel_upgrade.h"
#include "gameplay/characters/location_config.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"
#include "profile/upgrades_node.h"

REGISTER(UpgradesButtonUI);

namespace {

bool CanBuyAny(const HotelUpgradesAsset& upgrades) {
    return std::ranges::any_of(upgrades.setOfUpgradesForHotel, [&](const HotelUpgradeBase* upgrade) {
        // Special upgrades and those not open yet never light the mark, and neither does one
        // without saved data.
        if (upgrade->upgradeType == HotelUpgradeType::LocationSpecial || !UpgradesNode::IsOpen(*upgrade)) return false;
        const UpgradeSaveToken* state = UpgradesNode::GetDataForUpgrade(*upgrade);
        return state && UpgradesNode::CanBuyUpgrade(*upgrade, *state, GameEventsNode::IsInsideEvent());
    });
}

}  // namespace

void UpgradesButtonUI::Start() {
    // The events only tell of later changes, so the first state has to be worked out here. Nothing
    // polls afterwards: a new cause of change needs its own subscription below.
    CheckForIndicators();
    EventsController::Subscribe<UpgradeDeliveryCompletedEvent, &UpgradesButtonUI::CheckForIndicators>(this);
    EventsController::Subscribe<UpgradeObtainedEvent, &UpgradesButtonUI::CheckForIndicators>(this);
    EventsController::Subscribe<InAppPurchaseEvent, &UpgradesButtonUI::CheckForIndicators>(this);
    EventsController::Subscribe<GameFinishedEvent, &UpgradesButtonUI::CheckForIndicators>(this);
    EventsController::Subscribe<BalanceChangedEvent, &UpgradesButtonUI::CheckForIndicators>(this);
    EventsController::Subscribe<LocationChangeEvent, &UpgradesButtonUI::CheckForIndicators>(this);
    EventsController::Subscribe<InsideEventStateChanged, &UpgradesButtonUI::CheckForIndicators>(this);
}

void UpgradesButtonUI::CheckForIndicators() {
    // Both go off first, so that at most one is on at the end.
    _upgradeReadyImage->SetActive(false);
    _enoughtMoneyIndicator->SetActive(false);
    const LocationConfig* location = LocationConfig::Instance();
    // Inside an event deliveries aren't looked at. Outside, a waiting one keeps the money mark off
    // even if something could be bought.
    if (!GameEventsNode::IsInsideEvent() && UpgradesNode::HaveAnyReadyDelivery(ProgressNode::CurrentSelectedLocation())) _upgradeReadyImage->SetActive(true);
    else if (location && location->HotelUpgrades()) _enoughtMoneyIndicator->SetActive(CanBuyAny(*location->HotelUpgrades()));
}
