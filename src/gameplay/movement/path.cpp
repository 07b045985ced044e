/*
 * Measures a path of straight pieces and finds the place at a given distance along it.
 */
#include "gameplay/movement/path.h"

float PathLength(const std::vector<Vec2>& path) {
    float length = 0;
    for (std::size_t i = 1; i < path.size(); i++) length += Distance(path[i - 1], path[i]);
    return length;
}

// With pieces of 3 and 4, a distance of 5 leaves 2 for the second piece and ends halfway along it.
// The path must have a corner, and pieces without length are skipped to avoid dividing by zero.
Vec2 PointOnPath(const std::vector<Vec2>& path, float distance) {
    for (std::size_t i = 1; i < path.size(); i++) {
        const float length = Distance(path[i - 1], path[i]);
        if (distance <= length && length > 0) return Lerp(path[i - 1], path[i], distance > 0 ? distance / length : 0);
        distance -= length;
    }
    return path.back();
}
