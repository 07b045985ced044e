#pragma once

#include <string>
#include <vector>

#include "gameplay/items/item_specifier.h"
#include "stations/items/generator_entity_over_time.h"

class Animator;
class CustomPlayableEntityOverTime;
class Item;
class ObjectPool;
class Puppet;
class UpgradeListener;

// Always has an item ready, but what it holds spoils. Then somebody has to clean it before it hands out anything again.
class ExpirableItemGenerator : public GeneratorEntityOverTime {
public:
    std::vector<Ref<UpgradeListener>> upgradeListeners;
    Ref<CustomPlayableEntityOverTime> _dependentEntity;  // out of order meanwhile
    Ref<Animator> _animator;
    Ref<Puppet> _skeletonAnimator;
    bool isItemLinkedToGenerator = false;
    ItemSpecifier resultItem;
    int storageCapacity = 2;
    float timeForExpiredOperation = 1;  // seconds
    std::string activeKey = "Active", idleKey = "Idle", toStorageAnimationKey = "ToStorage", expiredKey = "Expired";
    Ref<PerformTimer> _storageTimer;
    Ref<PerformTimer> cleaningTimer;    // shows how far the cleaning is, if that isn't performTimer
    Ref<SceneObject> _expiredEffect;

    float SecondsLeft() const { return _storageTime * (1 - storing.Part()); }  // until it spoils
    virtual void StartStorageTimer(bool state);
    void SetExpiredState();
    void CleanExpiredState(bool forced);
    void StopStorageLogic();
    void ResetStorageTimer();
    void SetSkin(int level);
    SceneObject* InstantlyGetItem();
    bool IsExpired() const { return _isExpired; }

    bool OnStart(Employee& employee) override;
    void OnEnd(Employee& employee, TaskStatus status) override;
    void ApplyUpgradesToGenerator() override;

protected:
    void Wake() override;
    void OnGameClear() override;
    void OnUpdateEntities() override;

private:
    void OnLevelStarted();
    Routine Store();
    void SetExpired(bool expired);
    void PlayAnimation(const std::string& key, int track);

    Ref<ObjectPool> _pool;
    float _storageTime = 0, _productionTime = 0;  // seconds
    Countdown storing;
    RoutineHandle storage;
    Ref<PerformTimer> workTimer;
    bool _isExpired = false;
    bool _expirationActive = true;  // stands still while somebody works here

    DESCRIBE(ExpirableItemGenerator, (GeneratorEntityOverTime),
             (upgradeListeners, _dependentEntity, _animator, _skeletonAnimator, isItemLinkedToGenerator, resultItem, storageCapacity,
              timeForExpiredOperation, activeKey, idleKey, toStorageAnimationKey, expiredKey, _storageTimer, cleaningTimer,
              _expiredEffect, SetExpiredState, CleanExpiredState, StopStorageLogic, ResetStorageTimer, InstantlyGetItem))
};
