/*
 * Makes the thing a child of the place first, then zeroes its position and rotation relative to
 * it.
 */
#include "gameplay/items/attach.h"

#include "engine/core/scene_object.h"

void AttachTo(SceneObject* place, SceneObject& thing) {
    thing.SetParent(place, false);
    thing.SetLocalPosition({});
    thing.SetLocalRotation(0);
}
