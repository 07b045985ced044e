/*
 * Gives an item its look, its decay and its way out of play. SetItemDecay sets up a countdown that
 * the Decay routine advances frame by frame; Enabled starts the routine again after the item was
 * hidden. Three members belong together: isDecaying says that a decay is due, decay holds the
 * time, and decaying is the routine that moves it. Spend ends all three before the object goes
 * back to its pool.
 */
#include "gameplay/items/item.h"

#include <algorithm>
#include <cmath>

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/trees/tree_task.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/services/object_pool.h"
#include "gameplay/items/free_hand.h"
#include "gameplay/staff/employee.h"
#include "gameplay/staff/employee_tasks.h"
#include "gameplay/upgrades/upgrade_controllers.h"

REGISTER(Item);

void Item::Wake() {
    PlayableEntity::Wake();
    if (upgradeController) EventsController::Subscribe<UpdateEntities, &Item::SetItemSprite>(this);
}

void Item::Start() {
    if (upgradeController) SetItemSprite();
}

// Keeping

void Item::SetItemDecay(Action<> onDecayed) {
    OnDecayed = std::move(onDecayed);
    // A routine left from an earlier call would advance the same countdown a second time.
    decaying.Stop();
    isDecaying = decayTime > 0;
    if (!isDecaying) return;
    decay.Start(decayTimer, decayTime);
    if (IsActiveAndEnabled()) decaying = StartRoutine(Decay());
}

// A hidden item keeps; shown again, it goes on. Some are hidden before they have begun: by hands that are still at work.
void Item::Enabled() {
    if (!isDecaying) return;
    decaying.Stop();
    decay.Resume();
    decaying = StartRoutine(Decay());
}

Routine Item::Decay() {
    while (!decay.IsOver()) {
        co_await NextFrame();
        decay.Advance();
        OnDecayTimerUpdated(decay.Part());
    }
    co_await NextFrame();
    decay.Stop();
    // Cleared before OnDecayed, so that whatever it calls finds the item no longer decaying.
    isDecaying = false;
    OnDecayed();
}

void Item::MarkCarried() {
    inProcess = true;
    SetTappable(false);
}

void Item::Spend() {
    decaying.Stop();
    decay.Stop();
    // A pooled object is shown again later, and Enabled would resume a decay that is still marked
    // as due.
    isDecaying = false;
    inProcess = false;
    if (ObjectPool::IPooled* pooled = GetComponent<ObjectPool::IPooled>()) pooled->ReturnToPool();
    else Object().Destroy();
}

// Looks

void Item::SetItemSprite() {
    if (itemSprite) itemSprite->sprite = specifier.Sprite();
}

void Item::SetItemPositionShift() {
    if (spriteShiftPositions.empty() || !upgradeController) return;
    const int last = static_cast<int>(spriteShiftPositions.size()) - 1;
    // Levels beyond the list use its last place: with 3 positions, level 5 takes index 2.
    if (itemSprite) itemSprite->Object().SetLocalPosition(spriteShiftPositions[std::min(last, upgradeController->Level())]->LocalPosition());
    // The ring isn't mirrored with the item.
    const bool isMirrored = std::abs(Object().LocalScale().x + 1) <= 0.05f;
    if (decayTimer) decayTimer->Object().SetLocalScale({isMirrored ? -1.f : 1.f, 1});
}

// One that lies about can be picked up

bool Item::OnStart(Employee& employee) { return HasFreeHand(employee); }

void Item::OnEnd(Employee& employee, TaskStatus status) {
    PlayableEntity::OnEnd(employee, status);
    // After anything but a success the employee doesn't get the item.
    if (status != TaskStatus::Success) return;
    employee.PickUpItem(Object());
    EmployeeTasks* tasks = EmployeeTasks::GetInstance(employeeOperator);
    if (tasks && canProcessMulti) tasks->AbortTask(*this, false);
}
