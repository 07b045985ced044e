/*
 * Runs a station that serves one guest at a time from a line. A start goes through OnStart to the
 * virtual OnStartLogic, which picks a guest and occupies the station; an end goes through OnEnd to
 * OnEndLogic, which does nothing here. Until Release or a new level clears occupant, further
 * starts are refused.
 */
#include "stations/services/guest_service.h"

#include <algorithm>

#include "engine/core/register.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/hotel/line_hand_over.h"
#include "gameplay/requests/request.h"
#include "gameplay/requests/request_config.h"
#include "gameplay/staff/employee.h"

REGISTER(GuestService);

void GuestService::Wake() {
    PlayableEntityOverTime::Wake();
    if (!queue) queue = GetComponent<GuestQueue>();
}

// Whoever was being served when the last level ended is gone.
void GuestService::OnGameStart(const GameStartEvent& event) {
    PlayableEntityOverTime::OnGameStart(event);
    occupant = nullptr;
}

bool GuestService::OnStart(Employee& employee) {
    return PlayableEntityOverTime::OnStart(employee) && OnStartLogic(&employee);
}

void GuestService::OnEnd(Employee& employee, TaskStatus status) {
    PlayableEntityOverTime::OnEnd(employee, status);
    OnEndLogic(status);
}

bool GuestService::OnStartLogic(Employee*) {
    if (!Occupy(FirstToServe())) return false;
    onSuccessfulStart();
    return true;
}

// The first one who is ready decides: nobody overtakes it.
Guest* GuestService::FirstToServe() const {
    Guest* guest = FirstAvailableGuest(*queue);
    // Without a guest this is true and null is returned, so the request is read only where there
    // is a guest.
    const bool isServed = !guest || orderFilter.empty() || std::ranges::find(orderFilter, guest->request->asset) != orderFilter.end();
    return isServed ? guest : nullptr;
}

bool GuestService::Occupy(Guest* guest) {
    // Set even when the call then fails, so only occupant tells whether somebody is being served.
    currentGuest = guest;
    if (!guest || occupant) return false;
    occupant = &guest->Object();
    return true;
}

void GuestService::Release(SceneObject* guest) {
    if (occupant == guest) occupant = nullptr;
    queue->RemoveFromQueue(guest);
}
