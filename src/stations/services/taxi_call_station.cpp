/*
 * Occupies the station with the first guest, plays the clip for the upgrade level and, on success,
 * tells the guest's request that the taxi was called.
 */
#include "stations/services/taxi_call_station.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/motion/clip_player.h"
#include "engine/trees/tree_task.h"
#include "gameplay/characters/guest.h"
#include "gameplay/upgrades/upgradable_kind.h"
#include "gameplay/upgrades/upgrade_controllers.h"

REGISTER(TaxiCallStation);

[[maybe_unused]] static const bool isUpgradable =
    UpgradableKind::Add<TaxiCallStation, &TaxiCallStation::upgradeController, &TaxiCallStation::ApplyUpgradesToService>(RevealOrder::TaxiStations);

bool TaxiCallStation::OnStartLogic(Employee* servant) {
    if (!GuestService::OnStartLogic(servant)) return false;
    const int level = upgradeController ? upgradeController->Level() : 0;
    // Level 0 plays Taxomat_1 and level 2 Taxomat_3; from there on min stays at 3.
    if (_animator) _animator->Play("Taxomat_" + std::to_string(std::min(3, level + 1)));
    return true;
}

void TaxiCallStation::OnEndLogic(TaskStatus status) {
    if (status != TaskStatus::Success || !occupant) return;
    currentGuest->SendRequestEvent("TaxiCalled");
    onTaxiCalled();
    // Release would also take the guest out of the line; this only frees the station.
    if (autoRelease) occupant = nullptr;
}
