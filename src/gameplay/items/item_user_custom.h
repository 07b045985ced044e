#pragma once

#include <vector>

#include "engine/core/callbacks.h"
#include "gameplay/items/item_specifier.h"
#include "gameplay/operation/playable_entity.h"

class Item;

// An item that is welcome, and what happens once it was used.
struct ItemTypeCallback {
    ItemSpecifier item;
    Callbacks<> callback;

    DESCRIBE(ItemTypeCallback, (), (item, callback))
};

// Takes any of several items from whoever operates it, or hands one out. Every guest has one, which its requests set up.
class ItemUserCustom : public PlayableEntityOverTime {
public:
    static constexpr const char* ItemFree = "ItemFree";  // the name in the map that needs no item

    std::vector<ItemTypeCallback> itemsTypeMap;  // in the order in which they are tried
    Callbacks<const ItemSpecifier&, Item*, const SceneObject&> onItemUsed;  // by whom; no item if it was gone by then
    Callbacks<const ItemSpecifier&, Employee*> onItemDispensed;  // to whom; to nobody if it was magic
    ItemSpecifier item;         // the one chosen at the last start; empty where none is needed
    bool dispenseMode = false;  // the operator gets an item instead of giving one
    bool dontUsed = false;      // the item isn't spent

    void DontUpdateInventory(bool state) { dontUpdateInventory = state; }
    void ReceiveByMagic();  // what it waits for, though nobody brings it

    bool OnStart(Employee& employee) override;
    void OnEnd(Employee& employee, TaskStatus status) override;

private:
    bool NeedsNoItem() const;

    bool dontUpdateInventory = false;

    DESCRIBE(ItemUserCustom, (PlayableEntityOverTime), (itemsTypeMap, dispenseMode, dontUsed, DontUpdateInventory, ReceiveByMagic))
};
