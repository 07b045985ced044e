/*
 * Adds an upgrade controller and an overridable step for applying upgrades to stations. There are
 * two classes because plain and timed stations have different bases.
 */
#pragma once

#include "gameplay/operation/playable_entity.h"

class ServiceUpgradeController;

// Stations whose numbers follow an upgrade of the hotel.

class HotelService : public PlayableEntity {
public:
    Ref<ServiceUpgradeController> upgradeController;

    // Does nothing by default, so a service without numbers to change needs no override.
    virtual void ApplyUpgradesToService() {}

    DESCRIBE(HotelService, (PlayableEntity), (upgradeController))
};

class HotelServiceOverTime : public PlayableEntityOverTime {
public:
    Ref<ServiceUpgradeController> upgradeController;

    virtual void ApplyUpgradesToService() {}

    DESCRIBE(HotelServiceOverTime, (PlayableEntityOverTime), (upgradeController))
};
