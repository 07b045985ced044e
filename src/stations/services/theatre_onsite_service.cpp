/*
 * Plays one show for a whole group. The start occupies the first guest, gathers everybody who is
 * asking and sends them the first CompleteTask; a successful end sends the second and releases
 * them. Wake and Game_Clear both put the stage back to rest.
 */
#include "stations/services/theatre_onsite_service.h"

#include "engine/core/register.h"
#include "engine/motion/clip_player.h"
#include "engine/trees/tree_task.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/requests/request.h"

REGISTER(TheatreOnsiteService);

void TheatreOnsiteService::Wake() {
    OnsiteService::Wake();
    EventsController::Subscribe<Game_Clear, &TheatreOnsiteService::OnGameClear>(this);
    // Needs the base Wake before it, which looks up the queue where none was set.
    queue->OnQueueUpdated = Bind<&TheatreOnsiteService::OnQueueUpdated>(this);
    OnGameClear();
}

// As long as nobody waits, staff stay off the stage.
void TheatreOnsiteService::OnQueueUpdated() {
    dynamicTransformPoint = queue->HaveGuestsInMainQueue() ? &Object() : employeePositionAfterTask.Get();
}

void TheatreOnsiteService::OnGameClear() {
    _showWatchers.clear();
    skeleton->Play(idleAnimationKey);
    dynamicTransformPoint = employeePositionAfterTask;
}

bool TheatreOnsiteService::OnStartLogic(Employee* servant) {
    if (!GuestService::OnStartLogic(servant)) return false;
    _showWatchers.clear();
    for (Guest* guest : queue->GetFromQueue(&Guest::IsAsking)) {
        _showWatchers.push_back(guest);
        guest->SendRequestEvent("CompleteTask");
    }
    skeleton->Play(activeAnimationKey);
    return true;
}

// They hear it a second time: the show is over.
void TheatreOnsiteService::OnEndLogic(TaskStatus status) {
    if (status != TaskStatus::Success || !occupant) return;
    // The exchange empties the member first, so the loop runs over its own list whatever the
    // events and releases set off.
    for (const Ref<Guest>& watcher : std::exchange(_showWatchers, {})) {
        if (!watcher) continue;
        watcher->SendRequestEvent("CompleteTask");
        Release(&watcher->Object());
    }
    // Release has done this already if the occupant was among the watchers; this covers the case
    // where it wasn't.
    occupant = nullptr;
    onDone();
    skeleton->Play(idleAnimationKey);
}
