/*
 * Brews portions for an ItemFuelGenerator in a loop that the fuel count drives. Produce() makes a
 * portion and hands over to Store(), which lets it spoil after a while. An employee then either
 * pours a ready portion, which raises the fuel count, or clears away a spoiled one. The changed
 * count comes back through OnFuelAmountChanged(), which brews again or rests if the other station
 * is full. The field portion says which step is current, and nearly every method asks it first.
 */
#include "stations/items/expirable_auto_item_generator.h"

#include "engine/core/register.h"
#include "engine/motion/animator.h"
#include "engine/trees/tree_task.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "gameplay/operation/assistance_controller.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "stations/items/item_generator.h"

REGISTER(ExpirableAutoItemGenerator);

void ExpirableAutoItemGenerator::Wake() {
    GeneratorEntityOverTime::Wake();
    EventsController::Subscribe<SessionStartedEvent, &ExpirableAutoItemGenerator::OnLevelStarted>(this);
    _dependentGenerator->onFuelAmountChanged.Add(Bind<&ExpirableAutoItemGenerator::OnFuelAmountChanged>(this));
}

void ExpirableAutoItemGenerator::PlayState(const std::string& state) {
    if (_animator) _animator->Play(state);
}

// Levels

void ExpirableAutoItemGenerator::OnUpdateEntities() {
    GeneratorEntityOverTime::OnUpdateEntities();
    // Without level info the former storage time stays, while the production time is read
    // regardless.
    if (const auto* level = upgradeController->generatorLevelInfo()) _storageTime = level->storageTime;
    _productionTime = upgradeController->GetProductionTime();
}

void ExpirableAutoItemGenerator::OnLevelStarted() {
    if (IsActiveAndEnabled() && upgradeController->IsUnlocked()) StartProducing(true);
}

void ExpirableAutoItemGenerator::OnGameClear() {
    // Both routines stop before portion is reset, since either of them would otherwise set it
    // again later. Brewing resumes with OnLevelStarted().
    StopStorageLogic();
    StopProduceLogic();
    portion = Portion::None;
    _storageFull = false;
    PlayState(idleKey);
}

// Brewing

void ExpirableAutoItemGenerator::StartProducing(bool state) {
    // False does nothing here; stopping is left to StopProduceLogic(). A second request during
    // brewing is ignored, so two Produce() routines don't overlap.
    if (!state || portion == Portion::Brewing) return;
    portion = Portion::Brewing;
    production = StartRoutine(Produce());
}

Routine ExpirableAutoItemGenerator::Produce() {
    PlayState(activeKey);
    co_await brewing.Run(_productionTimer, _productionTime);
    co_await NextFrame();
    portion = Portion::Ready;
    storage = StartRoutine(Store());
}

Routine ExpirableAutoItemGenerator::Store() {
    PlayState(toStorageAnimationKey);
    co_await storing.Run(_storageTimer, _storageTime);
    PlayState(expiredKey);
    // The portion counts as Ready for one more frame after the spoiled animation has begun.
    co_await NextFrame();
    portion = Portion::Expired;
}

void ExpirableAutoItemGenerator::StopProduceLogic() {
    production.Stop();
    production = {};
    brewing.Stop();
}

void ExpirableAutoItemGenerator::StopStorageLogic() {
    storage.Stop();
    storage = {};
    storing.Stop();
}

void ExpirableAutoItemGenerator::InstantProduceOneItem() {
    // Only cuts short a brew in progress: once Store() has its handle, a portion is already
    // waiting.
    if (!production || storage) return;
    StopProduceLogic();
    portion = Portion::Ready;
    storage = StartRoutine(Store());
}

void ExpirableAutoItemGenerator::OnFuelAmountChanged() {
    // Fuel used up while a portion is brewing or waiting changes nothing. With room for 3, a count
    // of 3 means rest and a count of 2 starts a brew.
    if (portion != Portion::None) return;
    _storageFull = _dependentGenerator->FuelCount() >= _dependentGenerator->GetFuelMaxAmount();
    if (_storageFull) PlayState(idleKey);
    else StartProducing(true);
}

// Pouring over

bool ExpirableAutoItemGenerator::OnStart(Employee& employee) {
    if (portion == Portion::Brewing) AssistanceController::Show(_inProgressAssistKey, &employee);
    if (portion == Portion::Brewing || _storageFull) return false;
    GeneratorEntityOverTime::OnStart(employee);
    // The time to spoil ends when somebody begins, so a ready portion can't expire in their hands.
    if (portion != Portion::None) StopStorageLogic();
    onStart();
    return true;
}

void ExpirableAutoItemGenerator::OnEnd(Employee& employee, TaskStatus status) {
    if (status == TaskStatus::Success) {
        if (portion == Portion::Expired) {
            StartProducing(true);
        } else if (portion == Portion::Ready) {
            // Must come before SetFuelCount(), which calls OnFuelAmountChanged() at once. With
            // portion still Ready that method would return early and no new brew would start.
            portion = Portion::None;
            StopStorageLogic();
            _dependentGenerator->SetFuelCount(_dependentGenerator->FuelCount() + 1);
        }
    }
    GeneratorEntityOverTime::OnEnd(employee, status);
    if (status == TaskStatus::Success) onDone();
}
