#pragma once

#include "engine/core/component.h"

class Button;
class Image;

// Which pet helps in the next level.
class PetSelectButton : public Component {
public:
    void CheckForNonePet() {}

private:
    Ref<SceneObject> petImage;
    Ref<Button> selectButton;

    DESCRIBE(PetSelectButton, (Component), (petImage, selectButton))
};

// Which perk acts in it.
class PassiveSelectButton : public Component {
private:
    Ref<Image> petImage;
    Ref<SceneObject> lockedImage;
    Ref<Button> selectButton;

    DESCRIBE(PassiveSelectButton, (Component), (petImage, lockedImage, selectButton))
};
