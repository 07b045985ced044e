#pragma once

#include <string>

#include "shared/hotel_upgrade_type.h"
#include "stations/transport/car.h"

class ClipPlayer;

// A vehicle that stays in the hotel and takes guests to their rooms, such as a boat.
class Transport : public Vehicle {
public:
    Ref<ClipPlayer> skeleton;
    std::string activeAnimationKey, idleAnimationKey;
    HotelUpgradeType upgradeType = HotelUpgradeType::Transport;
    int personCounter = 0;  // seats given away for this trip
    float speed = 8;        // world units per second

    bool DriveTowards(Vec2 place, float seconds);  // straight; true once it is there

    void SetSkin(int level);  // shows its child "Level_0", "Level_1", ...
    void PlayActive() const;
    void PlayIdle() const;
    SceneObject* PlacePerson() { return Seat(personCounter++); }
    void ClearInfo() { personCounter = 0; }

    DESCRIBE(Transport, (Vehicle), (skeleton, activeAnimationKey, idleAnimationKey, upgradeType, speed, PlayIdle, ClearInfo))
};
