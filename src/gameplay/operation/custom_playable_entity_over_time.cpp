/*
 * Turns employees away from a station while it is unavailable, showing the hint for what has to be
 * done first, if one is set.
 */
#include "gameplay/operation/custom_playable_entity_over_time.h"

#include "engine/core/register.h"
#include "engine/trees/tree_task.h"
#include "gameplay/operation/assistance_controller.h"
#include "gameplay/staff/employee.h"

REGISTER(CustomPlayableEntityOverTime);

bool CustomPlayableEntityOverTime::OnStart(Employee& employee) {
    if (!IsUnavailable()) return PlayableEntityOverTime::OnStart(employee);
    if (unavailableAssistance) unavailableAssistance->Show(&employee);
    return false;
}

void CustomPlayableEntityOverTime::OnEnd(Employee& employee, TaskStatus status) {
    PlayableEntityOverTime::OnEnd(employee, status);
    // Only after the base class has finished, and not for work that failed.
    if (status == TaskStatus::Success) onDone();
}
