#pragma once

#include <utility>
#include <vector>

#include "gameplay/hotel/line_hand_over.h"
#include "gameplay/hotel/room_choice.h"
#include "gameplay/operation/playable_entity.h"

class CheckInRequest;
class Guest;
class GuestQueue;
class GuestRoom;
class ReceptionDeskController;
class Request;
class ServiceUpgradeController;

// One side of the reception desk, with a line of its own: guests move in at the part that is called "checkIn", where the
// player picks their rooms, and pay at the other.
class ReceptionPart : public PlayableEntity {
public:
    Ref<ServiceUpgradeController> upgradeController;
    Ref<SceneObject> employeePoint;   // where staff stand
    Ref<SceneObject> leavePoint;      // where a guest goes from here, if it matters
    Ref<GuestQueue> guestsQueue;      // its own unless set
    Ref<GuestQueue> queueDependency;  // of the taxi terminal

    bool IsMoveInReceprion() const { return Name() == "checkIn"; }
    int GetGuestsInQueue() const;
    std::vector<Ref<GuestRoom>> GetAvailableGuestRooms() const;
    void OnRoomCleared();

    bool CanSwapGuests() const;  // both wait to be served
    // The first two guests change places, and their patience begins anew. None, none if there are no two.
    std::pair<Guest*, Guest*> SwapGuestsInQueueBooster();

    void OnMouseTapBehavior(bool fromBubble) override;
    bool OnStart(Employee& employee) override;
    TaskStatus OnUpdate(Employee& employee) override;
    void OnEnd(Employee& employee, TaskStatus status) override;
    bool IsInstant() const override { return false; }

    void ApplyUpgrades();

protected:
    void Wake() override;
    void Start() override;
    void OnGameStart(const GameStartEvent& event) override;
    TapPolicy GetTapPolicy() const override { return {.duringTutorial = true, .whileBlocked = true, .throughOthers = true}; }
    void OnTapped() override;

private:
    void OnGameClear();
    void OnQueueUpdated();
    void OnRoomGuestChanged(GuestRoom& room);
    void OnRequestUpdate(Request& request);
    void OnTaxiReady();
    void OnGuestReleased();

    void SetCurrentGuest(Guest* guest);
    void SendGuestOn();
    void MakeGuestAngry();
    bool CanServe() const;  // somebody waits, and will get what he came for
    int CountRoomsFor(const Guest& guest) const;
    void ReportFreeRooms() const;

    LineHandOver handOver;
    RoomChoice roomChoice;
    Ref<ReceptionDeskController> desk;
    bool isNextCalled = false;  // the player tapped before the last guest was gone

    // What is being done now.
    Ref<Guest> currentGuest;
    Ref<CheckInRequest> request;  // none if the guest wants something else
    bool moveOut = false;
    bool guestExpired = false;    // ran out of patience meanwhile
    bool castlingUsed = false;    // another guest has taken its place

    DESCRIBE(ReceptionPart, (PlayableEntity),
             (upgradeController, employeePoint, leavePoint, guestsQueue, queueDependency, GetAvailableGuestRooms, GetGuestsInQueue))
};
