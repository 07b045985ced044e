#pragma once

#include "framework/core/singleton.h"
#include "gameplay/items/item_specifier.h"

class Employee;
class InventoryButton;
class Item;

// Shows on the level's screen what the staff carry, and lets the player throw it away.
class PlayerHandsInventory : public Singleton<PlayerHandsInventory> {
public:
    void AddItem(Item& item, Employee& carrier);
    void RemoveItem(const ItemSpecifier& specifier);
    void ClearInventory();

    // The two buttons.
    void FreeLeftHand();
    void FreeRightHand();

private:
    struct Hand {
        ItemSpecifier item;    // without a name it is empty
        Ref<Employee> carrier;  // who has it
    };
    void Show(const Hand& hand, InventoryButton* button);
    void Drop(Hand hand, int number);

    Ref<InventoryButton> leftButton, rightButton;
    Hand left, right;

    DESCRIBE(PlayerHandsInventory, (Component), (leftButton, rightButton, FreeLeftHand, FreeRightHand))
};
