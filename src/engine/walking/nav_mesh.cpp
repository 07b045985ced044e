/*
 * Turns the walkable floors of the scene into one Detour mesh and answers path, projection and
 * edge queries on it. The first query builds it: outlines go onto a whole-number grid, holes are
 * cut open, Recast splits the result into convex polygons and Detour makes them searchable. The
 * mesh stays in one static slot until Forget empties it, so a reference from Get must not be kept
 * beyond that. Queries turn an area mask into a filter, move their points onto polygons and search
 * from there; without a usable floor they come back empty.
 */
#include "engine/walking/nav_mesh.h"

#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <DetourNavMeshQuery.h>
#include <Recast.h>
#include <RecastAlloc.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <map>
#include <memory>

#include "engine/base/log.h"
#include "engine/core/frame.h"
#include "engine/core/scenes.h"
#include "engine/walking/corner_ways.h"
#include "engine/walking/floor_outline.h"
#include "engine/walking/walkable_floor.h"

namespace {

constexpr float Step = 0.01F;  // of the grid, in world units
constexpr float Reach = 50;    // a point may lie so far beside the floor and still have a way
constexpr int MaxPolygons = 512, MaxCorners = 128;

// The library's floor lies in x and z, and its height is y.
using Point = std::array<float, 3>;
Point Down(Vec2 p) { return {p.x, 0, p.y}; }
Vec2 Up(const float* p) { return {p[0], p[2]}; }

struct Mesh {
    // A name's index here decides its bit, so the order must not change once flags have been given
    // out.
    std::vector<std::string> areas;  // by the bit of their mask
    // Declared before the query, which keeps a pointer to it, so that it is destroyed after the
    // query.
    std::unique_ptr<dtNavMesh, decltype(&dtFreeNavMesh)> polygons{nullptr, dtFreeNavMesh};
    std::unique_ptr<dtNavMeshQuery, decltype(&dtFreeNavMeshQuery)> query{nullptr, dtFreeNavMeshQuery};
    // Filled by FindPath, one entry for each mask that was asked for, and dropped together with
    // the mesh.
    std::map<AreaMask, CornerWays> ways;
};
std::unique_ptr<Mesh>& Current() {
    static std::unique_ptr<Mesh> current;
    return current;
}
[[maybe_unused]] const bool resets = Frame::OnReset(NavMesh::Forget);

std::vector<Vec2> InWorld(const WalkableFloor& floor, std::vector<Vec2> outline) {
    for (Vec2& corner : outline) corner = floor.Object().WorldTransform().Apply(corner);
    return outline;
}

// Those beyond the sixteenth area share its bit.
AreaMask Bit(std::ptrdiff_t area) { return static_cast<AreaMask>(1 << std::min<std::ptrdiff_t>(area, 15)); }

// The outlines of all floors on one grid, and where the grid begins.
struct Outlines {
    std::vector<GridOutline> outlines;
    std::vector<AreaMask> flags;
    Vec2 origin, end;
};

Outlines Gather(const std::vector<WalkableFloor*>& floors, std::vector<std::string>& areas) {
    Outlines all;
    all.origin = {std::numeric_limits<float>::max(), std::numeric_limits<float>::max()};
    // The box starts inside out, so the first corner sets both of its ends.
    all.end = -all.origin;
    for (const WalkableFloor* floor : floors)
        for (const Vec2 corner : InWorld(*floor, floor->floor)) {
            all.origin = {std::min(all.origin.x, corner.x), std::min(all.origin.y, corner.y)};
            all.end = {std::max(all.end.x, corner.x), std::max(all.end.y, corner.y)};
        }
    // Counts in steps from the origin, rounded to the nearest: with the origin at x = -3, a corner
    // at x = 1.25 becomes 425.
    const auto onGrid = [&](const std::vector<Vec2>& outline) {
        GridOutline corners;
        for (const Vec2 corner : outline)
            corners.push_back({static_cast<int>(std::lround((corner.x - all.origin.x) / Step)), static_cast<int>(std::lround((corner.y - all.origin.y) / Step))});
        return corners;
    };
    for (const WalkableFloor* floor : floors) {
        std::vector<GridOutline> holes;
        for (const auto& [what, hole] : floor->holes) holes.push_back(onGrid(InWorld(*floor, hole)));
        all.outlines.push_back(CutOpen(onGrid(InWorld(*floor, floor->floor)), std::move(holes)));
        // The first floor with a new name adds it to the list; later floors of that name find it
        // and get the same bit.
        auto area = std::find(areas.begin(), areas.end(), floor->area);
        if (area == areas.end()) area = areas.insert(areas.end(), floor->area);
        all.flags.push_back(Bit(area - areas.begin()));
    }
    // Has to wait until every outline is on the grid, since a corner of the last floor may lie on
    // an edge of the first.
    ShareCorners(all.outlines);
    return all;
}

// Cuts the outlines into connected convex polygons.
bool BuildPolygons(const Outlines& all, rcPolyMesh& mesh) {
    rcContourSet contours;
    // Recast releases contours and their corners with rcFree, so both must come from rcAlloc.
    contours.conts = static_cast<rcContour*>(rcAlloc(sizeof(rcContour) * all.outlines.size(), RC_ALLOC_PERM));
    contours.cs = contours.ch = Step;
    for (const GridOutline& outline : all.outlines) {
        rcContour& contour = contours.conts[contours.nconts];
        // The memory from rcAlloc is raw; clearing the contour leaves null in the pointers that
        // aren't set below.
        contour = {};
        contour.nverts = static_cast<int>(outline.size());
        contour.verts = static_cast<int*>(rcAlloc(sizeof(int) * 4 * outline.size(), RC_ALLOC_PERM));
        // The count goes up first, so outlines are numbered from 1. Recast copies this number to
        // each polygon cut from the outline, which is how Build finds the polygon's flags again.
        contour.reg = contour.area = static_cast<unsigned char>(++contours.nconts);
        for (std::size_t i = 0; i < outline.size(); i++) {
            int* corner = contour.verts + 4 * i;
            // Four numbers for each corner: x, height, z and Recast's flags, none of which are
            // set.
            corner[0] = outline[i].x, corner[1] = 0, corner[2] = outline[i].y, corner[3] = 0;
        }
    }
    rcContext context(false);
    return rcBuildPolyMesh(&context, contours, DT_VERTS_PER_POLYGON, mesh) && mesh.npolys > 0;
}

// If there is no floor, or a step fails that is checked here, the mesh comes back without a query
// object. Get keeps it all the same, so the attempt isn't repeated with every question, only after
// Forget.
std::unique_ptr<Mesh> Build() {
    auto result = std::make_unique<Mesh>();
    std::vector<WalkableFloor*> floors = Scenes::FindAll<WalkableFloor>();
    // Fewer than three corners enclose nothing.
    std::erase_if(floors, [](const WalkableFloor* floor) { return !floor->IsActiveAndEnabled() || floor->floor.size() < 3; });
    if (floors.empty()) return result;

    const Outlines all = Gather(floors, result->areas);
    rcPolyMesh mesh;
    if (!BuildPolygons(all, mesh)) {
        LogError("The walkable floor of " + floors[0]->Object().Path() + " can't be divided: do its edges cross?");
        return result;
    }
    // Outline numbers start at 1 and the flags at 0: a polygon of area 3 takes flags[2].
    for (int i = 0; i < mesh.npolys; i++) mesh.flags[i] = all.flags[mesh.areas[i] - 1];

    dtNavMeshCreateParams parameters{};
    parameters.verts = mesh.verts;
    parameters.vertCount = mesh.nverts;
    parameters.polys = mesh.polys;
    parameters.polyFlags = mesh.flags;
    parameters.polyAreas = mesh.areas;
    parameters.polyCount = mesh.npolys;
    parameters.nvp = mesh.nvp;
    // The floor lies at height 0, so the box reaches one unit below and above it.
    parameters.bmin[0] = all.origin.x, parameters.bmin[1] = -1, parameters.bmin[2] = all.origin.y;
    parameters.bmax[0] = all.end.x, parameters.bmax[1] = 1, parameters.bmax[2] = all.end.y;
    parameters.walkableHeight = parameters.walkableClimb = 1;
    parameters.cs = parameters.ch = Step;
    parameters.buildBvTree = true;
    unsigned char* data = nullptr;
    int size = 0;
    if (!dtCreateNavMeshData(&parameters, &data, &size)) return result;
    result->polygons.reset(dtAllocNavMesh());
    // With this flag the data belongs to the mesh, which frees it; it must not be freed here as
    // well.
    result->polygons->init(data, size, DT_TILE_FREE_DATA);
    result->query.reset(dtAllocNavMeshQuery());
    result->query->init(result->polygons.get(), MaxPolygons);
    return result;
}

Mesh& Get() {
    if (!Current()) Current() = Build();
    return *Current();
}

dtQueryFilter FilterFor(AreaMask areas) {
    dtQueryFilter filter;
    // A polygon passes if it shares at least one bit with the mask, so mask 0 lets none pass.
    filter.setIncludeFlags(areas);
    return filter;
}

// The nearest place on the floor, if there is one within the distance.
FloorPlace FindPlace(const Mesh& mesh, Vec2 near, float distance, const dtQueryFilter& filter) {
    if (!mesh.query) return {};
    // The extent is half the size of a box, whose corners are farther away than the distance: for
    // 2, a place 2 off in both directions is about 2.83 away. The check below turns such places
    // down. Without a polygon the point means nothing, so callers look at the polygon first.
    const Point from = Down(near), extent{distance, 1, distance};
    FloorPlace place;
    Point point{};
    mesh.query->findNearestPoly(from.data(), extent.data(), &filter, &place.polygon, point.data());
    place.point = Up(point.data());
    if (Distance(near, place.point) > distance) place.polygon = 0;
    return place;
}

bool IsOver(const Mesh& mesh, FloorPolygon polygon, Vec2 point, const dtQueryFilter& filter) {
    // The polygon may have been remembered from a mesh that is gone or under another mask. It has
    // to exist in this mesh and pass the filter before its shape is looked at.
    if (!polygon || !mesh.query || !mesh.query->isValidPolyRef(polygon, &filter)) return false;
    Point nearest;
    bool isOver = false;
    mesh.query->closestPointOnPoly(polygon, Down(point).data(), nearest.data(), &isOver);
    return isOver;
}

// The way to the place that is nearest to one that can't be reached.
std::vector<Vec2> FindPartOfPath(const Mesh& mesh, const FloorPlace& start, const FloorPlace& end, const dtQueryFilter& filter) {
    const Point from = Down(start.point), to = Down(end.point);
    std::array<dtPolyRef, MaxPolygons> polygons;
    int polygonCount = 0;
    // If the end can't be reached, Detour still gives the polygons that lead to the one nearest to
    // it.
    mesh.query->findPath(start.polygon, end.polygon, from.data(), to.data(), &filter, polygons.data(), &polygonCount, MaxPolygons);
    if (polygonCount == 0) return {};
    Point nearest;
    // The last polygon may not be the one that holds the end, so the goal moves to the closest
    // point on it.
    mesh.query->closestPointOnPoly(polygons[polygonCount - 1], to.data(), nearest.data(), nullptr);
    std::array<float, 3 * MaxCorners> corners;
    int cornerCount = 0;
    mesh.query->findStraightPath(from.data(), nearest.data(), polygons.data(), polygonCount, corners.data(), nullptr, nullptr, &cornerCount, MaxCorners);
    std::vector<Vec2> path;
    for (int i = 0; i < cornerCount; i++) path.push_back(Up(&corners[3 * i]));
    return path;
}

}  // namespace

void NavMesh::Forget() { Current().reset(); }

AreaMask NavMesh::MaskOf(std::string_view area) {
    const std::vector<std::string>& areas = Get().areas;
    const auto found = std::find(areas.begin(), areas.end(), area);
    // The third area gives 1 << 2 = 4. From the sixteenth on they share a bit, so a mask for one
    // of them admits the others too.
    return found == areas.end() ? AreaMask{0} : Bit(found - areas.begin());
}

std::vector<Vec2> NavMesh::FindPath(Vec2 from, Vec2 to, AreaMask areas) {
    Mesh& mesh = Get();
    const dtQueryFilter filter = FilterFor(areas);
    const FloorPlace start = FindPlace(mesh, from, Reach, filter), end = FindPlace(mesh, to, Reach, filter);
    if (!start.polygon || !end.polygon) return {};
    // Both points can fall on the same spot, for instance when the target is off the floor behind
    // the character.
    if (Distance(start.point, end.point) < Step) return {end.point};
    // The mesh and query pointers are set by now, since a polygon was found. The ways are made at
    // the first path for this mask and reused after that.
    const CornerWays& ways = mesh.ways.try_emplace(areas, *mesh.polygons, *mesh.query, filter).first->second;
    std::vector<Vec2> path = ways.Find(start, end);
    // No way between the corners means falling back to Detour's search, which can lead part of the
    // way.
    return path.empty() ? FindPartOfPath(mesh, start, end, filter) : path;
}

std::optional<Vec2> NavMesh::Project(Vec2 point, float distance, AreaMask areas, FloorPolygon* last) {
    const Mesh& mesh = Get();
    const dtQueryFilter filter = FilterFor(areas);
    // Still over the remembered polygon: the point is on the floor as it is, and no search is
    // needed.
    if (last && IsOver(mesh, *last, point, filter)) return point;
    const FloorPlace place = FindPlace(mesh, point, distance, filter);
    // Stores 0 when nothing is near, which makes the next call search again.
    if (last) *last = place.polygon;
    return place.polygon ? std::optional(place.point) : std::nullopt;
}

std::optional<float> NavMesh::DistanceToEdge(Vec2 point, std::string_view area) {
    const Mesh& mesh = Get();
    // An unknown name gives mask 0, so no place is found and the answer is none.
    const dtQueryFilter filter = FilterFor(MaskOf(area));
    const FloorPlace place = FindPlace(mesh, point, Reach, filter);
    if (!place.polygon) return std::nullopt;
    // Up to one grid step beside the floor still counts as on it and is measured from inside.
    if (const float outside = Distance(point, place.point); outside > Step) return outside;
    float inside = 0;
    Point center = Down(place.point), edge, normal;
    // The filter admits only this area's bit, so a border with a floor of another bit counts as a
    // wall too. The search ends at Reach: 3 units inside gives -3, and the result doesn't go below
    // -50.
    mesh.query->findDistanceToWall(place.polygon, center.data(), Reach, &filter, &inside, edge.data(), normal.data());
    return -inside;
}
