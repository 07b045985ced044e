#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/geometry.h"

// Which floors may be entered: one bit for each named area of the scene.
using AreaMask = unsigned short;
constexpr AreaMask AllAreas = 0xffff;
using FloorPolygon = unsigned int;  // one of those that the floor is made of; 0: none

// The walkable floors of the active scene, as one. Built from the active WalkableFloor components when it is first asked.
class NavMesh {
public:
    // None for a name that no floor has.
    static AreaMask MaskOf(std::string_view area);

    // The corners of the way, start and end included. A point beside the floor counts as the nearest one on it, and a
    // way that isn't there leads as near as it can. Less than two corners: already there, or no floor.
    static std::vector<Vec2> FindPath(Vec2 from, Vec2 to, AreaMask areas = AllAreas);

    // The nearest point of the floor within a distance. Whoever walks on remembers the last polygon: nothing has to be
    // looked for until it is left.
    static std::optional<Vec2> Project(Vec2 point, float distance, AreaMask areas = AllAreas, FloorPolygon* last = nullptr);

    // How far the nearest edge of an area is: below 0 inside the area. None if there is no such area.
    static std::optional<float> DistanceToEdge(Vec2 point, std::string_view area);

    // A floor came or went.
    static void Forget();
};
