/*
 * Registers both components, and hangs an item on attachAnchor, or on the point itself without
 * one, with its local placement reset.
 */
#include "stations/cloth_point.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"

REGISTER(ClothPoint);
REGISTER(ClothItem);

void ClothPoint::AttachItem(SceneObject& item) {
    item.SetActive(true);
    item.SetParent(attachAnchor ? attachAnchor.Get() : &Object(), false);
    item.SetLocalPosition({});
    item.SetLocalRotation(0);
    item.SetLocalScale({1, 1});
    attachedItem = &item;
}
