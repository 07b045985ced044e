#pragma once

#include "engine/core/component.h"

class Text;

// How many boosters of a kind the player has: a number, a plus where more can be had, or a tick while one is taken along.
class BoosterCounter : public Component {
public:
    void SetValue(int count, bool isActivated);

private:
    Ref<SceneObject> amountBadge;  // behind the number
    Ref<Text> amountText;
    Ref<SceneObject> plusImage;
    Ref<SceneObject> activationImage;  // may be absent

    DESCRIBE(BoosterCounter, (Component), (amountBadge, amountText, plusImage, activationImage))
};
