/*
 * Reduces a finished touch to one of four directions by its longer axis.
 */
#include "framework/services/swipe_input.h"

#include <cmath>

#include "engine/ui/input.h"

Vec2 SwipeInput::GetSwipeDirection() {
    const Touch* finger = Input::FindTouch(0);
    return finger && finger->IsOver() ? DetectSwipe(finger->start, finger->position) : Vec2{};
}

Vec2 SwipeInput::DetectSwipe(Vec2 start, Vec2 end) {
    const Vec2 way = end - start;
    // Equal axes count as vertical: (30, 30) gives (0, 1).
    if (std::abs(way.x) > std::abs(way.y)) return {way.x > 0 ? 1.f : -1.f, 0};
    return {0, way.y > 0 ? 1.f : -1.f};
}
