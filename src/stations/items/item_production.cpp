/*
 * Turns portions from a tank into items in a storage, in a chain driven by callbacks. A change in
 * the storage or the tank calls StartProducing, which starts Produce if the station is open, has
 * room and has a portion. Produce ends by adding an item, and that change calls StartProducing
 * again. The chain pauses when the storage is full or the tank is empty, and goes on when an item
 * is taken or the tank is filled.
 */
#include "stations/items/item_production.h"

#include "engine/core/register.h"
#include "engine/motion/clip_player.h"
#include "engine/trees/tree_task.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/core/log.h"
#include "gameplay/items/free_hand.h"
#include "gameplay/operation/assistance_controller.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/upgradable_kind.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "stations/items/item_production_resource.h"
#include "stations/items/item_storage.h"

REGISTER(ItemProduction);

[[maybe_unused]] static const bool isUpgradable =
    UpgradableKind::Add<ItemProduction, &ItemProduction::upgradeController, &ItemProduction::ApplyUpgradesToGenerator>(RevealOrder::Productions);

void ItemProduction::Wake() {
    PlayableEntity::Wake();
    EventsController::Subscribe<UpdateEntities, &ItemProduction::OnUpdateEntities>(this);
    EventsController::Subscribe<SessionStartedEvent, &ItemProduction::OnLevelStarted>(this);
    EventsController::Subscribe<Game_Clear, &ItemProduction::OnGameClear>(this);
}

void ItemProduction::Enabled() { targetStorage->onItemsAmountChanged.Add(Bind<&ItemProduction::StartProducing>(this)); }

void ItemProduction::Disabled() {
    PlayableEntity::Disabled();
    if (targetStorage) targetStorage->onItemsAmountChanged.Remove(Bind<&ItemProduction::StartProducing>(this));
}

void ItemProduction::ApplyUpgradesToGenerator() {
    productionTime = upgradeController->GetProductionTime();
    isOpen = upgradeController->IsUnlocked();
    ShowLock(isOpen, unlocked, locked);
    targetStorage->SetForcedBlock(!isOpen);
}

// Levels

void ItemProduction::OnUpdateEntities() {
    // Clearing raises no callback, so this starts no production.
    targetStorage->ClearGeneratedItems();
    if (!upgradeController->isJustUpgraded) ApplyUpgradesToGenerator();
    SetWorkerAnimation(_workerIdle);
}

// With a full tank.
void ItemProduction::OnLevelStarted() {
    SetWorkerAnimation(_workerIdle);
    // Filled before the listener is added, so the filling itself starts nothing; Begin does that
    // 0.2 seconds later.
    productionResource->SetMaxResource();
    productionResource->onResourceAmountChanged.Add(Bind<&ItemProduction::StartProducing>(this));
    if (IsActiveAndEnabled()) beginning = StartRoutine(Begin());
}

Routine ItemProduction::Begin() {
    constexpr float Pause = 0.2f;  // seconds
    co_await Seconds(Pause);
    StartProducing();
}

void ItemProduction::OnGameClear() {
    // The tank fills itself on the same event. If it went first, its callback may have started a
    // run, which StopProducing ends; if it comes later, the listener is already gone.
    beginning.Stop();
    StopProducing();
    targetStorage->ClearGeneratedItems();
    productionResource->onResourceAmountChanged.Remove(Bind<&ItemProduction::StartProducing>(this));
}

// Producing

void ItemProduction::StartProducing() {
    if (!isOpen || !IsActiveAndEnabled() || targetStorage->IsFull()) return;
    if (productionResource->ResourceAmount() == 0) Log::Info(this, "No resource for production");
    else if (production.IsRunning()) Log::Info(this, "Item production already running");
    else production = StartRoutine(Produce());
}

Routine ItemProduction::Produce() {
    SetWorkerAnimation(_workerOperating);
    co_await making.Run(_productionTimer, productionTime);
    SetWorkerAnimation(_workerIdle);
    // The tank's callback reaches StartProducing while this run still counts as running, so no
    // second one starts.
    productionResource->UsePortion();
    co_await NextFrame();
    // The handle has to be empty before AddItem, whose callback calls StartProducing at once; with
    // a run still in it the chain would end here.
    production = {};
    targetStorage->AddItem();  // which starts the next one
}

void ItemProduction::StopProducing() {
    production.Stop();
    making.Stop();
}

void ItemProduction::InstantProduceOneItem() {
    productionResource->UsePortion();
    if (!targetStorage->IsFull()) {
        // A run may be under way, perhaps started just now by UsePortion's callback. It is dropped
        // so that AddItem can start a fresh one.
        StopProducing();
        targetStorage->AddItem();
    }
    SetWorkerAnimation(_workerIdle);
}

void ItemProduction::EmptyResource() {
    if (productionResource->ResourceAmount() != 0) productionResource->SetResourceAmount(0);
}

void ItemProduction::SetWorkerAnimation(const std::string& name) {
    if (workerAnimator && !name.empty()) workerAnimator->Play(name);
}

// Handing out

bool ItemProduction::OnStart(Employee& employee) {
    PlayableEntity::OnStart(employee);
    onStart();
    // This is the answer when no item changes hands.
    const bool hadResource = productionResource->ResourceAmount() > 0;
    if (!HasFreeHand(employee)) return hadResource;
    if (SceneObject* item = targetStorage->GetItemFromStorage()) {
        employee.PickUpItem(*item);
        return true;
    }
    if (const Assistance* hint = GetComponent<Assistance>()) hint->Show(&employee);
    return hadResource;
}
