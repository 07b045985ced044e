#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/geometry.h"

class GeneratorUpgradeController;
class Picture;
class SpriteRenderer;

// Shows one of two looks of a generator: it is open to the player, or not yet.
class ComplexGeneratorUpgrader : public Component {
public:
    Ref<GeneratorUpgradeController> upgradeController;
    Ref<SceneObject> Unlocked, Locked;

    void SetUnlocked();

protected:
    void Wake() override;

private:
    void OnUpdateEntities();

    DESCRIBE(ComplexGeneratorUpgrader, (Component), (upgradeController, Unlocked, Locked))
};

// Hears when a station has taken over a level of its upgrade.
class UpgradeListener : public Component {
public:
    virtual void OnEntityUpdate() {}

    DESCRIBE(UpgradeListener, (Component), ())
};

// The fish over the fire: with a better grill it hangs on metal, and elsewhere.
class RollingFishArt : public UpgradeListener {
public:
    Ref<GeneratorUpgradeController> upgradeRef;
    std::vector<Vec2> positionShift;  // by level
    Ref<SpriteRenderer> longStickSprite, shortStickSprite;
    Ref<Picture> woodShortStick, metalShortStick, woodLongStick, metalLongStick;

    void OnEntityUpdate() override;

    DESCRIBE(RollingFishArt, (UpgradeListener),
             (upgradeRef, positionShift, longStickSprite, shortStickSprite, woodShortStick, metalShortStick, woodLongStick, metalLongStick))
};
