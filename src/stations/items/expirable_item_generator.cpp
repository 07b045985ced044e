/*
 * Hands out items from a pool while a storage countdown runs towards spoiling. When Store()
 * reaches the end, SetExpiredState() turns the station over to cleaning: the same operation then
 * takes another time, may show another timer, and yields no item. CleanExpiredState() turns it
 * back and starts the countdown anew. Work by an employee pauses the countdown through
 * _expirationActive. SetExpired() is the one place that switches all that depends on the state.
 */
#include "stations/items/expirable_item_generator.h"

#include "engine/core/register.h"
#include "engine/motion/animator.h"
#include "engine/puppets/puppet.h"
#include "engine/trees/tree_task.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/services/object_pool.h"
#include "gameplay/items/free_hand.h"
#include "gameplay/items/item.h"
#include "gameplay/operation/custom_playable_entity_over_time.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "gameplay/upgrades/upgrade_listener.h"
#include "stations/items/item_pools.h"

REGISTER(ExpirableItemGenerator);

void ExpirableItemGenerator::Wake() {
    GeneratorEntityOverTime::Wake();
    _pool = &AddItemPool(Object(), resultItem, storageCapacity);
    TagWithItem(Object(), resultItem);
    EventsController::Subscribe<SessionStartedEvent, &ExpirableItemGenerator::OnLevelStarted>(this);
    // Kept because SetExpired() may replace performTimer with cleaningTimer and needs the way
    // back.
    workTimer = performTimer;
    SetSkin(upgradeController->Level());
}

void ExpirableItemGenerator::SetSkin(int level) {
    if (!_skeletonAnimator) return;
    // Levels count from 0 and skins from 1, so level 0 wears "Level1".
    _skeletonAnimator->SetSkin("Level" + std::to_string(level + 1));
    _skeletonAnimator->SetupPose();
}

void ExpirableItemGenerator::PlayAnimation(const std::string& key, int track) {
    if (_animator) _animator->Play(key);
    if (_skeletonAnimator) _skeletonAnimator->Play(track, key, true);
}

// Levels

void ExpirableItemGenerator::ApplyUpgradesToGenerator() {
    GeneratorEntityOverTime::ApplyUpgradesToGenerator();
    SetSkin(upgradeController->Level());
    for (const Ref<UpgradeListener>& listener : upgradeListeners) listener->OnEntityUpdate();
}

void ExpirableItemGenerator::OnUpdateEntities() {
    GeneratorEntityOverTime::OnUpdateEntities();
    const auto* level = upgradeController->generatorLevelInfo();
    if (!level) return;
    _storageTime = level->storageTime;
    timeForOperation = _productionTime = upgradeController->GetProductionTime();
    timeForExpiredOperation = level->itemReloadTime;
}

void ExpirableItemGenerator::OnLevelStarted() {
    // Forced, because at the start of a level nothing is spoiled and the countdown must begin all
    // the same.
    if (IsActiveAndEnabled() && upgradeController->IsUnlocked()) CleanExpiredState(true);
}

void ExpirableItemGenerator::OnGameClear() {
    StopStorageLogic();
    SetExpired(false);
    PlayAnimation(idleKey, 1);
    _expirationActive = true;
}

// Spoiling

void ExpirableItemGenerator::StartStorageTimer(bool state) {
    // A countdown that is already running isn't restarted; ResetStorageTimer() does that.
    if (state && !storage.IsRunning()) storage = StartRoutine(Store());
}

Routine ExpirableItemGenerator::Store() {
    PlayAnimation(toStorageAnimationKey, 1);
    storing.Start(_storageTimer, _storageTime);
    // Advanced by hand, frame by frame, so that it can pause. With 10 seconds to keep and 4 gone,
    // an operation of 3 seconds still leaves 6 afterwards.
    while (!storing.IsOver()) {
        co_await NextFrame();
        if (_expirationActive) storing.Advance();
    }
    co_await NextFrame();
    // This also stops the storage routine, which is the one running here, so it has to stay the
    // last step.
    SetExpiredState();
}

void ExpirableItemGenerator::StopStorageLogic() {
    storage.Stop();
    storing.Stop();
}

void ExpirableItemGenerator::ResetStorageTimer() {
    if (_skeletonAnimator) _skeletonAnimator->Play(1, activeKey, false);
    // Store() keeps looping over the same countdown, so restarting that is enough and the routine
    // goes on.
    if (storage.IsRunning()) storing.Start(_storageTimer, _storageTime);
}

void ExpirableItemGenerator::SetExpired(bool expired) {
    _isExpired = expired;
    if (_expiredEffect) _expiredEffect->SetActive(expired);
    if (_dependentEntity) _dependentEntity->SetIsUnavailable(expired);
    timeForOperation = expired ? timeForExpiredOperation : _productionTime;
    // Without a cleaningTimer, cleaning is shown on the usual timer.
    performTimer = expired && cleaningTimer ? cleaningTimer : workTimer;
}

void ExpirableItemGenerator::SetExpiredState() {
    if (_isExpired) return;
    StopStorageLogic();
    PlayAnimation(expiredKey, 0);
    SetExpired(true);
}

void ExpirableItemGenerator::CleanExpiredState(bool forced) {
    // Unless forced, a station that isn't spoiled keeps its countdown untouched.
    if (!_isExpired && !forced) return;
    SetExpired(false);
    PlayAnimation(idleKey, 0);
    StartStorageTimer(true);
}

// Working here

SceneObject* ExpirableItemGenerator::InstantlyGetItem() {
    SceneObject* object = _pool->GetFromPool();
    if (Item* item = object->GetComponent<Item>(); item && isItemLinkedToGenerator) {
        item->consumingTime = upgradeController->GetItemConsumingTime();
        item->SetItemSprite();
    }
    return object;
}

bool ExpirableItemGenerator::OnStart(Employee& employee) {
    if (!HasFreeHand(employee)) return false;
    GeneratorEntityOverTime::OnStart(employee);
    onStart();
    // Set only after the check for a free hand, so a refused employee doesn't hold up the
    // spoiling.
    _expirationActive = false;
    return true;
}

void ExpirableItemGenerator::OnEnd(Employee& employee, TaskStatus status) {
    GeneratorEntityOverTime::OnEnd(employee, status);
    // Comes before the status is looked at: an operation that was broken off must let the
    // countdown go on as well.
    _expirationActive = true;
    if (status != TaskStatus::Success) return;
    if (_isExpired) CleanExpiredState(false);
    else employee.PickUpItem(*InstantlyGetItem());
    onDone();
}
