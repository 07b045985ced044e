/*
 * Turns taps on a station into tasks for staff, and times the work of stations that need some. A
 * touch on the station's own collider, or a tap handed to OnMouseTapBehavior, ends in Invoke,
 * which puts the station into the task queue of its employeeOperator. The task then runs through
 * OnStart, OnUpdate and OnEnd: the plain station succeeds at its first update, the timed one
 * counts down. inProcess ties both halves together: Invoke sets it when the queue accepts, and a
 * cancelling tap or Finish clears it.
 */
#include "stations/playable_entity.h"

#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/trees/tree_task.h"
#include "engine/ui/collider.h"
#include "engine/ui/input.h"
#include "engine/ui/pointing.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/session/game_session_controller.h"
#include "gameplay/staff/employee.h"
#include "gameplay/staff/employee_tasks.h"
#include "ui/hud/perform_timer.h"

REGISTER(PlayableEntity);
REGISTER(PlayableEntityOverTime);

// Both switches are static, so a change holds for all stations at once. While canProcessMulti is
// true, Invoke queues a busy station again and never reaches its cancel branch.
bool PlayableEntity::canProcessMulti = true;
bool PlayableEntity::canCancel = true;

void PlayableEntity::Wake() {
    EventsController::Subscribe<&PlayableEntity::OnGameStart>(this);
}

void PlayableEntity::OnGameStart(const GameStartEvent&) {
    isInteractable = true;
    isTapOnCooldown = false;
}

SceneObject* PlayableEntity::DynamicTransform() const {
    return dynamicTransformPoint;
}

void PlayableEntity::SetTappable(bool state) {
    for (Collider2D* collider : Object().GetComponents<Collider2D>()) collider->SetEnabled(state);
}

void PlayableEntity::Update() {
    if (!isInteractable || forcedTapBlock) return;
    for (const Touch& touch : Input::Touches()) {
        if (touch.phase != Touch::Phase::Began) continue;
        const GameSessionController* session = GameSessionController::Instance();
        if (session && session->IsTutorActive) return;  // the tutorial passes taps on
        const Collider2D* hit = Pointing::ColliderAt(touch.position);
        if (!hit || &hit->Object() != &Object()) continue;
        if (cantInteractOverObjects && Pointing::IsOverInterface(touch)) continue;
        StartRoutine(CoolDown());
        Invoke();
        return;
    }
}

// The same touch may arrive a second time through a bubble over the station.
Routine PlayableEntity::CoolDown() {
    isTapOnCooldown = true;
    co_await RealSeconds(0.2);
    isTapOnCooldown = false;
}

void PlayableEntity::OnMouseTapBehavior(bool fromBubble) {
    if (!isInteractable || forcedTapBlock || isTapOnCooldown) return;
    if (!fromBubble && cantInteractOverObjects && Pointing::ElementAt(Input::PointerPosition())) return;
    Invoke();
}

void PlayableEntity::Invoke() {
    const GameSessionController* session = GameSessionController::Instance();
    if (!session || !session->IsPlaying() || isInstant) return;
    EmployeeTasks* tasks = EmployeeTasks::GetInstance(employeeOperator);
    if (!tasks) return;
    // With multi off, a second tap on a busy station means cancel. If canCancel is off or the
    // abort is refused, inProcess stays set and the tap has no effect.
    if (inProcess && !canProcessMulti) {
        if (canCancel && tasks->AbortTask(*this, false)) inProcess = false;
        return;
    }
    if (tasks->PutInQueue(*this)) inProcess = true;
}

void PlayableEntity::Disabled() {
    // With canProcessMulti on, tasks may be queued whatever inProcess says, so the abort is tried
    // for those stations as well.
    if (EmployeeTasks* tasks = EmployeeTasks::GetInstance(employeeOperator); tasks && (inProcess || canProcessMulti)) tasks->AbortTask(*this, true);
}

TaskStatus PlayableEntity::OnUpdate(Employee&) {
    return TaskStatus::Success;
}

TaskStatus PlayableEntity::OnUpdate(Pet&) {
    return TaskStatus::Success;
}

void PlayableEntityOverTime::Begin() {
    timeLeft = currentTime = timeForOperation;
    if (!performTimer || timeForOperation <= 0) return;
    performTimer->Object().SetActive(true);
    performTimer->ResetTimer();
}

TaskStatus PlayableEntityOverTime::Count() {
    // With timeForOperation 4, a total delta of 1 leaves timeLeft at 3, and the timer is filled to
    // (4 - 3) / 4 = 0.25.
    timeLeft -= Clock::Delta();
    if (performTimer) performTimer->SetTimerFill((currentTime - timeLeft) / currentTime);
    return timeLeft > 0 ? TaskStatus::Running : TaskStatus::Success;
}

void PlayableEntityOverTime::Finish() {
    if (performTimer) performTimer->Object().SetActive(false);
    inProcess = false;
}

bool PlayableEntityOverTime::OnStart(Employee& employee) {
    Begin();
    if (forceTurnOperator) employee.Object().SetLocalScale({turnToRight ? 1.f : -1.f, 1});
    else if (turnOperatorToEntity) employee.LookTowards(Object());
    return true;
}

bool PlayableEntityOverTime::OnStart(Pet&) {
    Begin();
    return true;
}

TaskStatus PlayableEntityOverTime::OnUpdate(Employee&) {
    return Count();
}

TaskStatus PlayableEntityOverTime::OnUpdate(Pet&) {
    return Count();
}

// The status is ignored, so a failed task hides the timer and frees the station just as a
// successful one does.
void PlayableEntityOverTime::OnEnd(Employee&, TaskStatus) {
    Finish();
}

void PlayableEntityOverTime::OnEnd(Pet&, TaskStatus) {
    Finish();
}
