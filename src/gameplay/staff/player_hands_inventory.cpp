#include "gameplay/staff/player_hands_inventory.h"

#include "engine/core/register.h"
#include "framework/levels/goals_config.h"
#include "framework/services/sound_fx_controller.h"
#include "gameplay/items/item.h"
#include "gameplay/staff/employee.h"
#include "ui/hud/inventory_button.h"

REGISTER(PlayerHandsInventory);

void PlayerHandsInventory::Show(const Hand& hand, InventoryButton* button) {
    if (button) button->SetItemInButton(hand.item.Icon());
}

void PlayerHandsInventory::AddItem(Item& item, Employee& carrier) {
    const bool goesLeft = left.item.Name.empty();
    (goesLeft ? left : right) = {item.specifier, &carrier};
    InventoryButton* button = goesLeft ? leftButton : rightButton;
    Show(goesLeft ? left : right, button);
    if (button) button->SetButtonState(item.canBeDroppedFromInventory, &item);
}

void PlayerHandsInventory::RemoveItem(const ItemSpecifier& specifier) {
    if (right.item == specifier) {
        right = {};
        Show(right, rightButton);
    } else if (left.item == specifier) {
        left = {};
        Show(left, leftButton);
    }
}

void PlayerHandsInventory::ClearInventory() {
    left = right = {};
    Show(left, leftButton);
    Show(right, rightButton);
}

void PlayerHandsInventory::FreeLeftHand() {
    const bool areSame = left.item == right.item;
    Drop(left, 0);
    // Of two equal items the one on the right was crossed out, but the one on the left is gone.
    if (!areSame || left.item.Name.empty()) return;
    right = std::exchange(left, {});
    Show(left, leftButton);
    Show(right, rightButton);
}

void PlayerHandsInventory::FreeRightHand() {
    Drop(right, 1);
}

void PlayerHandsInventory::Drop(Hand hand, int number) {
    if (hand.item.Name.empty() || !hand.carrier || !hand.carrier->HaveAnyItem(hand.item)) return;
    hand.carrier->DropItem(hand.item);
    hand.carrier->PlayDropEffect(number);
    SoundFXController::Play(SoundType::DropItem);
    if (const auto goal = GoalsConfigManager::ItemsDropGoal; goal && goal->IsActiveOnLevel()) goal->Failed();
}
