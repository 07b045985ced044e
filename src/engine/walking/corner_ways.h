#pragma once

#include <DetourNavMeshQuery.h>

#include <vector>

#include "engine/core/geometry.h"

// A point of the floor and the polygon that it lies on: 0 for none.
struct FloorPlace {
    dtPolyRef polygon = 0;
    Vec2 point;
};

// The shortest ways between the corners that one can walk round, worked out once for a floor. The library's own search
// judges a way by the polygons that it passes: one in thirty then leads round the wrong side of a desk.
class CornerWays {
public:
    CornerWays(const dtNavMesh& mesh, const dtNavMeshQuery& query, const dtQueryFilter& filter);

    // Every corner of the way, start and end included. Empty if the floor doesn't connect them.
    std::vector<Vec2> Find(const FloorPlace& start, const FloorPlace& end) const;

private:
    void FindCorners(const dtNavMesh& mesh);
    void Connect();
    bool Sees(const FloorPlace& from, Vec2 to) const;
    std::vector<float> DistancesFrom(const FloorPlace& place) const;
    FloorPlace StepInside(const FloorPlace& place) const;

    const dtNavMeshQuery& query;
    dtQueryFilter filter;
    std::vector<FloorPlace> corners;
    std::vector<float> length;      // from each corner to each
    std::vector<unsigned> onward;   // the first corner on that way
};
