#pragma once

#include "engine/core/ref.h"

class CheckInRequest;
class Guest;
class GuestRoom;
class Personality;

// Lets the player pick a room for a guest: every room shows whether it suits, until one of those that do is tapped. Where
// two ask at a time, the first one waits until the other has its room.
class RoomChoice : public Tracked {
public:
    // False where no room suits. The player is told so, but not again and again; `over` is who can't go on, or none.
    bool Begin(Guest& guest, CheckInRequest* checkIn, Personality* over);
    void End();

    bool IsOpen() const { return isOpen; }
    bool HasRoom() const;       // one that suits the guest
    GuestRoom* Picked() const;  // or none yet
    void Refresh();             // a room may suit now that didn't

private:
    void Ask();
    void OnRoomChanged(GuestRoom& room);
    void Pick(Ref<GuestRoom> room);
    void UpdateRoom(GuestRoom& room);

    Ref<Guest> guest;
    Ref<CheckInRequest> request;
    Ref<GuestRoom> picked;
    bool isOpen = false;
    double nextHint = 0;  // game time
};
