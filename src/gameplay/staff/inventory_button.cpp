/*
 * Draws one carried item and follows its decay. SetItemInButton shows or hides the button, and
 * SetButtonState links the item; a filled hand needs both calls, an empty one only the first.
 */
#include "gameplay/staff/inventory_button.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "gameplay/items/item.h"
#include "gameplay/operation/perform_timer.h"

REGISTER(InventoryButton);

void InventoryButton::Wake() { SetItemInButton(nullptr); }

void InventoryButton::SetItemInButton(Picture* sprite) {
    itemImage->sprite = sprite;
    Object().SetActive(sprite);
    if (!sprite) SetButtonState(false, nullptr);
}

void InventoryButton::SetButtonState(bool canBeDropped, Item* item) {
    // Unsubscribes before the link changes, or the old item would go on moving this timer.
    if (linkedItem) linkedItem->OnDecayTimerUpdated.Remove(Bind<&InventoryButton::OnDecay>(this));
    linkedItem = item;
    if (linkedItem) linkedItem->OnDecayTimerUpdated.Add(Bind<&InventoryButton::OnDecay>(this));
    decayTimer->Object().SetActive(item && item->decayTime > 0);
    // Clears the share that the previous item left behind.
    OnDecay(0);
    dropImage->SetActive(canBeDropped);
    backgroundImage->sprite = canBeDropped ? activeSprite : lockedSprite;
    actionButton->SetEnabled(canBeDropped);
}

void InventoryButton::OnDecay(float share) { decayTimer->SetTimerFill(share); }
