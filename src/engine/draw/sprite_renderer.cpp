/*
 * Places pictures in their object's space by size and pivot, and hands them to the painter to be
 * drawn or to cut others.
 */
#include "engine/draw/sprite_renderer.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"

REGISTER(SpriteRenderer);
REGISTER(SpriteMask);

namespace {
Box BoundsOf(const Picture* picture, Vec2 pivot) {
    if (!picture) return {};
    const Vec2 size = picture->size / SpriteRenderer::PixelsPerUnit;
    // The pivot comes to lie at (0, 0): 200 x 100 pixels with pivot (0.5, 0) give a box from (-1,
    // 0), 2 wide and 1 high.
    return {-size.x * pivot.x, -size.y * pivot.y, size.x, size.y};
}
}  // namespace

float SpriteRenderer::Feet() const { return Object().Position().y + feet; }

Box SpriteRenderer::Bounds() const { return BoundsOf(sprite, pivot); }

void SpriteRenderer::Draw(Painter& painter) {
    if (!sprite || color.a <= 0) return;
    const Vec2 mirror{flipX ? -1.f : 1.f, flipY ? -1.f : 1.f};
    painter.Draw(*sprite, Object().WorldTransform() * Transform2D::From({}, 0, mirror), Bounds(), color);
}

Box SpriteMask::Bounds() const { return BoundsOf(sprite, pivot); }
void SpriteMask::Cut(Painter& painter) const { painter.KeepInside(*sprite, Object().WorldTransform(), Bounds()); }
