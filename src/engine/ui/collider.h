/*
 * Finds out whether a point in the world lies on an object. The public functions speak of the
 * world, while derived shapes supply two answers in the object's own coordinates: a box around the
 * shape and an exact test of a point.
 */
#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/geometry.h"

// The shape in which a finger finds its object.
class Collider2D : public Component {
public:
    Vec2 offset;  // from its object's place

    bool Contains(Vec2 world) const;
    Box Bounds() const;  // in the world

    // Those that are on.
    static const std::vector<Collider2D*>& All();

protected:
    virtual Box LocalBounds() const = 0;
    virtual bool ContainsLocal(Vec2 point) const = 0;
    void Enabled() override;
    void Disabled() override;

    DESCRIBE(Collider2D, (Component), (offset))
};

class BoxCollider2D : public Collider2D {
public:
    Vec2 size{1, 1};

protected:
    // The offset marks the middle: offset (2, 0) with size (1, 1) starts at (1.5, -0.5).
    Box LocalBounds() const override { return {offset.x - size.x / 2, offset.y - size.y / 2, size.x, size.y}; }
    bool ContainsLocal(Vec2 point) const override { return LocalBounds().Contains(point); }

    DESCRIBE(BoxCollider2D, (Collider2D), (size))
};

class PolygonCollider2D : public Collider2D {
public:
    std::vector<Vec2> points;

protected:
    Box LocalBounds() const override;
    bool ContainsLocal(Vec2 point) const override;

    DESCRIBE(PolygonCollider2D, (Collider2D), (points))
};
