/*
 * Lets an item be picked up, decay while it's carried, and return to its pool. SetItemDecay()
 * starts the decay, Enabled() resumes it from the time kept in decayed, and Spend() ends it.
 */
#include "stations/items/item.h"

#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/trees/tree_task.h"
#include "framework/services/object_pool.h"
#include "gameplay/staff/employee.h"
#include "gameplay/staff/employee_tasks.h"
#include "stations/upgrades/upgrade_controllers.h"
#include "ui/tutorial/assistance_controller.h"
#include "ui/hud/perform_timer.h"

REGISTER(Item);

void Item::SetItemDecay(Action<> onDecayed) {
    OnDecayed = std::move(onDecayed);
    decayed = 0;
    // With a decayTime of 0 no routine starts, so the action isn't called.
    if (decayTime > 0) decay = StartRoutine(Decay());
}

// A hidden item keeps; shown again, it goes on.
void Item::Enabled() {
    if (decayed > 0) decay = StartRoutine(Decay());
}

Routine Item::Decay() {
    while (decayed < decayTime) {
        co_await NextFrame();
        decayed += Clock::Delta();
        // After 1 of 4 seconds, listeners get 0.25.
        OnDecayTimerUpdated(decayed / decayTime);
    }
    co_await NextFrame();
    // Cleared before the action runs, or a later Enabled() would take the item for one that is
    // half decayed.
    decayed = 0;
    OnDecayed();
}

void Item::SetItemPositionShift() {}

void Item::Spend() {
    decay.Stop();
    // A pooled item is used again, so its decay must not carry over to the next use.
    decayed = 0;
    inProcess = false;
    if (ObjectPool::IPooled* pooled = GetComponent<ObjectPool::IPooled>()) pooled->ReturnToPool();
    else Object().Destroy();
}

bool Item::OnStart(Employee& employee) {
    if (employee.CanTakeItem(1)) return true;
    if (AssistanceController* assistance = AssistanceController::Instance()) assistance->Show("no-hands", &employee);
    return false;
}

void Item::OnEnd(Employee& employee, TaskStatus status) {
    PlayableEntity::OnEnd(employee, status);
    if (status != TaskStatus::Success) return;
    employee.PickUpItem(Object());
    if (EmployeeTasks* tasks = EmployeeTasks::GetInstance(employeeOperator)) tasks->AbortTask(*this, false);
}
