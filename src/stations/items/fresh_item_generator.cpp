/*
 * Keeps finished items in a storage and lets the oldest spoil when its time is over. Store() adds
 * an item together with a timer, and an item leaves either through Update(), spoiled, or through
 * TakeOldest(), into a hand. The timers in keeping and the items in targetStorage must therefore
 * change in pairs, and both are emptied together on Game_Clear and UpdateEntities. How items get
 * made is left to subclasses.
 */
#include "stations/items/fresh_item_generator.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/motion/animator.h"
#include "engine/motion/clip_player.h"
#include "engine/trees/tree_task.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "gameplay/upgrades/upgrade_listener.h"
#include "stations/items/item_storage.h"

REGISTER(FreshItemGenerator);

void FreshItemGenerator::Wake() {
    PlayableEntity::Wake();
    EventsController::Subscribe<UpdateEntities, &FreshItemGenerator::OnUpdateEntities>(this);
    EventsController::Subscribe<Game_Clear, &FreshItemGenerator::OnGameClear>(this);
}

void FreshItemGenerator::ApplyUpgradesToGenerator() {
    productionTime = upgradeController->GetProductionTime();
    // Production time is set in any case, but storage time and sprite keep their former values
    // when there is no level info.
    if (const auto* level = upgradeController->generatorLevelInfo()) {
        storageTime = level->storageTime;
        if (generatorSprite && level->generatorSprite) generatorSprite->sprite = level->generatorSprite;
    }
    for (const Ref<UpgradeListener>& listener : upgradeListeners) listener->OnEntityUpdate();
    isOpen = upgradeController->IsUnlocked();
    ShowLock(isOpen, unlocked, locked);
    SetForcedBlock(!isOpen);
}

void FreshItemGenerator::OnUpdateEntities() {
    targetStorage->ClearGeneratedItems();
    keeping.Clear();
    // The storage is emptied above even if the upgrades aren't applied here.
    if (!upgradeController->isJustUpgraded) ApplyUpgradesToGenerator();
}

void FreshItemGenerator::OnGameClear() {
    targetStorage->ClearGeneratedItems();
    keeping.Clear();
}

// Keeping

int FreshItemGenerator::ItemsToCome() const {
    // Counts finished items only. A subclass with work under way has to add that.
    return targetStorage->Count();
}

void FreshItemGenerator::Store() {
    keeping.Begin();
    PlayState(toStorageAnimationKey);
    targetStorage->AddItem();
}

void FreshItemGenerator::Update() {
    PlayableEntity::Update();
    if (keeping.Advance(storageTime)) {
        // Ends the timer and takes the item out in the same step, so the two stay in line. The
        // item is only hidden.
        keeping.EndOldest();
        PlayState("Idle");
        if (SceneObject* spoiled = targetStorage->GetItemFromStorage()) spoiled->SetActive(false);
    }
    keeping.Show(_storageTimers, storageTime);
}

// Handing out

bool FreshItemGenerator::CanTake(const Employee& employee) const {
    return employee.CanTakeItem(1) && targetStorage->Count() > 0;
}

void FreshItemGenerator::TakeOldest(Employee& employee) {
    // Doesn't check for room or for stock; CanTake() answers both and belongs before it. If the
    // storage gives nothing, the hand stays empty.
    keeping.EndOldest();
    PlayState("Idle");
    if (SceneObject* item = targetStorage->GetItemFromStorage()) employee.PickUpItem(*item);
}

void FreshItemGenerator::OnEnd(Employee& employee, TaskStatus status) {
    PlayableEntity::OnEnd(employee, status);
    onDone();
}

void FreshItemGenerator::PlayState(const std::string& state) const {
    if (_animator) _animator->Play(state);
}
