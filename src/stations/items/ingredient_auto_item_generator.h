/*
 * Declares a station that staff load and then leave. OnStart() takes the ingredient, OnEnd()
 * starts the work, and the storage receives the result.
 */
#pragma once

#include "stations/items/item_generator.h"

class Animator;
class QueueableItemStorage;

// Takes an ingredient, and then works by itself until an item stands in its storage.
class IngredientAutoItemGenerator : public IngredientItemGenerator {
public:
    Ref<QueueableItemStorage> queueableTargetItemStorage;
    Ref<Animator> _animator;
    // Time the station works alone; loading it takes timeForOperation instead.
    float productionTime = 1;  // seconds
    Ref<PerformTimer> _productionTimer;
    std::string activeAnimationKey = "Active", idleAnimationKey = "Idle";

    bool IsWorking() const { return production.IsRunning(); }
    void StartProducing();
    void InstantProduceAllItems();
    void ApplyUpgradesToGenerator() override;

    bool OnStart(Employee& employee) override;
    void OnEnd(Employee& employee, TaskStatus status) override;

protected:
    void OnGameClear() override;

private:
    Routine Produce();
    void StopProducing();
    void PlayState(const std::string& state);

    Countdown making;
    // Running from the end of loading until the item is stored. IsWorking(), OnStart() and
    // StartProducing() all go by it.
    RoutineHandle production;

    DESCRIBE(IngredientAutoItemGenerator, (IngredientItemGenerator),
             (queueableTargetItemStorage, _animator, productionTime, _productionTimer, activeAnimationKey, idleAnimationKey, StartProducing,
              InstantProduceAllItems))
};
