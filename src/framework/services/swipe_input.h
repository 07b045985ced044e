#pragma once

#include "engine/core/geometry.h"

// The way a finger went over the screen.
class SwipeInput {
public:
    // Right (1, 0), left (-1, 0), up (0, 1) or down (0, -1) in the frame in which a finger leaves the screen, else (0, 0).
    static Vec2 GetSwipeDirection();
    // However short it is; what is neither wide nor high goes down.
    static Vec2 DetectSwipe(Vec2 start, Vec2 end);
};
