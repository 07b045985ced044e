#pragma once

#include "engine/core/component.h"

class Item;
class Picture;

// A hand of the staff on the level's screen: what lies in it, and a way to throw it away.
class InventoryButton : public Component {
public:
    void SetItemInButton(Picture* sprite);            // hidden without one
    void SetButtonState(bool canBeDropped, Item* item);

    DESCRIBE(InventoryButton, (Component), ())
};
