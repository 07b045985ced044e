#include "gameplay/hotel/hotel_scene.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/upgrades/game_entities_links.h"

REGISTER(HotelScene);

HotelScene::HotelScene() : _entitiesLinks(std::make_unique<GameEntitiesLinks>()) {}
HotelScene::~HotelScene() = default;
