/*
 * Keeps an interface element over a point of the hotel by converting its position through the
 * viewport that both cameras share, rewriting it just on change.
 */
#include "gameplay/presentation/graphic_tag.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/camera.h"

REGISTER(GraphicTag);

Vec2 GraphicTag::PlaceOver(Vec2 world) {
    return View::Interface().ViewportToWorld(View::Main().WorldToViewport(world));
}

void GraphicTag::AdjustUIPosition() {
    if (!positionGrabbed) return;
    const Vec2 place = PlaceOver(positionGrabbed->Position());
    if (place != Object().Position()) Object().SetPosition(place);
}
