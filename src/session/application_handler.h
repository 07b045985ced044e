#pragma once

#include "framework/core/dont_destroy_singleton.h"

// Tells the game when the device's back key is pressed.
class ApplicationHandler : public DontDestroySingleton<ApplicationHandler> {
    void Update() override;

    DESCRIBE(ApplicationHandler, (Component), ())
};
