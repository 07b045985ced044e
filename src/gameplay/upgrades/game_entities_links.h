#pragma once

#include <vector>

#include "engine/core/ref.h"
#include "engine/core/routine.h"

class BaseUpgradeController;
class Component;
class GuestRoom;
struct UpgradableKind;

// The rooms and stations of the running level's scene that follow upgrades.
class GameEntitiesLinks {
public:
    const std::vector<Ref<GuestRoom>>& GetGuestRooms();  // looked up once

    // Shows what was upgraded since the last time, one station after the other, then the rooms.
    Routine CheckForEntitiesUpgrades();
    // All at once, whether new or not.
    void InstantlyApplyUpgrades();

private:
    struct Entity {
        Ref<Component> station;
        const UpgradableKind* kind;

        BaseUpgradeController* Binding() const;
        void Apply() const;
    };

    void GrabEntitiesLinks();
    bool FollowsItsLike(std::size_t index) const;

    bool linksGrabbed = false;
    std::vector<Entity> entities;  // in the order of the reveal
    std::vector<Ref<GuestRoom>> guestRooms;
};
