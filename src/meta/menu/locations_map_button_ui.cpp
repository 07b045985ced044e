#include "meta/menu/locations_map_button_ui.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "framework/config/global_config.h"
#include "meta/menu/menu_button.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"

REGISTER(LocationsMapButtonUI);

void LocationsMapButtonUI::Enabled() {
    EventsController::Subscribe<&LocationsMapButtonUI::OnGameClear>(this);
    EventsController::Subscribe<InsideEventStateChanged, &LocationsMapButtonUI::CheckForLocationsUnlocked>(this);
    EventsController::Subscribe<LocationGoldIncomeReadyEvent, &LocationsMapButtonUI::CheckForIndicator>(this);
    EventsController::Subscribe<LocationGoldCollected, &LocationsMapButtonUI::CheckForIndicator>(this);
    CheckForIndicator();
}

void LocationsMapButtonUI::Disabled() {
    EventsController::Unsubscribe<&LocationsMapButtonUI::OnGameClear>(this);
    EventsController::Unsubscribe<InsideEventStateChanged, &LocationsMapButtonUI::CheckForLocationsUnlocked>(this);
    EventsController::Unsubscribe<LocationGoldIncomeReadyEvent, &LocationsMapButtonUI::CheckForIndicator>(this);
    EventsController::Unsubscribe<LocationGoldCollected, &LocationsMapButtonUI::CheckForIndicator>(this);
}

void LocationsMapButtonUI::OnGameClear(const Game_Clear& event) {
    if (event.win) CheckForLocationsUnlocked();
}

void LocationsMapButtonUI::CheckForLocationsUnlocked() {
    GetComponent<MenuButton>()->Show(!GameEventsNode::IsInsideEvent() && GlobalConfigManager::Main().LocationsUnlockLevel.IsOpenByProgress(false));
}

void LocationsMapButtonUI::CheckForIndicator() {
    const auto isWaiting = [](const LocationsDataContainer& hotel) { return hotel.IncomeReady && hotel.LocationUnlocked; };
    _attentionIndicator->SetActive(std::ranges::any_of(ProgressNode::Data().LocationsData, isWaiting));
}
