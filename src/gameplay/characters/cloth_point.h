#pragma once

#include "engine/core/component.h"
#include "gameplay/characters/cloth_point_type.h"

// Where a character can wear an item.
class ClothPoint : public Component {
public:
    ClothPointType slotType = ClothPointType::Backpack;
    Ref<SceneObject> attachAnchor;  // the point itself unless set
    Ref<SceneObject> attachedItem;

    void AttachItem(SceneObject& item);
    void RemoveItem() { attachedItem = nullptr; }

    DESCRIBE(ClothPoint, (Component), (slotType, attachAnchor))
};

// An item that is worn.
class ClothItem : public Component {
public:
    ClothPointType slotType = ClothPointType::Backpack;

    DESCRIBE(ClothItem, (Component), (slotType))
};
