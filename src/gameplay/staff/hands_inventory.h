#pragma once

struct ItemSpecifier;
class SceneObject;

// Someone who can carry items: staff and the cook.
class IHandsInventory {
public:
    virtual ~IHandsInventory() = default;

    virtual bool PickUpItem(SceneObject& item) = 0;  // false: no hand is free
    // Takes the item out of the hands; spent unless told otherwise. None if it isn't carried.
    virtual SceneObject* UseItem(const ItemSpecifier& specifier, bool dontDestroy) = 0;
    virtual SceneObject* GetCarriedItemByType(const ItemSpecifier& specifier) const = 0;
    virtual void DropItem(const ItemSpecifier& specifier) = 0;
    virtual void DropItem(int hand) = 0;
    virtual void DropAllItems() = 0;
};
