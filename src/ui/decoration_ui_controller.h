#pragma once

#include "engine/core/component.h"

// The screen on which the player decorates a hotel. It doesn't exist yet, so Instance is none.
class DecorationUIController : public Component {
public:
    static DecorationUIController* Instance() { return nullptr; }

    void BlockInterface(bool) {}
};
