/*
 * Dresses rooms and receptions to match their upgrade level. The level comes from the base
 * controller; the pictures come from the location's config for a room, and from the objects linked
 * in the scene for a reception.
 */
#include "stations/upgrades/room_upgrade_controller.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/particles.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/ui/collider.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/hotel/guest_room.h"

REGISTER(RoomUpgradeController);
REGISTER(ReceptionUpgradeController);

void RoomUpgradeController::ApplyVisualUpgrades() {
    // Shows the number whose index equals the level and hides the others.
    for (std::size_t i = 0; i < roomNumbersSet.size(); i++) roomNumbersSet[i]->SetActive(static_cast<int>(i) == Level());
    const LocationConfig* location = LocationConfig::Instance();
    const auto doors = location->roomsConfig.find(guestRoom->type);
    // A room type without doors in the config keeps the sprites it has; its number is already set
    // by then.
    if (doors == location->roomsConfig.end()) return;
    const auto& sets = guestRoom->roomCapacity == GuestRoomCapacity::Couple ? doors->second.coupleDoorSpriteSets : doors->second.doorSpriteSets;
    if (sets.empty()) return;
    // Levels past the last set keep the last look: with three sets, level 5 gives index 2. The
    // empty check above keeps size() - 1 from wrapping round.
    const DoorSpriteSet& look = sets[std::min<std::size_t>(Level(), sets.size() - 1)];
    if (doorOpened) doorOpened->sprite = look.openedDoor;
    if (doorClosed) doorClosed->sprite = look.closedDoor;
    if (doorFrame && look.doorFrame) doorFrame->sprite = look.doorFrame;
    // The mask takes the closed door's sprite, so both have the same outline.
    if (cleanEffectMask) cleanEffectMask->sprite = look.closedDoor;
}

void ReceptionUpgradeController::ApplyVisualUpgrades() {
    // Front and back are clamped separately, so their lists may differ in length. An empty one
    // gives last = -1 and the loop never runs.
    for (const auto* views : {&frontLevelViews, &backLevelViews})
        for (int i = 0, last = static_cast<int>(views->size()) - 1; i <= last; i++) (*views)[i]->SetActive(i == std::min(last, Level()));
}
