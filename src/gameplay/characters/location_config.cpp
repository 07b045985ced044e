/*
 * Holds the location of the running scene and gives it to whoever asks. Reset replaces it together
 * with HotelUpgradesAsset::Current, so the two stay in step, and a null location clears both.
 * InitData then passes the hotel's upgrades to the two profile nodes.
 */
#include "gameplay/characters/location_config.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "framework/config/hotel_upgrade.h"
#include "framework/core/log.h"
#include "gameplay/characters/guest_config.h"
#include "gameplay/requests/request_config.h"
#include "profile/game_events_node.h"
#include "profile/upgrades_node.h"

REGISTER(ItemTypeData);
REGISTER(DoorSpriteSet);
REGISTER(DoorData);
REGISTER(LocationConfig);

namespace {
Ref<LocationConfig> current;
}

LocationConfig* LocationConfig::Instance() {
    return current;
}

void LocationConfig::Reset(LocationConfig* ofThisScene) {
    current = ofThisScene;
    HotelUpgradesAsset::Current = ofThisScene ? ofThisScene->hotelUpgrades : nullptr;
}

void LocationConfig::InitData() {
    // Both calls below dereference hotelUpgrades, so a location without them reports the error and
    // leaves the profile as it is.
    if (!hotelUpgrades) return Log::Error(this, "it has no hotelUpgrades, and so all stations stay closed");
    UpgradesNode::CheckForConfigUpdates(hotelName, *hotelUpgrades);
    GameEventsNode::CheckForEventUpgradesConfigUpdate(hotelName, *hotelUpgrades);
}

HotelUpgradesAsset* LocationConfig::HotelUpgrades() const {
    return hotelUpgrades;
}
