/*
 * Registers both kinds of service as components and as upgradable kinds, each with its own place
 * in the reveal order.
 */
#include "gameplay/operation/hotel_service.h"

#include "engine/core/register.h"
#include "gameplay/upgrades/upgradable_kind.h"
#include "gameplay/upgrades/upgrade_controllers.h"

REGISTER(HotelService);
REGISTER(HotelServiceOverTime);

// The value itself is unused: initialising it makes the calls, the second only if the first
// returns true.
[[maybe_unused]] static const bool areUpgradable =
    UpgradableKind::Add<HotelService, &HotelService::upgradeController, &HotelService::ApplyUpgradesToService>(RevealOrder::Services) &&
    UpgradableKind::Add<HotelServiceOverTime, &HotelServiceOverTime::upgradeController, &HotelServiceOverTime::ApplyUpgradesToService>(
        RevealOrder::TimedServices);
