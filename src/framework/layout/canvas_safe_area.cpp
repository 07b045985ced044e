#include "framework/layout/canvas_safe_area.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/screen.h"
#include "engine/ui/rect_transform.h"

REGISTER(CanvasSafeArea);

void CanvasSafeArea::Wake() {
    const Box area = Screen::SafeArea();
    const Vec2 screen = Screen::Size();
    _panel->SetAnchors({area.x / screen.x, area.y / screen.y}, {area.Right() / screen.x, area.Top() / screen.y});

    // What lies side by side needs the width that it was designed for: where less is left, all of it becomes smaller.
    const float scale = _panel->Width() / RectTransform::ReferenceSize.x;
    if (scale >= 1) return;
    _panel->SetSize(_panel->Size() / scale);
    _panel->Object().SetLocalScale({scale, scale});
}
