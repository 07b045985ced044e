/*
 * Shows a sprite in a child image and lets a child button be pressed or not. A null sprite hides
 * the whole object.
 */
#include "ui/hud/inventory_button.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"

REGISTER(InventoryButton);

void InventoryButton::SetItemInButton(Picture* sprite) {
    if (Image* icon = Object().GetComponentInChildren<Image>(true)) icon->sprite = sprite;
    Object().SetActive(sprite != nullptr);
}

// The flag alone decides; the item isn't looked at.
void InventoryButton::SetButtonState(bool canBeDropped, Item*) {
    if (Button* button = Object().GetComponentInChildren<Button>(true)) button->interactable = canBeDropped;
}
