#pragma once

#include <vector>

#include "engine/core/ref.h"
#include "engine/core/routine.h"

class GuestRoom;

// The rooms and stations of the running level's scene.
class GameEntitiesLinks {
public:
    const std::vector<Ref<GuestRoom>>& GetGuestRooms();  // looked up once

    // Before play begins: shows what was upgraded since the last level, one station after the other.
    Routine CheckForEntitiesUpgrades();
    void InstantlyApplyUpgrades();

private:
    std::vector<Ref<GuestRoom>> guestRooms;
};
