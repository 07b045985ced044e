/*
 * Bundles the tapped parts of the desk into one task for one employee. Before the employee
 * arrives, subTasks holds parts that wait; from OnStart on it holds those being worked on, and a
 * part tapped then starts at once. Each update passes through to the parts, and the desk succeeds
 * when none is left.
 */
#include "gameplay/hotel/reception_desk_controller.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/trees/behavior_tree.h"
#include "gameplay/hotel/reception_part.h"
#include "gameplay/movement/game_area.h"
#include "gameplay/movement/movement_controller.h"
#include "gameplay/staff/employee.h"

REGISTER(ReceptionDeskController);

void ReceptionDeskController::OnGameStart(const GameStartEvent& event) {
    PlayableEntity::OnGameStart(event);
    inProcess = false;
    subTasks.clear();
}

void ReceptionDeskController::EnqueueSubTask(PlayableEntity* part) {
    if (!inProcess && !isOperated) Invoke();
    // A part that already waits or is being worked on isn't added twice.
    if (std::find(subTasks.begin(), subTasks.end(), part) != subTasks.end()) return;
    if (isOperated) {
        StartPart(*part, *_employee);
        return;
    }
    subTasks.push_back(part);
    const ReceptionPart* side = dynamic_cast<ReceptionPart*>(part);
    // The desk's own object moves to the side tapped last, as long as nobody works here.
    if (side && side->employeePoint) Object().SetPosition(side->employeePoint->Position());
}

void ReceptionDeskController::StartPart(PlayableEntity& part, Employee& employee) {
    if (part.OnStart(employee)) subTasks.push_back(&part);
    else part.OnEnd(employee, TaskStatus::Failure);
}

// Parts that refuse don't keep the others from their work.
bool ReceptionDeskController::OnStart(Employee& employee) {
    isOperated = true;
    _employee = &employee;
    // Taken out first, because StartPart fills subTasks again with the parts that accept.
    const std::vector<Ref<PlayableEntity>> tapped = std::exchange(subTasks, {});
    for (const Ref<PlayableEntity>& part : tapped)
        if (part) StartPart(*part, employee);
    // With two parts tapped and one refusing, the desk starts; with both refusing it fails.
    // Nothing tapped counts as a start, since EnqueueSubTask calls Invoke before it stores the
    // part.
    return tapped.empty() || !subTasks.empty();
}

TaskStatus ReceptionDeskController::OnUpdate(Employee& employee) {
    // Goes through a copy, as finished parts are erased from subTasks on the way.
    for (const Ref<PlayableEntity>& part : std::vector<Ref<PlayableEntity>>(subTasks)) {
        const TaskStatus status = part ? part->OnUpdate(employee) : TaskStatus::Failure;
        if (status == TaskStatus::Running) continue;
        // Erased before its OnEnd, so that a part tapped again from there isn't taken for a
        // duplicate.
        std::erase(subTasks, part);
        if (part) part->OnEnd(employee, status);
    }
    // A part's failure goes to that part alone; the desk itself still reports success.
    return subTasks.empty() ? TaskStatus::Success : TaskStatus::Running;
}

void ReceptionDeskController::OnEnd(Employee& employee, TaskStatus status) {
    // Reset before the parts end, so that a tap coming from their OnEnd waits for the next start
    // instead of joining this one.
    isOperated = false;
    // Cut off in the middle of the work.
    for (const Ref<PlayableEntity>& part : std::exchange(subTasks, {}))
        if (part) part->OnEnd(employee, status);
    PlayableEntity::OnEnd(employee, status);
}

void ReceptionDeskController::MoveTo(SceneObject* target) {
    MovementController* movement = _employee ? _employee->movementController.Get() : nullptr;
    if (!movement || !movement->behaviorTree || !target) return;
    const MovementController::Destination destination = movement->SetDestination(*target);
    BehaviorTree& walk = *movement->behaviorTree;
    // Off while the variables change, so that the tree doesn't run on a mix of old and new
    // destination.
    walk.SetEnabled(false);
    walk.Variables().Set("Self", &Object());
    walk.Variables().Set("TargetGameAreaTransform", destination.area ? &destination.area->Object() : nullptr);
    walk.Variables().Set("DestinationTransform", target);
    walk.SetEnabled(true);
}
