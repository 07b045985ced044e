/*
 * Removes the station's whole scene object as soon as an attempt to operate it ends.
 */
#include "gameplay/staff/failed_playable_entity.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"

REGISTER(FailedPlayableEntity);

void FailedPlayableEntity::OnEnd(Employee& employee, TaskStatus status) {
    PlayableEntity::OnEnd(employee, status);
    Object().Destroy();
}
