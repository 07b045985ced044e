/*
 * Keeps a record of two hands and redraws both buttons after each change to it. A press on a
 * button doesn't touch the record in Drop: it asks the carrier to drop the item.
 */
#include "gameplay/staff/player_hands_inventory.h"

#include "engine/core/register.h"
#include "framework/levels/goals_config.h"
#include "framework/services/sound_fx_controller.h"
#include "gameplay/items/item.h"
#include "gameplay/staff/employee.h"
#include "gameplay/staff/inventory_button.h"

REGISTER(PlayerHandsInventory);

// Two empty hands don't count as alike.
bool PlayerHandsInventory::AreItemsAlike() const {
    return left.item && right.item && left.item->specifier == right.item->specifier;
}

void PlayerHandsInventory::ShowHands() const {
    for (const auto& [hand, button] : {std::pair(left, leftButton), std::pair(right, rightButton)}) {
        if (!button) continue;
        button->SetItemInButton(hand.item ? hand.item->specifier.Icon() : nullptr);
        if (hand.item) button->SetButtonState(hand.item->canBeDroppedFromInventory, hand.item);
    }
}

// The left hand is filled first. With left taken the item goes to the right one, so the caller
// must have made sure of room.
void PlayerHandsInventory::AddItem(Item& item, Employee& carrier) {
    (left.item ? right : left) = {&item, &carrier};
    ShowHands();
}

// Of two equal items the left hand keeps the one that is left.
void PlayerHandsInventory::RemoveItem(const Item& item) {
    if (right.item.Get() == &item) right = {};
    else if (left.item.Get() == &item) left = AreItemsAlike() ? std::exchange(right, {}) : Hand();
    ShowHands();
}

void PlayerHandsInventory::ClearInventory() {
    left = right = {};
    ShowHands();
}

// Whichever of two equal items RemoveItem takes out, the other ends up in left, so it is moved to
// right here. The comparison has to come before the drop, while both are still recorded.
void PlayerHandsInventory::FreeLeftHand() {
    const bool wereAlike = AreItemsAlike();
    Drop(left, 0);
    if (!wereAlike) return;
    right = std::exchange(left, {});  // the player has emptied this hand, not the other one
    ShowHands();
}

void PlayerHandsInventory::FreeRightHand() {
    Drop(right, 1);
}

// The hand is a copy: the record may change during the drop, and the carrier is still needed for
// the effect.
void PlayerHandsInventory::Drop(Hand hand, int number) {
    if (!hand.item || !hand.carrier || !hand.carrier->HaveAnyItem(hand.item->specifier)) return;
    hand.carrier->DropItem(hand.item->specifier);
    hand.carrier->PlayDropEffect(number);
    SoundFXController::Play(SoundType::DropItem);
    if (const auto goal = GoalsConfigManager::ItemsDropGoal; goal && goal->IsActiveOnLevel()) goal->Failed();
}
