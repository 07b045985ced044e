#pragma once

#include "engine/core/component.h"

class Pet;

// Where the pet of the player's choice lives while a level runs.
class PetStationController : public Component {
public:
    void SetStationState(bool state);  // a level is to be seen

protected:
    void Start() override;

private:
    void OnPreGameStart();

    Ref<SceneObject> stationObjects;
    Ref<SceneObject> replacedObjects;  // make room for them; may be absent
    Ref<SceneObject> petSpawnPoint;    // its bed
    Ref<SceneObject> petFloorPoint;    // where it gets up to
    Ref<Pet> currentPet;

    DESCRIBE(PetStationController, (Component), (stationObjects, replacedObjects, petSpawnPoint, petFloorPoint))
};
