#pragma once

#include <vector>

#include "engine/core/ref.h"
#include "shared/hotel_position.h"
#include "shared/hotel_upgrade_type.h"
#include "shared/pet_type.h"
#include "shared/request_bonus.h"
#include "shared/request_state.h"

class Guest;
class Request;
class RequestConfig;
class SceneObject;

// What guests, rooms, staff and pets do in a running level.

// Changes by so many.
struct ActiveRequestCountChangedEvent {
    int activeRequestsChangedValue = 0;
};
struct DirtyRoomsCountChangedEvent {
    int dirtyRoomsCountChangedValue = 0;
};
struct SpawnedGuestsCountChangedEvent {
    int spawnedGuestsChangedValue = 0;
};

// So many there are now.
struct FreeRoomsCountChangedEvent {
    int freeRoomsCountValue = 0;  // that the first guest in line can take
};
struct WaitForCheckInGuestsCountChangedEvent {
    int waitForCheckInGuestsCount = 0;
};

struct GuestCheckedInEvent {};
struct GuestEvictEvent {};  // a guest left its room, or the hotel
struct RegularGuestsSatEvent {
    std::vector<Ref<RequestConfig>> requestList;  // what the level's regular guests will ask for
};

// A request has entered another state.
struct StateUpdateStruct {
    Request* request = nullptr;
    RequestState state = RequestState::Unavailable;  // before the change
};

// What a request brought is to be seen where its bubble bursts.
struct RequestRewarded {
    SceneObject* place = nullptr;
    RequestBonus bonus;
    bool isGuestOnRight = true;  // rewards pop up on the side to which the guest looks
};

// For the level's goals.
struct GoalGuestServed {};
struct GoalIspectorFailed {};
struct GoalRequestFailed {
    Request* request = nullptr;  // the one that ran out of patience
    bool isSpecial = false;      // one of those that the hotel is known for
    bool isForgiven = false;
};

// A station was queued for this role.
struct TaskEnqueued {
    HotelPosition hotelPosition = HotelPosition::Pellarin;
};

// An upgrade was bought during the level.
struct TargetedEntityUpdate {
    HotelUpgradeType Type = HotelUpgradeType::None;
};

struct PetAbilityUseEvent {
    bool abilityActive = false;  // begins, or ends
    PetType petType = PetType::None;
    Guest* guestRef = nullptr;
};
struct PetAbilityFinishedEvent {
    PetType petType = PetType::None;
};
