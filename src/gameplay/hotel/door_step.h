#pragma once

class Guest;
class GuestRoom;

// A guest who waits at the door of its room stands in the open door, in front of the wall around it.
class DoorStep {
public:
    void Set(Guest& guest, const GuestRoom& room, bool isThere);

private:
    bool isInDoor = false;
};
