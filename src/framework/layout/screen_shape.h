#pragma once

#include "engine/draw/camera.h"

// Width to height. Below 3:2, as on tablets, some things are smaller or lie elsewhere.
inline float ScreenAspect() {
    const Vec2 screen = View::Interface().Area().Size();
    return screen.x / screen.y;
}
inline bool IsNarrowScreen() { return ScreenAspect() < 1.5f; }
