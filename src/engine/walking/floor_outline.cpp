#include "engine/walking/floor_outline.h"

#include <algorithm>
#include <cstdint>
#include <limits>

#include "engine/base/log.h"

namespace {

// Above 0 if c lies to the left of the way from a to b.
std::int64_t Side(GridPoint a, GridPoint b, GridPoint c) {
    return std::int64_t{b.x - a.x} * (c.y - a.y) - std::int64_t{b.y - a.y} * (c.x - a.x);
}

std::int64_t DistanceSquared(GridPoint a, GridPoint b) {
    const std::int64_t x = a.x - b.x, y = a.y - b.y;
    return x * x + y * y;
}

bool IsBetween(GridPoint a, GridPoint b, GridPoint c) {
    return std::min(a.x, b.x) <= c.x && c.x <= std::max(a.x, b.x) && std::min(a.y, b.y) <= c.y && c.y <= std::max(a.y, b.y);
}

// Whether two lines meet anywhere but in an end that they share.
bool Cross(GridPoint a, GridPoint b, GridPoint c, GridPoint d) {
    if (a == c || a == d || b == c || b == d) return false;
    const std::int64_t c1 = Side(a, b, c), d1 = Side(a, b, d), a1 = Side(c, d, a), b1 = Side(c, d, b);
    if (((c1 > 0) != (d1 > 0)) && ((a1 > 0) != (b1 > 0)) && c1 && d1 && a1 && b1) return true;
    return (!c1 && IsBetween(a, b, c)) || (!d1 && IsBetween(a, b, d)) || (!a1 && IsBetween(c, d, a)) || (!b1 && IsBetween(c, d, b));
}

bool Crosses(const GridOutline& outline, GridPoint a, GridPoint b) {
    for (std::size_t i = 0; i < outline.size(); i++)
        if (Cross(a, b, outline[i], outline[(i + 1) % outline.size()])) return true;
    return false;
}

// Whether the way from a corner of a clockwise outline to a point begins inside it. After the first cut, a corner may
// stand in the outline twice, and each time another side of it is inside.
bool LeadsInside(const GridOutline& outline, std::size_t corner, GridPoint point) {
    const GridPoint before = outline[(corner + outline.size() - 1) % outline.size()], here = outline[corner], after = outline[(corner + 1) % outline.size()];
    const bool fromBefore = Side(before, here, point) < 0, fromAfter = Side(here, after, point) < 0;
    return Side(before, here, after) < 0 ? fromBefore && fromAfter : fromBefore || fromAfter;
}

// Clockwise as seen with y up, or the other way round.
void Turn(GridOutline& outline, bool clockwise) {
    std::int64_t area = 0;
    for (std::size_t i = 0; i < outline.size(); i++) {
        const GridPoint a = outline[i], b = outline[(i + 1) % outline.size()];
        area += std::int64_t{a.x} * b.y - std::int64_t{b.x} * a.y;
    }
    if ((area < 0) != clockwise) std::reverse(outline.begin(), outline.end());
}

}  // namespace

GridOutline CutOpen(GridOutline floor, std::vector<GridOutline> holes) {
    Turn(floor, true);
    for (GridOutline& hole : holes) Turn(hole, false);
    while (!holes.empty()) {
        // The shortest cut from any hole that is left to the outline, through nothing.
        std::int64_t shortest = std::numeric_limits<std::int64_t>::max();
        std::size_t from = 0, hole = 0, to = 0;
        for (std::size_t h = 0; h < holes.size(); h++) {
            for (std::size_t i = 0; i < holes[h].size(); i++) {
                for (std::size_t j = 0; j < floor.size(); j++) {
                    const std::int64_t distance = DistanceSquared(holes[h][i], floor[j]);
                    if (distance >= shortest || !LeadsInside(floor, j, holes[h][i]) || Crosses(floor, holes[h][i], floor[j])) continue;
                    if (std::any_of(holes.begin(), holes.end(), [&](const GridOutline& one) { return Crosses(one, holes[h][i], floor[j]); })) continue;
                    shortest = distance;
                    hole = h, from = i, to = j;
                }
            }
        }
        if (shortest == std::numeric_limits<std::int64_t>::max()) {
            LogError("Something that stands on a walkable floor can't be cut out of it: it lies outside, or across an edge");
            break;
        }
        GridOutline& cut = holes[hole];
        std::rotate(cut.begin(), cut.begin() + from, cut.end());
        cut.push_back(cut.front());
        cut.push_back(floor[to]);
        floor.insert(floor.begin() + to + 1, cut.begin(), cut.end());
        holes.erase(holes.begin() + hole);
    }
    return floor;
}

void ShareCorners(std::vector<GridOutline>& outlines) {
    for (GridOutline& outline : outlines) {
        for (const GridOutline& other : outlines) {
            if (&other == &outline) continue;
            for (const GridPoint corner : other) {
                for (std::size_t i = 0; i < outline.size(); i++) {
                    const GridPoint a = outline[i], b = outline[(i + 1) % outline.size()];
                    // Less than a step of the grid beside the edge: the two were meant to touch.
                    const std::int64_t side = Side(a, b, corner);
                    if (corner == a || corner == b || !IsBetween(a, b, corner) || side * side > DistanceSquared(a, b)) continue;
                    outline.insert(outline.begin() + i + 1, corner);
                    break;
                }
            }
        }
    }
}
