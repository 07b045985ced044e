/*
 * Turns an ingredient into an item in two stages. An employee first loads the station, which takes
 * timeForOperation, and a successful OnEnd() then starts Produce(), which works alone for
 * productionTime and puts the item into the storage. The handle production marks the second stage
 * and keeps a new load out until it's over.
 */
#include "stations/items/ingredient_auto_item_generator.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/motion/animator.h"
#include "engine/trees/tree_task.h"
#include "framework/services/object_pool.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/operation/assistance_controller.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/partly_upgrade_unlocker.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "stations/items/queueable_item_storage.h"

REGISTER(IngredientAutoItemGenerator);

void IngredientAutoItemGenerator::ApplyUpgradesToGenerator() {
    ItemGenerator::ApplyUpgradesToGenerator();
    const auto* level = upgradeController->generatorLevelInfo();
    // Has to follow the base call, which sets timeForOperation to the production time. If
    // production takes 6 seconds and loading 1, the employee is busy for 1 and the station for 6.
    if (level && !upgradeController->grabItemUpgradeInfo) timeForOperation = level->ingredientForProductionConsumeTime;
    productionTime = upgradeController->GetProductionTime();
}

bool IngredientAutoItemGenerator::OnStart(Employee& employee) {
    if (!HasIngredient(employee)) return false;
    PlayableEntityOverTime::OnStart(employee);
    const QueueableItemStorage& storage = *queueableTargetItemStorage;
    if (production.IsRunning()) {
        if (const Assistance* hint = GetComponent<Assistance>()) hint->Show(&employee);
        return false;
    }
    // An endless storage is never treated as full.
    if (!storage.IsEndlessStorage && storage.IsFull()) {
        AssistanceController::Show(result.Name, &employee);  // somebody should get one first
        return false;
    }
    // Used up only after all the refusals above, so nobody loses an ingredient to a busy or full
    // station.
    employee.UseItem(ingredientItemSpecifier, false);
    onStart();
    return true;
}

void IngredientAutoItemGenerator::OnEnd(Employee& employee, TaskStatus status) {
    // Skips ItemGenerator::OnEnd(), which would put an item into the employee's hands. Here it
    // goes into the storage later.
    PlayableEntityOverTime::OnEnd(employee, status);
    if (status != TaskStatus::Success) return;
    StartProducing();
    onDone();
}

void IngredientAutoItemGenerator::StartProducing() {
    if (!production.IsRunning()) production = StartRoutine(Produce());
}

Routine IngredientAutoItemGenerator::Produce() {
    PlayState(activeAnimationKey);
    co_await making.Run(_productionTimer, productionTime);
    co_await NextFrame();
    queueableTargetItemStorage->AddItem();
    PlayState(idleAnimationKey);
}

void IngredientAutoItemGenerator::StopProducing() {
    production.Stop();
    making.Stop();
}

void IngredientAutoItemGenerator::InstantProduceAllItems() {
    // Asked before StopProducing(), which ends the routine. Stopping also keeps Produce() from
    // adding the same item a second time. If nothing is being made, nothing is added.
    if (production.IsRunning()) queueableTargetItemStorage->AddItem();
    StopProducing();
    PlayState("Idle");
}

void IngredientAutoItemGenerator::OnGameClear() {
    IngredientItemGenerator::OnGameClear();
    // Stopped before the storage is emptied, so that no late item lands in it.
    StopProducing();
    queueableTargetItemStorage->ClearGeneratedItems();
    PlayState(idleAnimationKey);
}

void IngredientAutoItemGenerator::PlayState(const std::string& state) {
    if (_animator) _animator->Play(state);
}
