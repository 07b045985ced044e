#pragma once

#include "gameplay/characters/location_config.h"
#include "gameplay/upgrades/upgrade_controllers.h"

class GuestRoom;
class SpriteMask;
class SpriteRenderer;

// Of a guest room: its doors follow its colour and its level.
class RoomUpgradeController : public ServiceUpgradeController {
public:
    Ref<GuestRoom> guestRoom;
    Ref<SpriteRenderer> doorOpened, doorClosed, doorFrame;
    std::vector<Ref<SceneObject>> roomNumbersSet;  // by level
    Ref<SpriteMask> cleanEffectMask;
    std::vector<DoorSpriteSet> doorSpriteSets;  // its own doors by level, instead of those of its colour

    void ApplyVisualUpgrades() override;

private:
    const std::vector<DoorSpriteSet>& Doors() const;

    DESCRIBE(RoomUpgradeController, (ServiceUpgradeController),
             (guestRoom, doorOpened, doorClosed, doorFrame, roomNumbersSet, cleanEffectMask, doorSpriteSets))
};

// Of the reception desk, which has a front and a back for each level. The last ones serve all higher levels.
class ReceptionUpgradeController : public ServiceUpgradeController {
public:
    std::vector<Ref<SceneObject>> frontLevelViews, backLevelViews;

    void ApplyVisualUpgrades() override;

    DESCRIBE(ReceptionUpgradeController, (ServiceUpgradeController), (frontLevelViews, backLevelViews))
};
