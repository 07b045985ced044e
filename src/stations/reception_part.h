#pragma once

#include "stations/playable_entity.h"

class ServiceUpgradeController;

// One side of the reception desk: guests move in at the part that is called "checkIn", and out at the other.
class ReceptionPart : public PlayableEntity {
public:
    Ref<ServiceUpgradeController> upgradeController;
    Ref<SceneObject> leavePoint;  // where a guest goes from here, if it matters

    bool IsMoveInReceprion() const { return Name() == "checkIn"; }
    virtual void OnRoomCleared() {}

    DESCRIBE(ReceptionPart, (PlayableEntity), (upgradeController, leavePoint))
};
