/*
 * Sets the panel's anchors once, on waking, as shares of the screen: an area starting at 100 of
 * 2000 gives 0.05.
 */
#include "framework/layout/canvas_safe_area.h"

#include "engine/core/register.h"
#include "engine/draw/screen.h"
#include "engine/ui/rect_transform.h"

REGISTER(CanvasSafeArea);

void CanvasSafeArea::Wake() {
    const Box area = Screen::SafeArea();
    const Vec2 screen = Screen::Size();
    _panel->SetAnchors({area.x / screen.x, area.y / screen.y}, {area.Right() / screen.x, area.Top() / screen.y});
}
