/*
 * Dresses guest rooms and the reception desk for their current level. A room switches its number
 * signs and puts the sprites of one door set into its renderers; the desk switches whole objects.
 * Both work from Level() alone, so ApplyVisualUpgrades can be repeated without harm, and it must
 * run again after the level changes.
 */
#include "gameplay/upgrades/room_upgrade_controller.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/particles.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/ui/collider.h"
#include "gameplay/hotel/guest_room.h"

REGISTER(RoomUpgradeController);
REGISTER(ReceptionUpgradeController);

const std::vector<DoorSpriteSet>& RoomUpgradeController::Doors() const {
    // The result is a reference, so the empty list has to outlive the call.
    static const std::vector<DoorSpriteSet> none;
    // The room's own sets come first; otherwise its type picks the colour, and its capacity picks
    // the couple or the ordinary doors. A type without a colour gives the empty list, and the
    // doors stay as they are.
    if (!doorSpriteSets.empty()) return doorSpriteSets;
    const auto& colours = LocationConfig::Instance()->roomsConfig;
    const auto colour = colours.find(guestRoom->type);
    if (colour == colours.end()) return none;
    return guestRoom->roomCapacity == GuestRoomCapacity::Couple ? colour->second.coupleDoorSpriteSets : colour->second.doorSpriteSets;
}

void RoomUpgradeController::ApplyVisualUpgrades() {
    for (std::size_t i = 0; i < roomNumbersSet.size(); i++) roomNumbersSet[i]->SetActive(static_cast<int>(i) == Level());
    const std::vector<DoorSpriteSet>& doors = Doors();
    if (doors.empty()) return;
    // The last set serves all higher levels: with 3 sets, level 5 takes index 2. The empty list
    // must be ruled out before, as size() - 1 would wrap around.
    const DoorSpriteSet& door = doors[std::min<std::size_t>(Level(), doors.size() - 1)];
    if (doorOpened) doorOpened->sprite = door.openedDoor;
    if (doorClosed) doorClosed->sprite = door.closedDoor;
    // A set without a frame leaves the present frame in place.
    if (doorFrame && door.doorFrame) doorFrame->sprite = door.doorFrame;
    // The mask takes the shape of the closed door, so that it fits the new look.
    if (cleanEffectMask) cleanEffectMask->sprite = door.closedDoor;
}

void ReceptionUpgradeController::ApplyVisualUpgrades() {
    // With 2 views, level 4 shows index min(1, 4) = 1. An empty list has last = -1, and the loop
    // doesn't run.
    for (const auto* views : {&frontLevelViews, &backLevelViews})
        for (int i = 0, last = static_cast<int>(views->size()) - 1; i <= last; i++) (*views)[i]->SetActive(i == std::min(last, Level()));
}
