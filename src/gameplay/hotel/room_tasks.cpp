// What level scripts do to rooms.

#include "engine/trees/register.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/tasks/station_call.h"

namespace {

// Does something to each room that tutorials know by one of these names.
class RoomTask : public TreeTask {
public:
    std::vector<std::string> guestRoomNames;

protected:
    void OnStart() override {
        for (const std::string& name : guestRoomNames) {
            SceneObject* object = TutorialObject(name);
            if (GuestRoom* room = object ? object->GetComponent<GuestRoom>() : nullptr) Change(*room);
        }
    }
    virtual void Change(GuestRoom& room) = 0;

    DESCRIBE(RoomTask, (TreeTask), (guestRoomNames))
};

class LockDoor : public RoomTask {
public:
    bool IsLocked = true;

protected:
    void Change(GuestRoom& room) override { room.LockDoor(IsLocked); }

    DESCRIBE(LockDoor, (RoomTask), (IsLocked))
};

class MakeRoomDirty : public RoomTask {
public:
    bool isDirty = true;

protected:
    void Change(GuestRoom& room) override { room.MakeDirty(isDirty); }

    DESCRIBE(MakeRoomDirty, (RoomTask), (isDirty))
};

REGISTER(RoomTask);
REGISTER(LockDoor);
REGISTER(MakeRoomDirty);

}  // namespace
