/*
 * Widens a panel that is too narrow and scales it down by the same factor, so it fills the same
 * space: at 0.8 of the reference width, its size is divided by 0.8 and drawn at 0.8.
 */
#include "framework/layout/design_width.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/rect_transform.h"

REGISTER(DesignWidth);

void DesignWidth::Wake() {
    RectTransform& panel = *Object().Rect();
    const float scale = panel.Width() / RectTransform::ReferenceSize.x;
    if (scale >= 1) return;
    panel.SetSize(panel.Size() / scale);
    Object().SetLocalScale({scale, scale});
}
