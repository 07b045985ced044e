/*
 * Boards guests from the queue one by one, then sends the transport round to their stops. Staff
 * start only the first guest; after that OnEndLogic, BoardNext and OnStartLogic call each other
 * until the transport is full or nobody follows, and StartTransport plans the route.
 * GetNextStopPoint and CheckGuestsToLeaveOnStop then serve the trip stop by stop.
 * TransportFinished empties the trip's lists and unblocks the service, so it has to end each trip.
 */
#include "stations/transport/transport_service.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/motion/tween.h"
#include "engine/trees/behavior_tree.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/hotel/line_hand_over.h"
#include "gameplay/requests/request.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "stations/transport/transport.h"

REGISTER(TransportService::TransportStopMap);
REGISTER(TransportService);

namespace {
constexpr float BoardingPause = 0.25f, ReadinessPause = 0.5f;  // game seconds
}

void TransportService::Wake() {
    OnsiteService::Wake();
    EventsController::Subscribe<Game_Clear, &TransportService::OnGameClear>(this);
}

void TransportService::ApplyUpgradesToService() {
    OnsiteService::ApplyUpgradesToService();
    if (const auto* level = upgradeController->serviceUpgradeLevel()) transportCapacity = level->serviceCapacity;
    transport->SetSkin(upgradeController->Level());
    GoHome();
}

void TransportService::GoHome() {
    // The first entry of transportStopMap is the home point, so the map must not be empty.
    transport->Object().SetPosition(transportStopMap.front().stopPoint->Position());
    transport->PlayActive();
}

void TransportService::OnGameClear() {
    // Both routines are stopped first; otherwise one could board a guest or set ReadyToLeave after
    // the lists are cleared.
    boarding.Stop();
    departure.Stop();
    TransportFinished();
    transportServiceBehavior->Restart();
    GoHome();
}

// Getting on

// As long as guests follow each other, nobody is needed here.
bool TransportService::OnStart(Employee& employee) {
    return !_autoStartActive && OnsiteService::OnStart(employee);
}

bool TransportService::OnStartLogic(Employee*) {
    if (!Occupy(queue->GetFirstInQueue(&Guest::CanBeServed))) return false;
    // TransportFinished lifts this after the trip, or OnEndLogic does if the guest has left and
    // nobody is on board.
    SetForcedBlock(true);
    onSuccessfulStart();
    // Guests after the first need no working time: they finish in the same call.
    if (_autoStartActive) OnEndLogic(TaskStatus::Success);
    return true;
}

void TransportService::OnEndLogic(TaskStatus status) {
    if (status != TaskStatus::Success) return;
    if (occupant && currentGuest && currentGuest->IsAsking()) {
        AddGuestToTransport(*currentGuest);
        currentGuest->SendRequestEvent("CompleteTask");
        onDone();
        if (autoRelease) Release(occupant);
        _autoStartActive = true;
        // With a capacity of 3, guests 1 and 2 may be followed by another; the third goes on to
        // StartTransport.
        if (static_cast<int>(_guestsInTransport.size()) < transportCapacity && FirstAvailableGuest(*queue)) {
            boarding = StartRoutine(BoardNext());
            return;
        }
    } else {
        occupant = nullptr;  // it has left
    }
    // An empty transport opens up again for staff; with someone on board it leaves without the
    // missing guest.
    if (_guestsInTransport.empty()) SetForcedBlock(false);
    else StartTransport();
}

// Whoever was about to get on may have changed its mind.
Routine TransportService::BoardNext() {
    co_await Seconds(BoardingPause);
    if (!OnStartLogic(nullptr)) StartTransport();
}

void TransportService::AddGuestToTransport(Guest& guest) {
    TreeVariables& wish = guest.ActiveRequestBehaviour()->Variables();
    wish.Set("TransportPosition", transport->PlacePerson());
    wish.Set("IsTransporting", true);
    const GuestRoom* room = guest.GetGuestRoom();
    // A guest without a room is looked up as Colorless.
    const auto stop = std::ranges::find(transportStopMap, room ? room->type : GuestRoomType::Colorless, &TransportStopMap::roomType);
    const Ref<SceneObject> leavePoint = stop == transportStopMap.end() ? Ref<SceneObject>() : stop->stopPoint;
    // Two guests for the same stop share one entry, so it is visited once.
    if (leavePoint && std::ranges::find(_currentTransportRoute, leavePoint) == _currentTransportRoute.end()) _currentTransportRoute.push_back(leavePoint);
    _guestsInTransport.push_back({&guest, leavePoint});
    guest.request->Freeze(true);
}

void TransportService::TakeIn(SceneObject* guest, SceneObject* seat) {
    guest->SetParent(seat);
    guest->SetLocalScale({1, 1});
    Tween::MoveLocal(guest, {}, 0.3f).InGameTime().Play();
}

// On the way

void TransportService::StartTransport() {
    // Cleared before the event, so that the tree does not see the value of the last trip.
    transportServiceBehavior->Variables().Set("ReadyToLeave", false);
    // Stops are visited from the lowest y up, and the home point is added after sorting so that it
    // stays last.
    std::ranges::stable_sort(_currentTransportRoute, {}, [](const Ref<SceneObject>& stop) { return stop->Position().y; });
    _currentTransportRoute.push_back(transportStopMap.front().stopPoint);
    transportServiceBehavior->SendEvent("PrepareToLeave");
    departure = StartRoutine(Depart());
}

Routine TransportService::Depart() {
    for (bool areReady = false; !areReady;) {
        // Checked before the wait, so a full pause still follows once the last rider is ready.
        areReady = AreAllReady();
        co_await Seconds(ReadinessPause);
    }
    for (const GuestInTransportInfo& rider : _guestsInTransport)
        if (rider.guest) rider.guest->Object().SetParent(&transport->Object());
    transport->PlayActive();
    transportServiceBehavior->Variables().Set("ReadyToLeave", true);
}

bool TransportService::AreAllReady() const {
    return std::ranges::all_of(_guestsInTransport, [](const GuestInTransportInfo& rider) {
        // A rider who is gone must not hold up the departure.
        return !rider.guest || rider.guest->ActiveRequestBehaviour()->Variables().Get<bool>("ReadyForTransport");
    });
}

// The last entry is the way home and does not count: a route of 2 stops and home gives 2.
int TransportService::GetTransportStopsAmount() const {
    return static_cast<int>(_currentTransportRoute.size()) - 1;
}

SceneObject* TransportService::GetNextStopPoint() {
    if (_currentTransportRoute.empty()) return nullptr;
    SceneObject* next = _currentTransportRoute.front();
    _currentTransportRoute.erase(_currentTransportRoute.begin());
    return next;
}

void TransportService::CheckGuestsToLeaveOnStop(SceneObject* stopPoint) {
    for (const GuestInTransportInfo& rider : _guestsInTransport) {
        if (!rider.guest || rider.leavePoint != stopPoint) continue;
        rider.guest->ActiveRequestBehaviour()->Variables().Set("IsTransporting", false);
        rider.guest->Object().SetParent(nullptr);
    }
}

void TransportService::TransportFinished() {
    _autoStartActive = false;
    _guestsInTransport.clear();
    _currentTransportRoute.clear();
    transport->ClearInfo();
    transport->Object().SetLocalScale({1, 1});  // ready to go out again
    transport->PlayActive();
    SetForcedBlock(false);
}
