/*
 * Follows counts that arrive as events and, when guests wait and no room is free, offers instant
 * cleaning in one dirty room drawn at random. The handlers store their number and then run
 * CheckStartInstantCleaningController, which tests all conditions anew, so the events may come in
 * any order. One offer of its own is open at a time: starting it sets _hasActiveInstantCleaning,
 * and OnOfferEnded, handed to the room's view, clears it.
 */
#include "gameplay/instant_cleaning_controller.h"

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/core/clock.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "framework/config/global_config.h"
#include "framework/session/game_session_mediator.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/hotel/instant_cleaning_view.h"
#include "profile/progress_node.h"

// The settings are copied once here, so a later change to them doesn't reach this object.
InstantCleaningController::InstantCleaningController(std::vector<Ref<GuestRoom>> rooms) : settings(InstantCleaningView::Settings()), _rooms(std::move(rooms)) {}

void InstantCleaningController::Subscribe() {
    // Switched off, it hears no events, and so no check runs.
    if (!settings.IsEnabled) return;
    // This event goes straight to the check, which counts the dirty rooms itself.
    EventsController::Subscribe<DirtyRoomsCountChangedEvent, &InstantCleaningController::CheckStartInstantCleaningController>(this);
    EventsController::Subscribe<&InstantCleaningController::OnWaitForCheckInGuestsCountChanged>(this);
    EventsController::Subscribe<&InstantCleaningController::OnFreeRoomsCountChanged>(this);
    EventsController::Subscribe<&InstantCleaningController::OnActiveRequestCountChanged>(this);
}

void InstantCleaningController::Unsubscribe() {
    EventsController::Unsubscribe<DirtyRoomsCountChangedEvent, &InstantCleaningController::CheckStartInstantCleaningController>(this);
    EventsController::Unsubscribe<&InstantCleaningController::OnWaitForCheckInGuestsCountChanged>(this);
    EventsController::Unsubscribe<&InstantCleaningController::OnFreeRoomsCountChanged>(this);
    EventsController::Unsubscribe<&InstantCleaningController::OnActiveRequestCountChanged>(this);
}

void InstantCleaningController::Reset() {
    _startedInstantCleaning = 0;
    _hasActiveInstantCleaning = false;
    _checkInGuests = 0;
    // Stands in until the first FreeRoomsCountChangedEvent. It must be above zero, because
    // IsTimeToOffer takes zero to mean that the hotel is full.
    _freeRooms = ProgressNode::CurrentSelectedLocation() == HotelName::WestRoad ? 4 : 6;  // until one is taken
}

void InstantCleaningController::OnWaitForCheckInGuestsCountChanged(const WaitForCheckInGuestsCountChangedEvent& event) {
    _checkInGuests = event.waitForCheckInGuestsCount;
    CheckStartInstantCleaningController();
}

void InstantCleaningController::OnFreeRoomsCountChanged(const FreeRoomsCountChangedEvent& event) {
    _freeRooms = event.freeRoomsCountValue;
    CheckStartInstantCleaningController();
}

void InstantCleaningController::OnActiveRequestCountChanged(const ActiveRequestCountChangedEvent& event) {
    // This event carries a change and not a total: 1, 1 and -1 add up to one more active request.
    _activeRequests += event.activeRequestsChangedValue;
    CheckStartInstantCleaningController();
}

bool InstantCleaningController::IsTimeToOffer(int dirtyRooms) const {
    // Everything must hold at once. With a limit of 2 offers per level, 0 and 1 started offers
    // pass and 2 don't.
    return !_hasActiveInstantCleaning && _startedInstantCleaning < settings.MaxCleaningsPerLevel && Clock::Now() >= _nextCleanTime && _freeRooms == 0 &&
           dirtyRooms >= settings.MinimumCountOfDirtyRoom && _checkInGuests >= settings.MinimumCountOfGuestsWaitForCheckIn &&
           _activeRequests >= settings.MinimumCountOfNotCheckIneRequests;
}

void InstantCleaningController::CheckStartInstantCleaningController() {
    if (!GlobalConfigManager::Main().InstantCleaningUnlockLevel.IsOpenByProgress(false) || GameSessionMediator::IsInEvent()) return;
    std::vector<GuestRoom*> rooms;
    for (GuestRoom* room : _rooms)
        if (room && !room->IsClean()) rooms.push_back(room);
    const int dirtyRooms = static_cast<int>(rooms.size());
    LogInfo("INSTANT CLEANING " + std::to_string(_freeRooms) + " " + std::to_string(dirtyRooms) + " " + std::to_string(_checkInGuests) + " " +
            std::to_string(_activeRequests));
    if (!IsTimeToOffer(dirtyRooms)) return;
    // Comes after the test on purpose of the count: of three dirty rooms with one cleaned by a
    // pet, the test sees 3, but the draw is among 2.
    std::erase_if(rooms, [](const GuestRoom* room) { return room->IsCleanedByPet(); });
    // Leaving here uses up neither the level's limit nor the cooldown, so the next event can try
    // again.
    if (rooms.empty()) return;
    // Set before Activate, so that an end reported from within it isn't overwritten.
    _hasActiveInstantCleaning = true;
    _startedInstantCleaning++;
    _nextCleanTime = Clock::Now() + settings.CooldownBetweenCleans;
    // The size is the upper bound and must itself be left out of the draw: with 2 rooms the index
    // is 0 or 1.
    const GuestRoom* room = rooms[Random::Range(0, static_cast<int>(rooms.size()))];
    room->GetComponent<InstantCleaningView>()->Activate(settings, {}, Bind<&InstantCleaningController::OnOfferEnded>(this));
}
