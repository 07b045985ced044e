#pragma once

#include "framework/core/singleton.h"

class Employee;
class InventoryButton;
class Item;

// Shows on the level's screen what the staff carry, and lets the player throw it away.
class PlayerHandsInventory : public Singleton<PlayerHandsInventory> {
public:
    void AddItem(Item& item, Employee& carrier);
    void RemoveItem(const Item& item);
    void ClearInventory();

    // The two buttons.
    void FreeLeftHand();
    void FreeRightHand();

private:
    struct Hand {
        Ref<Item> item;
        Ref<Employee> carrier;  // who has it
    };
    bool AreItemsAlike() const;
    void ShowHands() const;
    static void Drop(Hand hand, int number);

    Ref<InventoryButton> leftButton, rightButton;
    Hand left, right;

    DESCRIBE(PlayerHandsInventory, (Component), (leftButton, rightButton, FreeLeftHand, FreeRightHand))
};
