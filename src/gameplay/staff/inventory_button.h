#pragma once

#include "engine/core/component.h"

class Button;
class Image;
class Item;
class Picture;

// A hand of the staff on the level's screen: what lies in it, how long it keeps, and a way to throw it away.
class InventoryButton : public Component {
public:
    void SetItemInButton(Picture* sprite);  // none: the hand is empty
    void SetButtonState(bool canBeDropped, Item* item);

protected:
    void Wake() override;

private:
    void OnDecay(float share);

    Ref<Image> decayImage, itemImage, backgroundImage;
    Ref<SceneObject> dropImage;
    Ref<Button> actionButton;
    Ref<Picture> activeSprite, lockedSprite, emptySprite;
    Ref<Item> linkedItem;

    DESCRIBE(InventoryButton, (Component), (decayImage, itemImage, backgroundImage, dropImage, actionButton, activeSprite, lockedSprite, emptySprite))
};
