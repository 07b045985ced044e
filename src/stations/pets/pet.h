#pragma once

#include "engine/core/component.h"
#include "shared/pet_type.h"

// An animal that helps in the hotel. It can't do anything yet.
class Pet : public Component {
public:
    PetType petType = PetType::None;

    static Pet* GetPetPrefab(PetType type);  // the original, or none

    virtual float GetSpecialOperationTime() const { return 0; }  // seconds that it needs at a station

private:
    DESCRIBE(Pet, (Component), (petType))
};
