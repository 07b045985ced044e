#pragma once

#include "engine/core/component.h"

class MovementController;

// While it is on, one of the staff runs in burning shoes.
class PellarinBoosterController : public Component {
public:
    float speedValue = 16, _hermesSpeedBoost = 20;  // world units per second; the second in the premium clothes
    Ref<SceneObject> boosterFXObject;  // may be absent
    Ref<SceneObject> fireBootsFX;

    void FireBootsActivation();  // they burn while he walks

protected:
    void Enabled() override;
    void Disabled() override;

private:
    void Run(float speed, bool isFast);

    Ref<MovementController> _movementController;
    float _defaultSpeed = 0;

    DESCRIBE(PellarinBoosterController, (Component), (speedValue, _hermesSpeedBoost, boosterFXObject, fireBootsFX))
};
