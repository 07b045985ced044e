#pragma once

#include "engine/core/component.h"
#include "shared/pet_type.h"

// The pet that can be won, or has been. Data: "from": "ui/pet_picture".
class PetPicture : public Component {
public:
    void Show(PetType pet);

private:
    Ref<SceneObject> cat, redPanda;

    DESCRIBE(PetPicture, (Component), (cat, redPanda))
};
