/*
 * Turns taps into queued work and carries that work out for whoever arrives. Update looks for a
 * touch that began on the station's own colliders and hands it to OnTapped, while
 * OnMouseTapBehavior takes taps reported from elsewhere; by default both end in Invoke, which
 * queues the station with the EmployeeTasks of its operator. inProcess is set there and cleared
 * when the work ends or is cancelled. The timed variant replaces work that succeeds at once with a
 * countdown, started in OnStart and stopped in OnEnd.
 */
#include "gameplay/operation/playable_entity.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/trees/tree_task.h"
#include "engine/ui/collider.h"
#include "engine/ui/input.h"
#include "engine/ui/pointing.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/core/log.h"
#include "framework/session/level_run.h"
#include "gameplay/operation/perform_timer.h"
#include "gameplay/staff/employee.h"
#include "gameplay/staff/employee_tasks.h"

REGISTER(PlayableEntity);
REGISTER(PlayableEntityOverTime);

// With these defaults a further tap queues the station once more. Invoke looks at canCancel only
// while canProcessMulti is false.
bool PlayableEntity::canProcessMulti = true;
bool PlayableEntity::canCancel = true;

namespace {
constexpr double TapCooldown = 0.2;  // real seconds
}

void PlayableEntity::Wake() {
    EventsController::Subscribe<&PlayableEntity::OnGameStart>(this);
}

// An isInteractable of false that was set before this event is lost here.
void PlayableEntity::OnGameStart(const GameStartEvent&) {
    isInteractable = true;
    cooldownEnd = 0;
}

SceneObject* PlayableEntity::DynamicTransform() const {
    return dynamicTransformPoint;
}

void PlayableEntity::SetTappable(bool state) {
    for (Collider2D* collider : Object().GetComponents<Collider2D>()) collider->SetEnabled(state);
}

// Taps

void PlayableEntity::Update() {
    if (Input::Touches().empty() || !isInteractable) return;
    const TapPolicy policy = GetTapPolicy();
    if (forcedTapBlock && !policy.whileBlocked) return;
    for (const Touch& touch : Input::Touches()) {
        if (touch.phase != Touch::Phase::Began) continue;
        // Ends the whole search, since the tutorial concerns all touches alike.
        if (!policy.duringTutorial && LevelRun::IsTutorActive()) return;
        if (!IsHit(touch, policy)) continue;
        // The same touch may arrive a second time, through a bubble over the station.
        cooldownEnd = Clock::Real() + TapCooldown;
        OnTapped();
        return;
    }
}

// With throughOthers it is enough that one of the station's colliders lies anywhere under the
// finger; otherwise the collider that ColliderAt picks must be its own.
bool PlayableEntity::IsHit(const Touch& touch, const TapPolicy& policy) const {
    const std::vector<Ref<Collider2D>>& hits = Pointing::CollidersAt(touch.position);
    const auto isOwn = [this](const Collider2D* hit) { return hit && &hit->Object() == &Object(); };
    const bool isHit = policy.throughOthers ? std::any_of(hits.begin(), hits.end(), isOwn) : isOwn(Pointing::ColliderAt(touch.position));
    return isHit && !(cantInteractOverObjects && Pointing::IsOverInterface(touch));
}

void PlayableEntity::OnMouseTapBehavior(bool fromBubble) {
    // Update sets cooldownEnd but doesn't check it. A touch it handled at 10.0 makes this method
    // drop taps until 10.2, so one touch can't queue the station twice.
    if (!isInteractable || forcedTapBlock || Clock::Real() < cooldownEnd) return;
    if (!fromBubble && cantInteractOverObjects && Pointing::ElementAt(Input::PointerPosition())) return;
    Invoke();
}

void PlayableEntity::Invoke() {
    if (!LevelRun::IsPlaying() || isInstant) return;
    EmployeeTasks* tasks = EmployeeTasks::GetInstance(employeeOperator);
    if (!tasks) return Log::Error(this, "the scene has no EmployeeTasks of the " + EnumName(employeeOperator) + " who should work here");
    if (inProcess && !canProcessMulti) {
        // If AbortTask refuses, inProcess stays true, and the tap changes nothing.
        if (canCancel && tasks->AbortTask(*this, false)) inProcess = false;
        return;
    }
    if (tasks->PutInQueue(*this)) inProcess = true;
}

// Whoever walks here finds something in its place that he can't operate.
void PlayableEntity::Disabled() {
    EmployeeTasks* tasks = EmployeeTasks::GetInstance(employeeOperator);
    // When a station may be queued several times, the first OnEnd clears inProcess while other
    // entries may still wait, so the flag alone can't rule out a task.
    if (tasks && (inProcess || canProcessMulti)) tasks->AbortTask(*this, true);
}

TaskStatus PlayableEntity::OnUpdate(Employee&) {
    return TaskStatus::Success;
}

TaskStatus PlayableEntity::OnUpdate(Pet&) {
    return TaskStatus::Success;
}

// Work that takes time

bool PlayableEntityOverTime::OnStart(Employee& employee) {
    operation.Start(performTimer, timeForOperation);
    // The forced direction wins over looking at the station.
    if (forceTurnOperator) employee.Object().SetLocalScale({turnToRight ? 1.f : -1.f, 1});
    else if (turnOperatorToEntity) employee.LookTowards(Object());
    return true;
}

bool PlayableEntityOverTime::OnStart(Pet&) {
    operation.Start(performTimer, timeForOperation);
    return true;
}

TaskStatus PlayableEntityOverTime::Work() {
    return operation.Advance() ? TaskStatus::Success : TaskStatus::Running;
}

// Runs whatever the last status was, so aborted work doesn't leave the countdown going. It must
// clear inProcess itself, because these OnEnd overrides don't call the base class.
void PlayableEntityOverTime::Finish() {
    operation.Stop();
    inProcess = false;
}

TaskStatus PlayableEntityOverTime::OnUpdate(Employee&) {
    return Work();
}

TaskStatus PlayableEntityOverTime::OnUpdate(Pet&) {
    return Work();
}

void PlayableEntityOverTime::OnEnd(Employee&, TaskStatus) {
    Finish();
}

void PlayableEntityOverTime::OnEnd(Pet&, TaskStatus) {
    Finish();
}
