#pragma once

#include "engine/core/component.h"

// The menu's way to the lift game, for those who are far enough: into it, if one has begun.
class LiftMiniGameButtonHud : public Component {
public:
    void OpenMiniGameStartWindow();

protected:
    void Start() override;

private:
    void CheckForGameUnlocked();

    DESCRIBE(LiftMiniGameButtonHud, (Component), (OpenMiniGameStartWindow))
};
