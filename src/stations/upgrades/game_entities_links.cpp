/*
 * Gathers the scene's guest rooms on the first request and keeps them for later ones; both upgrade
 * calls do nothing yet.
 */
#include "stations/upgrades/game_entities_links.h"

#include "engine/core/scenes.h"
#include "gameplay/hotel/guest_room.h"

const std::vector<Ref<GuestRoom>>& GameEntitiesLinks::GetGuestRooms() {
    // Empty means not looked up yet, so a scene without rooms is searched again on every call.
    if (guestRooms.empty())
        for (GuestRoom* room : Scenes::FindAllInScene<GuestRoom>()) guestRooms.push_back(room);
    return guestRooms;
}

// No station has upgrades to show yet.
Routine GameEntitiesLinks::CheckForEntitiesUpgrades() {
    co_return;
}

void GameEntitiesLinks::InstantlyApplyUpgrades() {}
