/*
 * Ties a room to the floor above it in the hierarchy and to the box that bounds it.
 */
#include "gameplay/movement/room_marker.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/collider.h"
#include "gameplay/movement/game_area.h"

REGISTER(RoomMarker);

void RoomMarker::Start() {
    if (!gameArea) gameArea = Object().GetComponentInParents<GameArea>();
}

// MovementController dereferences this, so a room that is walked to needs a collider.
BoxCollider2D* RoomMarker::Bounds() const {
    return GetComponent<BoxCollider2D>();
}
