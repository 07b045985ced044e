#include "engine/draw/sprite_renderer.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"

REGISTER(SpriteRenderer);
REGISTER(SpriteMask);

float SpriteRenderer::Feet() const { return Object().Position().y + feet; }

Box SpriteRenderer::Bounds() const {
    if (!sprite) return {};
    const Vec2 size = sprite->size / PixelsPerUnit;
    return {-size.x * pivot.x, -size.y * pivot.y, size.x, size.y};
}

void SpriteRenderer::Draw(Painter& painter) {
    if (!sprite || color.a <= 0) return;
    const Vec2 mirror{flipX ? -1.f : 1.f, flipY ? -1.f : 1.f};
    painter.Draw(*sprite, Object().WorldTransform() * Transform2D::From({}, 0, mirror), Bounds(), color);
}
