#pragma once

#include "engine/core/component.h"
#include "shared/passives_type.h"
#include "shared/pet_type.h"

class Button;
class Image;
class Puppet;
class UITooltipClicker;

// Which pet helps in the next level.
class PetSelectButton : public Component {
public:
    void CheckForNonePet();  // then the first one comes along

protected:
    void Wake() override;

private:
    void OnPetSelectPressed();
    void UpdateInfo();

    Ref<Puppet> petImage;
    Ref<Button> selectButton;  // only where there is a choice
    Ref<UITooltipClicker> tooltip;

    DESCRIBE(PetSelectButton, (Component), (petImage, selectButton, tooltip))
};

// Which perk acts in it.
class PassiveSelectButton : public Component {
protected:
    void Wake() override;

private:
    void OnPassiveSelectPressed();
    void OpenEnabledPassiveOffer();
    void UpdateInfo();

    Ref<Image> petImage;
    Ref<SceneObject> lockedImage;
    Ref<Button> selectButton, buyPassiveButton;
    Ref<UITooltipClicker> tooltip;

    DESCRIBE(PassiveSelectButton, (Component), (petImage, lockedImage, selectButton, buyPassiveButton, tooltip))
};
