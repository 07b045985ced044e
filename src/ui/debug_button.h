#pragma once

#include "engine/core/component.h"

// For testers: the game ends, and next time it begins from nothing.
class DebugButton : public Component {
public:
    void ResetGame();

    DESCRIBE(DebugButton, (Component), (ResetGame))
};
