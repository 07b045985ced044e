/*
 * Shows an item, attaches it to a character's point and then sets its local scale, so that an
 * earlier size is dropped.
 */
#include "gameplay/characters/cloth_point.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "gameplay/items/attach.h"

REGISTER(ClothPoint);
REGISTER(ClothItem);

void ClothPoint::AttachItem(SceneObject& item) {
    item.SetActive(true);
    AttachTo(attachAnchor ? attachAnchor.Get() : &Object(), item);
    item.SetLocalScale({1, 1});
    attachedItem = &item;
}
