#pragma once

#include "engine/core/component.h"

// The booster that lets one of the staff run, with burning shoes.
class PellarinBoosterController : public Component {
public:
    Ref<SceneObject> fireBoots;

    void FireBootsActivation();  // they burn while he walks

    DESCRIBE(PellarinBoosterController, (Component), (fireBoots))
};
