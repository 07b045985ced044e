#pragma once

#include "framework/config/hotel_upgrade.h"
#include "gameplay/characters/location_config.h"

// The level that the player has of an upgrade of the running hotel, from 0.
int SavedUpgradeLevel(HotelUpgradeType type, int number);

// An upgrade of the running hotel with that type and number, or none.
HotelUpgradeBase* FindUpgrade(HotelUpgradeType type, int number);

// The first of its kind with that type, whatever its number, or none.
template <class Upgrade>
Upgrade* FirstUpgradeOfType(HotelUpgradeType type) {
    const LocationConfig* location = LocationConfig::Instance();
    if (!location || !location->HotelUpgrades()) return nullptr;
    for (HotelUpgradeBase* upgrade : location->HotelUpgrades()->setOfUpgradesForHotel)
        if (Upgrade* found = dynamic_cast<Upgrade*>(upgrade); found && found->upgradeType == type) return found;
    return nullptr;
}
