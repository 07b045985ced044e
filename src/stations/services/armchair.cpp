#include "stations/services/armchair.h"

#include "engine/core/register.h"
#include "engine/trees/tree_task.h"
#include "gameplay/hotel/guest_queue.h"

REGISTER(Armchair);

void Armchair::CallServant() {
    if (!inProcess) Invoke();
}

// The guest needn't ask again, and may still be a few steps behind.
bool Armchair::OnStartLogic(Employee*) {
    if (!Occupy(queue->GetFirstInQueue([](const Guest&) { return true; }))) return false;
    onSuccessfulStart();
    return true;
}

TaskStatus Armchair::OnUpdate(Employee& employee) {
    if (!occupant) return TaskStatus::Failure;
    return sitter == occupant ? OnsiteService::OnUpdate(employee) : TaskStatus::Running;
}

void Armchair::OnEndLogic(TaskStatus status) {
    OnsiteService::OnEndLogic(status);
    if (status == TaskStatus::Success) sitter = nullptr;  // the same guest may come back
}
