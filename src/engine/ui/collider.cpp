/*
 * Answers whether a world point lies in a collider and how far the collider reaches. Points are
 * taken into the object's local space, where the shape tests itself; bounds go the other way, from
 * local to world. Enabled colliders are kept in one shared list.
 */
#include "engine/ui/collider.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/draw_target.h"

REGISTER(Collider2D);
REGISTER(BoxCollider2D);
REGISTER(PolygonCollider2D);

namespace {

std::vector<Collider2D*>& Active() {
    static std::vector<Collider2D*> colliders;
    return colliders;
}

}  // namespace

// This is the live list: switching a collider on or off while looping over it invalidates the
// loop.
const std::vector<Collider2D*>& Collider2D::All() { return Active(); }
void Collider2D::Enabled() { Active().push_back(this); }
void Collider2D::Disabled() { std::erase(Active(), this); }

bool Collider2D::Contains(Vec2 world) const {
    const Transform2D& place = Object().WorldTransform();
    // A zero determinant means that the transform has no inverse.
    if (place.a * place.d == place.b * place.c) return false;  // scaled to nothing
    return ContainsLocal(place.Inverse().Apply(world));
}

Box Collider2D::Bounds() const { return Shape::Of(LocalBounds()).Moved(Object().WorldTransform()).Bounds(); }

Box PolygonCollider2D::LocalBounds() const {
    if (points.empty()) return {offset.x, offset.y, 0, 0};
    const auto [left, right] = std::minmax_element(points.begin(), points.end(), [](Vec2 a, Vec2 b) { return a.x < b.x; });
    const auto [low, high] = std::minmax_element(points.begin(), points.end(), [](Vec2 a, Vec2 b) { return a.y < b.y; });
    return {offset.x + left->x, offset.y + low->y, right->x - left->x, high->y - low->y};
}

bool PolygonCollider2D::ContainsLocal(Vec2 point) const {
    // Inside, a line to the right crosses the outline an odd number of times.
    point -= offset;
    bool inside = false;
    for (std::size_t i = 0; i < points.size(); i++) {
        const Vec2 a = points[i], b = points[(i + 1) % points.size()];
        // The first test also skips level edges, so the division is never by zero. In a square
        // from 0 to 2, the point (1, 1) crosses only the edge at x = 2 and is inside; (-1, 1)
        // crosses two and is outside.
        if ((a.y > point.y) != (b.y > point.y) && point.x < a.x + (b.x - a.x) * (point.y - a.y) / (b.y - a.y)) inside = !inside;
    }
    return inside;
}
