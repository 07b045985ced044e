/*
 * Declares a brewer that works on one portion at a time and needs staff only to empty it.
 * StartProducing() begins the cycle, the private routines Produce() and Store() carry the portion
 * on, and OnStart() and OnEnd() let an employee take it out. Brewing and storing each have a
 * countdown and a routine handle of their own, so that either can be stopped alone.
 */
#pragma once

#include <string>

#include "stations/items/generator_entity_over_time.h"

class Animator;
class ItemFuelGenerator;

// Brews by itself for another station, one portion at a time. Staff pour it over; what waits too long spoils, and is
// thrown away instead.
class ExpirableAutoItemGenerator : public GeneratorEntityOverTime {
public:
    Ref<ItemFuelGenerator> _dependentGenerator;  // what it is poured into
    Ref<Animator> _animator;
    Ref<PerformTimer> _productionTimer, _storageTimer;
    std::string _inProgressAssistKey;
    std::string activeKey = "Active", idleKey = "Idle", toStorageAnimationKey = "ToStorage", expiredKey = "Expired";

    virtual void StartProducing(bool state);
    void InstantProduceOneItem();
    void StopProduceLogic();
    void StopStorageLogic();
    bool IsReady() const { return portion == Portion::Ready; }
    // A spoiled portion needs somebody just as a ready one does, because it blocks the next brew.
    bool NeedsSomebody() const { return !_storageFull && (IsReady() || portion == Portion::Expired); }

    bool OnStart(Employee& employee) override;
    void OnEnd(Employee& employee, TaskStatus status) override;

protected:
    void Wake() override;
    void OnGameClear() override;
    void OnUpdateEntities() override;

private:
    void OnLevelStarted();
    void OnFuelAmountChanged();
    Routine Produce();
    Routine Store();
    void PlayState(const std::string& state);

    enum class Portion { None, Brewing, Ready, Expired } portion = Portion::None;
    bool _storageFull = false;
    float _productionTime = 0, _storageTime = 0;  // seconds
    Countdown brewing, storing;
    // A handle that is set also serves as a flag: InstantProduceOneItem() tests both, which is why
    // the stop methods empty them.
    RoutineHandle production, storage;

    DESCRIBE(ExpirableAutoItemGenerator, (GeneratorEntityOverTime),
             (_dependentGenerator, _animator, _productionTimer, _storageTimer, _inProgressAssistKey, activeKey, idleKey, toStorageAnimationKey,
              expiredKey, StartProducing, InstantProduceOneItem))
};
