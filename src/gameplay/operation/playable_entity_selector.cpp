/*
 * Lets one worker operate a group of stations as if it were one. OnStart picks stations by
 * selectionType and notes a status for each index; OnUpdate advances those still running and sums
 * the statuses up, and OnEnd passes finished ones their own result. OnStart must come first, as it
 * sizes the list that the others walk.
 */
#include "gameplay/operation/playable_entity_selector.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/trees/tree_task.h"

REGISTER(PlayableEntitySelector);

void PlayableEntitySelector::Invoke() {
    const auto isOpen = [](const Ref<PlayableEntity>& station) { return station && station->IsActiveAndEnabled() && !station->IsBlocked(); };
    if (std::ranges::any_of(playableEntities, isOpen)) PlayableEntity::Invoke();
}

bool PlayableEntitySelector::OnStart(Employee& employee) {
    statuses.assign(playableEntities.size(), TaskStatus{});
    bool anyStarted = false;
    for (std::size_t i = 0; i < playableEntities.size(); i++) {
        PlayableEntity* station = playableEntities[i];
        if (!station || !station->IsActiveAndEnabled()) continue;
        const bool starts = station->OnStart(employee);
        statuses[i] = starts ? TaskStatus::Running : TaskStatus::Failure;
        anyStarted |= starts;
        // Say the first active station refuses and the second accepts: First stops at the refusal
        // and returns false, UntilFirstSuccess goes on and stops at the second, and Everyone tries
        // the rest, too.
        if (selectionType == SelectionType::First || (selectionType == SelectionType::UntilFirstSuccess && starts)) break;
    }
    return anyStarted;
}

TaskStatus PlayableEntitySelector::OnUpdate(Employee& employee) {
    for (std::size_t i = 0; i < statuses.size(); i++)
        if (statuses[i] == TaskStatus::Running) statuses[i] = playableEntities[i] ? playableEntities[i]->OnUpdate(employee) : TaskStatus::Failure;
    // Running outranks Success, and Success outranks Failure: {Success, Running} goes on,
    // {Failure, Success} succeeds.
    for (const TaskStatus status : {TaskStatus::Running, TaskStatus::Success})
        if (std::find(statuses.begin(), statuses.end(), status) != statuses.end()) return status;
    return TaskStatus::Failure;
}

void PlayableEntitySelector::OnEnd(Employee& employee, TaskStatus status) {
    for (std::size_t i = 0; i < statuses.size(); i++)
        if ((statuses[i] == TaskStatus::Failure || statuses[i] == TaskStatus::Success) && playableEntities[i])
            playableEntities[i]->OnEnd(employee, statuses[i]);
    PlayableEntity::OnEnd(employee, status);
}

bool PlayableEntitySelector::IsInstant() const {
    for (std::size_t i = 0; i < statuses.size(); i++)
        if (statuses[i] == TaskStatus::Running && playableEntities[i] && !playableEntities[i]->IsInstant()) return false;
    return true;
}
