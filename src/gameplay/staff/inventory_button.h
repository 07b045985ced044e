#pragma once

#include "engine/core/component.h"

class Button;
class Image;
class Item;
class PerformTimer;
class Picture;

// A hand of the staff on the level's screen: what lies in it, how long it keeps, and a way to throw it away.
class InventoryButton : public Component {
public:
    void SetItemInButton(Picture* sprite);  // none: the hand is empty, and not to be seen
    void SetButtonState(bool canBeDropped, Item* item);

protected:
    void Wake() override;

private:
    void OnDecay(float share);

    Ref<PerformTimer> decayTimer;  // hidden for what keeps for ever
    Ref<Image> itemImage, backgroundImage;
    Ref<SceneObject> dropImage;
    Ref<Button> actionButton;
    Ref<Picture> activeSprite, lockedSprite;
    Ref<Item> linkedItem;

    DESCRIBE(InventoryButton, (Component), (decayTimer, itemImage, backgroundImage, dropImage, actionButton, activeSprite, lockedSprite))
};
