/*
 * Links scene objects to the hotel's upgrades. The level comes from the player's saved upgrades
 * and is cached on waking, while prices and rewards are looked up in the location's upgrade asset
 * on each call. Both depend on the current LocationConfig: without one, levels read 0 and lookups
 * give null, so callers must check the pointers.
 */
#include "stations/upgrades/upgrade_controllers.h"

#include <algorithm>

#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/session/game_session_mediator.h"
#include "gameplay/characters/location_config.h"
#include "profile/upgrades_node.h"
#include "stations/upgrades/hotel_upgrade.h"

REGISTER(BaseUpgradeController);
REGISTER(ServiceUpgradeController);
REGISTER(ItemUpgradeController::ItemWhoseIngredientIAm);
REGISTER(ItemUpgradeController);

namespace {

// Level 0 stands both for an upgrade with no save entry and for no location at all.
int SavedLevel(HotelUpgradeType type, int number) {
    const LocationConfig* location = LocationConfig::Instance();
    const UpgradeSaveToken* saved = location ? UpgradesNode::GetDataForUpgrade(location->hotelName, type, number) : nullptr;
    return saved ? saved->level : 0;
}

// The first match wins and upgrade numbers are ignored; null when the type isn't in the list.
template <class Upgrade>
Upgrade* FirstOfType(const std::vector<Upgrade*>& upgrades, HotelUpgradeType type) {
    const auto found = std::find_if(upgrades.begin(), upgrades.end(), [type](const Upgrade* one) { return one->upgradeType == type; });
    return found == upgrades.end() ? nullptr : *found;
}

HotelUpgradesAsset* Upgrades() {
    const LocationConfig* location = LocationConfig::Instance();
    return location ? location->HotelUpgrades() : nullptr;
}

}  // namespace

void BaseUpgradeController::Wake() {
    // Read at once, so that Level() is right before the game starts, and read again on
    // GameStartEvent, as the save may have changed in between. A subclass's StoreUpgradeLevel is
    // the one called both times.
    StoreUpgradeLevel();
    EventsController::Subscribe<GameStartEvent, &BaseUpgradeController::StoreUpgradeLevel>(this);
}

int BaseUpgradeController::GetSavedUpgradeLevel() const {
    return SavedLevel(upgradeType, upgradeNumber);
}

HotelServiceUpgrade* ServiceUpgradeController::ServiceInfo() const {
    return Upgrades() ? FirstOfType(Upgrades()->GetServiceUpgrade(), upgradeType) : nullptr;
}

// By the first upgrade of its type, whichever number this one has.
bool ServiceUpgradeController::IsUnlocked() const {
    const HotelUpgradeBase* upgrade = Upgrades() ? Upgrades()->GetUpgradeConfigByType(upgradeType, 0) : nullptr;
    // Without a config entry it counts as locked.
    if (!upgrade) return false;
    // The main session goes by the player's overall progress; other sessions go by their own.
    if (GameSessionMediator::CurrentSessionType == SessionType::Main) return upgrade->unlockAtLevel.IsOpenByProgress(false);
    return upgrade->unlockAtLevel.IsOpenByProgressSimple(&GameSessionMediator::GetCurrentSessionProgress());
}

HotelItemUpgrade* ItemUpgradeController::ItemInfo() const {
    // An item linked to a generator has no item upgrade of its own; Generatorinfo answers for it.
    // An ingredient still gets its dish's, linked or not.
    if (!Upgrades() || (IsItemLinkedToGenerator && !IsIngredient())) return nullptr;
    return FirstOfType(Upgrades()->GetItemUpgrades(), IsIngredient() ? itemWhoseIngredientIAmRefData.itemUpgrade : upgradeType);
}

HotelGeneratorUpgrade* ItemUpgradeController::Generatorinfo() const {
    return Upgrades() && IsItemLinkedToGenerator ? FirstOfType(Upgrades()->GetGeneratorUpgrades(), upgradeType) : nullptr;
}

// Read from the save on each call, unlike Level(), which is cached. For something that is no
// ingredient the type is None.
int ItemUpgradeController::ItemLevel() const {
    return SavedLevel(itemWhoseIngredientIAmRefData.itemUpgrade, itemWhoseIngredientIAmRefData.upgradeNumber);
}
