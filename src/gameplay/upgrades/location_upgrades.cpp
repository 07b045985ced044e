/*
 * Answers questions about the running hotel's upgrades through the current LocationConfig: what
 * the player has saved, and what the hotel defines.
 */
#include "gameplay/upgrades/location_upgrades.h"

#include "profile/upgrades_node.h"

// 0 stands both for an upgrade with nothing saved and for no running hotel, so callers can't tell
// them apart.
int SavedUpgradeLevel(HotelUpgradeType type, int number) {
    const LocationConfig* location = LocationConfig::Instance();
    const UpgradeSaveToken* saved = location ? UpgradesNode::GetDataForUpgrade(location->hotelName, type, number) : nullptr;
    return saved ? saved->level : 0;
}

HotelUpgradeBase* FindUpgrade(HotelUpgradeType type, int number) {
    const LocationConfig* location = LocationConfig::Instance();
    return location && location->HotelUpgrades() ? location->HotelUpgrades()->GetUpgradeConfigByType(type, number) : nullptr;
}
