/*
 * Finds shortest walks over a navigation mesh by way of the corners that stick out into the floor.
 * The constructor collects these corners, each moved a little onto the floor, and then works out
 * the shortest way between every two of them. Find tries the straight line first; failing that, it
 * joins start and end to the corners they see and takes the best pair from the table. Rays through
 * the mesh decide what sees what.
 */
#include "engine/walking/corner_ways.h"

#include <DetourNavMesh.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <numbers>

namespace {

constexpr float Clearance = 0.03F;  // how far ways keep away from a corner
constexpr float Unreachable = std::numeric_limits<float>::infinity();

Vec2 Direction(Vec2 from, Vec2 to) { return (to - from) / Distance(from, to); }

}  // namespace

// The query is kept by reference and must outlive this object; the filter is copied. Corners have
// to be found before they can be connected.
CornerWays::CornerWays(const dtNavMesh& mesh, const dtNavMeshQuery& query, const dtQueryFilter& filter) : query(query), filter(filter) {
    FindCorners(mesh);
    Connect();
}

// A corner can be walked round where the floor's angles at it make more than half a turn.
void CornerWays::FindCorners(const dtNavMesh& mesh) {
    // Reads the first tile alone, so the floor has to fit into one. Heights are dropped: a Vec2
    // holds x and z.
    const dtMeshTile& tile = *mesh.getTile(0);
    const auto vertex = [&](int i) { return Vec2{tile.verts[3 * i], tile.verts[3 * i + 2]}; };
    struct Corner {
        float angle = 0;
        Vec2 inward;
        dtPolyRef polygon = 0;
    };
    std::vector<Corner> found(tile.header->vertCount);
    for (int i = 0; i < tile.header->polyCount; i++) {
        const dtPoly& polygon = tile.polys[i];
        if (!(polygon.flags & filter.getIncludeFlags())) continue;
        for (int j = 0; j < polygon.vertCount; j++) {
            const Vec2 here = vertex(polygon.verts[j]);
            const Vec2 before = Direction(here, vertex(polygon.verts[(j + polygon.vertCount - 1) % polygon.vertCount]));
            const Vec2 after = Direction(here, vertex(polygon.verts[(j + 1) % polygon.vertCount]));
            const float angle = std::acos(std::clamp(before.x * after.x + before.y * after.y, -1.0F, 1.0F));
            Corner& corner = found[polygon.verts[j]];
            corner.angle += angle;
            // This is the integral of the unit directions from before round to after, so the parts
            // of neighbouring polygons add up. Floor from 0 to 270 degrees gives (-1, 1), which
            // points to its middle at 135.
            corner.inward += Vec2{after.y - before.y, before.x - after.x};  // the middle of all directions between the two
            corner.polygon = mesh.getPolyRefBase(&tile) | static_cast<dtPolyRef>(i);
        }
    }
    constexpr float Half = std::numbers::pi_v<float>, Slack = 0.01F;
    for (std::size_t i = 0; i < found.size(); i++) {
        // A desk's corner leaves 270 degrees of floor and stays. A room's corner with 90, a point
        // on a straight wall with 180 and one amid the floor with 360 drop out; at a full turn the
        // directions also cancel, leaving no length to divide by.
        if (found[i].angle < Half + Slack || found[i].angle > 2 * Half - Slack) continue;
        FloorPlace corner{found[i].polygon, vertex(static_cast<int>(i)) + found[i].inward / found[i].inward.Length() * Clearance};
        const std::array<float, 3> point{corner.point.x, 0, corner.point.y}, extent{Clearance, 1, Clearance};
        // The moved point may lie in another polygon than the one noted, and rays must start in
        // the right one. With none nearby the reference becomes 0 and the corner is dropped.
        query.findNearestPoly(point.data(), extent.data(), &filter, &corner.polygon, nullptr);
        if (corner.polygon) corners.push_back(corner);
    }
}

void CornerWays::Connect() {
    const std::size_t count = corners.size();
    length.assign(count * count, Unreachable);
    onward.resize(count * count);
    for (std::size_t i = 0; i < count; i++)
        for (std::size_t j = 0; j < count; j++) {
            onward[i * count + j] = static_cast<unsigned>(j);
            if (i == j) length[i * count + j] = 0;
            else if (Sees(corners[i], corners[j].point)) length[i * count + j] = Distance(corners[i].point, corners[j].point);
        }
    // The corner in between has to be the outermost loop: after each round, the table holds the
    // best ways through the corners tried so far. Unreachable pairs stay so, as a sum with
    // infinity isn't below infinity.
    for (std::size_t via = 0; via < count; via++)
        for (std::size_t i = 0; i < count; i++)
            for (std::size_t j = 0; j < count; j++) {
                const float way = length[i * count + via] + length[via * count + j];
                if (way >= length[i * count + j]) continue;
                length[i * count + j] = way;
                // Takes the first step towards via, not via itself, since that way may have
                // corners of its own. If 0 sees 1 and 1 sees 2, but 0 doesn't see 2, the way from
                // 0 to 2 begins with 1.
                onward[i * count + j] = onward[i * count + via];
            }
}

bool CornerWays::Sees(const FloorPlace& from, Vec2 to) const {
    const std::array<float, 3> start{from.point.x, 0, from.point.y}, end{to.x, 0, to.y};
    float share = 0;
    std::array<float, 3> normal;
    int passed = 0;
    query.raycast(from.polygon, start.data(), end.data(), &filter, &share, normal.data(), nullptr, &passed, 0);
    // Detour reports a huge share if the ray meets no wall before its end.
    return share >= 1;
}

// A place on the very edge would see nothing along it.
FloorPlace CornerWays::StepInside(const FloorPlace& place) const {
    const dtMeshTile* tile = nullptr;
    const dtPoly* polygon = nullptr;
    // This call doesn't check the reference, so the place must have a valid polygon.
    query.getAttachedNavMesh()->getTileAndPolyByRefUnsafe(place.polygon, &tile, &polygon);
    Vec2 middle;
    for (int i = 0; i < polygon->vertCount; i++) middle += Vec2{tile->verts[3 * polygon->verts[i]], tile->verts[3 * polygon->verts[i] + 2]} / polygon->vertCount;
    const float distance = Distance(place.point, middle);
    constexpr float Small = 0.005F;
    // Detour's polygons are convex, so a step towards the middle stays inside. A point closer than
    // the step is left alone, which also avoids dividing by 0.
    return {place.polygon, distance > Small ? place.point + (middle - place.point) * (Small / distance) : place.point};
}

std::vector<float> CornerWays::DistancesFrom(const FloorPlace& place) const {
    std::vector<float> distances;
    for (const FloorPlace& corner : corners) distances.push_back(Sees(place, corner.point) ? Distance(place.point, corner.point) : Unreachable);
    return distances;
}

std::vector<Vec2> CornerWays::Find(const FloorPlace& start, const FloorPlace& end) const {
    const FloorPlace from = StepInside(start), to = StepInside(end);
    // The path gets the places as they were given; the shifted ones serve for looking only.
    if (Sees(from, to.point)) return {start.point, end.point};

    const std::vector<float> before = DistancesFrom(from), after = DistancesFrom(to);
    const std::size_t count = corners.size();
    float shortest = Unreachable;
    std::size_t first = 0, last = 0;
    for (std::size_t i = 0; i < count; i++) {
        // No way is shorter than its first leg. As the search starts at infinity, this also skips
        // corners that the start doesn't see.
        if (before[i] >= shortest) continue;
        for (std::size_t j = 0; j < count; j++) {
            const float way = before[i] + length[i * count + j] + after[j];
            if (way >= shortest) continue;
            shortest = way;
            first = i, last = j;
        }
    }
    if (shortest == Unreachable) return {};
    std::vector<Vec2> path{start.point};
    // Follows the table corner by corner and stops before the last, which is added below; if first
    // and last are the same, it appears once.
    for (std::size_t i = first; i != last; i = onward[i * count + last]) path.push_back(corners[i].point);
    path.push_back(corners[last].point);
    path.push_back(end.point);
    return path;
}
