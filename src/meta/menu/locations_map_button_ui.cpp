/*
 * Shows the map button outside of events once the configured progress is reached, and lights its
 * indicator while gold waits in a hotel. Nothing is remembered between events: each one makes the
 * check read the profile anew.
 */
#include "meta/menu/locations_map_button_ui.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "events/while_enabled.h"
#include "framework/config/global_config.h"
#include "meta/menu/menu_button.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"

REGISTER(LocationsMapButtonUI);

void LocationsMapButtonUI::Enabled() {
    // This handler takes the event, which tells its type; the ones below take nothing, so their
    // event has to be named.
    SubscribeWhileEnabled<&LocationsMapButtonUI::OnGameClear>(this);
    SubscribeWhileEnabled<InsideEventStateChanged, &LocationsMapButtonUI::CheckForLocationsUnlocked>(this);
    SubscribeWhileEnabled<LocationGoldIncomeReadyEvent, &LocationsMapButtonUI::CheckForIndicator>(this);
    SubscribeWhileEnabled<LocationGoldCollected, &LocationsMapButtonUI::CheckForIndicator>(this);
    CheckForIndicator();
}

void LocationsMapButtonUI::OnGameClear(const Game_Clear& event) {
    if (event.win) CheckForLocationsUnlocked();
}

void LocationsMapButtonUI::CheckForLocationsUnlocked() {
    GetComponent<MenuButton>()->Show(!GameEventsNode::IsInsideEvent() && GlobalConfigManager::Main().LocationsUnlockLevel.IsOpenByProgress(false));
}

void LocationsMapButtonUI::CheckForIndicator() {
    // Both flags are needed: income that is ready in a locked hotel doesn't light the indicator.
    const auto isWaiting = [](const LocationsDataContainer& hotel) { return hotel.IncomeReady && hotel.LocationUnlocked; };
    _attentionIndicator->SetActive(std::ranges::any_of(ProgressNode::Data().LocationsData, isWaiting));
}
