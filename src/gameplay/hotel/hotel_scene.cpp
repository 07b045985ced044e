/*
 * Gives the hotel's people and things one shared scene object: waking installs the location's
 * config and subscribes to the leaving event, whose handler empties the path point cache and the
 * player's hands.
 */
#include "gameplay/hotel/hotel_scene.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/services/game_prefs.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/movement/path_point.h"
#include "gameplay/staff/player_hands_inventory.h"
#include "gameplay/upgrades/game_entities_links.h"

REGISTER(HotelScene);

// Both are defined here because the header only declares GameEntitiesLinks, and unique_ptr needs
// the whole type to delete it.
HotelScene::HotelScene() : _entitiesLinks(std::make_unique<GameEntitiesLinks>()) {}
HotelScene::~HotelScene() = default;

void HotelScene::Wake() {
    MonoStartControllerOf::Wake();
    LocationConfig::Reset(locationConfig);
    EventsController::Subscribe<HotelLeft, &HotelScene::OnHotelLeft>(this);
}

GameSessionSetup* HotelScene::LevelDirector() {
    // Offline, a scene whose GameDirector gives null still falls back to the shared session setup.
    GameSessionSetup* made = GamePrefs::Offline() && Instance() ? Instance()->GameDirector() : nullptr;
    return made ? made : GameSessionSetup::Instance();
}

void HotelScene::OnHotelLeft() {
    PathPoint::CleanPointsCache();
    if (PlayerHandsInventory* hands = PlayerHandsInventory::Instance()) hands->ClearInventory();
}
