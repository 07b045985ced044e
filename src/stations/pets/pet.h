#pragma once

#include "engine/core/component.h"
#include "framework/shared/pet_type.h"

// An animal that helps in the hotel. It can't do anything yet.
class Pet : public Component {
public:
    PetType petType = PetType::None;

private:
    DESCRIBE(Pet, (Component), (petType))
};
