#pragma once

#include "framework/windows/base_ui_controller.h"

// The screen on which the player decorates a hotel. It doesn't exist yet, so Instance is none.
class DecorationUIController : public BaseUIController {
public:
    static DecorationUIController* Instance() { return nullptr; }

    void BlockInterface(bool) {}
};
