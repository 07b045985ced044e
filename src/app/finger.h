#pragma once

#include <optional>

#include "engine/core/geometry.h"

class SceneObject;

// Where a player's finger finds things on the screen, in pixels from its lower left corner.
struct Finger {
    // What an object covers there, or none while it can't be seen or touched.
    static std::optional<Box> Outline(const SceneObject& object);
    // A point where a tap reaches it; none where something lies over all of it.
    static std::optional<Vec2> FindPlace(const SceneObject& object);
};
