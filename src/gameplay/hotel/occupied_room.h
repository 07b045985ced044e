#pragma once

#include <vector>

#include "engine/core/component.h"

class Guest;
class GuestRoom;
class Puppet;

// What one sees of a room that is taken and where nobody asks for anything: a closed door until the guest is there, and
// then the guest in bed.
class OccupiedRoom : public Component {
protected:
    void Enabled() override;
    void Disabled() override;

private:
    void Show();
    void PutToBed(Guest& guest);

    Ref<GuestRoom> room;
    Ref<SceneObject> closedDoor, bed;
    std::vector<Ref<Puppet>> sleepers;  // the second one is a couple's
    Ref<Guest> sleepingGuest;           // isn't seen anywhere else

    DESCRIBE(OccupiedRoom, (Component), (room, closedDoor, bed, sleepers))
};
