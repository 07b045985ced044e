#pragma once

#include "engine/core/component.h"

// The level's clock on the screen, which stands still as long as anybody pauses it. There is none yet.
class LevelTimer : public Component {
public:
    static LevelTimer* Instance() { return nullptr; }

    void Paused(const Tracked* /*source*/) {}
    void Unpaused(const Tracked* /*source*/) {}
};
