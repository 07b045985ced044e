/*
 * Gives an object with a graphic its rectangle, unless it has one already.
 */
#include "engine/ui/graphic.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/rect_transform.h"

REGISTER(Graphic);

void Graphic::Attached() {
    if (!Object().Rect()) Object().AddComponent<RectTransform>();
}
