/*
 * Turns each load of fuel into one item after productionTime. OnStart takes the fuel from an
 * employee and begins a load in loads; Update advances them, stores an item when one is finished,
 * and redraws the timers. Loads at work count as items to come, which keeps fuel from being
 * accepted without room for its item.
 */
#include "stations/items/auto_item_fuel_generator.h"

#include "engine/core/register.h"
#include "engine/motion/clip_player.h"
#include "gameplay/operation/assistance_controller.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/upgradable_kind.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "stations/items/item_storage.h"

REGISTER(AutoItemFuelGenerator);

[[maybe_unused]] static const bool isUpgradable =
    UpgradableKind::Add<AutoItemFuelGenerator, &AutoItemFuelGenerator::upgradeController, &AutoItemFuelGenerator::ApplyUpgradesToGenerator>(
        RevealOrder::FuelGenerators);

bool AutoItemFuelGenerator::HasRoomForFuel() const {
    // With a MaxCount of 3, one item counted by the base class and two loads at work, 3 < 3 is
    // false and further fuel is refused.
    return IsOpen() && ItemsToCome() < targetStorage->MaxCount();
}

ItemSpecifier AutoItemFuelGenerator::WantedItem() const {
    return HasRoomForFuel() ? fuelItemSpecifier : ItemSpecifier();
}

// One visit may both bring fuel and fetch an item.
bool AutoItemFuelGenerator::OnStart(Employee& employee) {
    PlayableEntity::OnStart(employee);
    onStart();
    // Both questions are settled before anything changes hands, so loading the fuel doesn't affect
    // whether an item is taken in this visit.
    const bool canLoad = employee.HaveAnyItem(fuelItemSpecifier) && HasRoomForFuel(), canTake = CanTake(employee);
    if (canLoad) Load(employee);
    if (canTake) TakeOldest(employee);
    if (!canLoad && !canTake) AssistanceController::Show(fuelItemSpecifier.Name, &employee);
    return canLoad || canTake;
}

void AutoItemFuelGenerator::Load(Employee& employee) {
    employee.UseItem(fuelItemSpecifier, false);
    loads.Begin();
    PlayState(activeKey);
}

void AutoItemFuelGenerator::Update() {
    FreshItemGenerator::Update();
    if (loads.Advance(productionTime)) {
        // The load ends before its item is stored; the other way round, whoever reacts to the
        // storage would count it twice in ItemsToCome.
        loads.EndOldest();
        Store();
    }
    ShowWork();
}

// Each load has its ring where its item will lie.
void AutoItemFuelGenerator::ShowWork() const {
    loads.Show(_productionTimers, productionTime, targetStorage->Count());
    if (animation) animation->Object().SetActive(loads.Count() > 0);
}

void AutoItemFuelGenerator::OnUpdateEntities() {
    // Loads still at work are dropped, and their fuel doesn't come back.
    loads.Clear();
    PlayState("Idle");
    FreshItemGenerator::OnUpdateEntities();
}

void AutoItemFuelGenerator::OnGameClear() {
    loads.Clear();
    PlayState("Idle");
    FreshItemGenerator::OnGameClear();
}
