#pragma once

#include <vector>

#include "engine/core/ref.h"
#include "framework/levels/level_config.h"

class GuestRoom;
struct ActiveRequestCountChangedEvent;
struct FreeRoomsCountChangedEvent;
struct WaitForCheckInGuestsCountChangedEvent;

// Offers to clean a room at once, for gems, when the hotel is stuck: guests want to move in, and no room is free for them.
class InstantCleaningController : public Tracked {
public:
    explicit InstantCleaningController(std::vector<Ref<GuestRoom>> rooms);

    void Subscribe();
    void Unsubscribe();
    void Reset();  // a level begins

private:
    void OnWaitForCheckInGuestsCountChanged(const WaitForCheckInGuestsCountChangedEvent& event);
    void OnFreeRoomsCountChanged(const FreeRoomsCountChangedEvent& event);
    void OnActiveRequestCountChanged(const ActiveRequestCountChangedEvent& event);
    void CheckStartInstantCleaningController();
    bool IsTimeToOffer(int dirtyRooms) const;
    void OnOfferEnded() { _hasActiveInstantCleaning = false; }

    const InstantCleaningSettings settings;
    std::vector<Ref<GuestRoom>> _rooms;
    int _startedInstantCleaning = 0;  // in this level
    bool _hasActiveInstantCleaning = false;
    double _nextCleanTime = 0;  // not before, in game seconds
    int _checkInGuests = 0, _freeRooms = 0, _activeRequests = 0;
};
