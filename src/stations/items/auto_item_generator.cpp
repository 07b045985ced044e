/*
 * Fills its storage by itself, one item after the other. StartProducing runs Produce, which works
 * for productionTime and adds an item; the change in the storage then calls StartProducing again
 * until the storage is full. Taking an item out sets it going once more. The flag generatorRunning
 * keeps two routines from running at once, so whatever ends a production has to clear it.
 */
#include "stations/items/auto_item_generator.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/motion/animator.h"
#include "engine/motion/clip_player.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "gameplay/operation/perform_timer.h"
#include "gameplay/upgrades/upgradable_kind.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "stations/items/item_storage.h"

REGISTER(AutoItemGenerator);

[[maybe_unused]] static const bool isUpgradable =
    UpgradableKind::Add<AutoItemGenerator, &AutoItemGenerator::upgradeController, &AutoItemGenerator::ApplyUpgradesToGenerator>(
        RevealOrder::AutoGenerators);

void AutoItemGenerator::Wake() {
    EventsController::Subscribe<UpdateEntities, &AutoItemGenerator::OnUpdateEntities>(this);
    EventsController::Subscribe<SessionStartedEvent, &AutoItemGenerator::OnLevelStarted>(this);
    EventsController::Subscribe<Game_Clear, &AutoItemGenerator::OnGameClear>(this);
}

void AutoItemGenerator::Enabled() {
    generatorRunning = false;
    targetStorage->onItemsAmountChanged.Add(Bind<&AutoItemGenerator::OnStorageChanged>(this));
}

void AutoItemGenerator::Disabled() {
    if (targetStorage) targetStorage->onItemsAmountChanged.Remove(Bind<&AutoItemGenerator::OnStorageChanged>(this));
}

void AutoItemGenerator::ApplyUpgradesToGenerator() {
    // Without a controller the generator keeps its own production time, sprite and open state.
    if (!upgradeController) return;
    productionTime = upgradeController->GetProductionTime();
    const auto* level = upgradeController->generatorLevelInfo();
    if (generatorSprite && level && level->generatorSprite) generatorSprite->sprite = level->generatorSprite;
    isOpen = upgradeController->IsUnlocked();
    ShowLock(isOpen, unlocked, locked);
    // A generator that isn't unlocked blocks its storage too, and StartProducing turns back on the
    // same isOpen.
    targetStorage->SetForcedBlock(!isOpen);
}

// Levels

void AutoItemGenerator::OnUpdateEntities() {
    StopProducing();
    targetStorage->ClearGeneratedItems();
    // After a fresh upgrade the new level isn't applied here; that is left to a call of
    // ApplyUpgradesToGenerator, which is registered with UpgradableKind above.
    if (!upgradeController || !upgradeController->isJustUpgraded) ApplyUpgradesToGenerator();
}

void AutoItemGenerator::OnLevelStarted() {
    if (autoStart && IsActiveAndEnabled()) StartProducing(true);
}

void AutoItemGenerator::OnGameClear() {
    StopProducing();
    targetStorage->ClearGeneratedItems();
    PlayState("Idle");
}

// Producing

void AutoItemGenerator::StartProducing(bool state) {
    // A change in the storage can come in the middle of a production, for instance when an item is
    // taken; generatorRunning makes that call do nothing.
    if (!state || !isOpen || generatorRunning || targetStorage->IsFull()) return;
    generatorRunning = true;
    production = StartRoutine(Produce());
}

Routine AutoItemGenerator::Produce() {
    PlayState("Active");
    co_await work.Run(animation, _performTimer, productionTime);
    PlayState("Idle");
    co_await NextFrame();
    // Must be cleared before AddItem: the start that follows from the storage's change would
    // otherwise return at once, and production would stop after one item.
    generatorRunning = false;
    targetStorage->AddItem();  // which starts the next one
}

void AutoItemGenerator::StopProducing() {
    production.Stop();
    work.Stop();
    // The stopped routine never reaches the line that clears the flag, so it is cleared here; left
    // set, it would block the next start.
    generatorRunning = false;
}

// What is being made at that moment is lost; the next one begins when the storage changes.
void AutoItemGenerator::ProduceAtOnce(int items) {
    if (!isOpen) return;
    // The storage may fill up before the count is reached, and the rest is then dropped. Each
    // AddItem can also start a production through the storage's change, which is why StopProducing
    // comes after the loop.
    for (int i = 0; i < items && !targetStorage->IsFull(); i++) targetStorage->AddItem();
    if (items > 0) StopProducing();
    PlayState("Idle");
}

void AutoItemGenerator::InstantProduceAllItems() {
    // With room for 4 and 1 lying there, 3 are made. A full storage gives 0, so no item is added
    // and StopProducing isn't called.
    ProduceAtOnce(targetStorage->MaxCount() - targetStorage->Count());
}

void AutoItemGenerator::PlayState(const char* state) {
    if (_animator) _animator->Play(state);
}
