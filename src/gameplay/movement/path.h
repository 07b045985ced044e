#pragma once

#include <vector>

#include "engine/core/geometry.h"

// Ways from corner to corner.
float PathLength(const std::vector<Vec2>& path);
Vec2 PointOnPath(const std::vector<Vec2>& path, float distance);  // the last corner if it is beyond
