/*
 * Turns the camera that is on into a View, and converts points between world, viewport and screen
 * through the box that Area computes. That box is worked out anew from the screen's aspect at each
 * call, so nothing here needs an update after a resize. Cameras join a shared list when enabled
 * and leave it when disabled, and the main one is read from it.
 */
#include "engine/draw/camera.h"

#include <algorithm>
#include <vector>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/screen.h"

REGISTER(Camera);

namespace {
// Those that are on, in the order in which they were switched on.
std::vector<Camera*>& Active() {
    static std::vector<Camera*> cameras;
    return cameras;
}
}  // namespace

View View::Main() {
    const Camera* camera = Camera::Main();
    return camera ? camera->GetView() : View{};
}

// A canvas 1080 units high gives a half height of 1080 / 2 * 0.01 = 5.4.
View View::Interface() { return {{0, 0}, Screen::CanvasSize().y / 2 * CanvasUnit}; }

Box View::Area() const {
    const Vec2 half{halfHeight * Screen::Aspect(), halfHeight};
    return {center.x - half.x, center.y - half.y, half.x * 2, half.y * 2};
}

Vec2 View::WorldToViewport(Vec2 world) const {
    const Box area = Area();
    return {(world.x - area.x) / area.width, (world.y - area.y) / area.height};
}
Vec2 View::ViewportToWorld(Vec2 viewport) const {
    const Box area = Area();
    return {area.x + viewport.x * area.width, area.y + viewport.y * area.height};
}
Vec2 View::WorldToScreen(Vec2 world) const { return WorldToViewport(world) * Screen::Size(); }
Vec2 View::ScreenToWorld(Vec2 screen) const { return ViewportToWorld({screen.x / Screen::Size().x, screen.y / Screen::Size().y}); }

float Camera::Aspect() const { return Screen::Aspect(); }
View Camera::GetView() const { return {Object().Position(), orthographicSize}; }
Camera* Camera::Main() { return Active().empty() ? nullptr : Active().front(); }

// A camera that is switched off and on again goes behind those that stayed on.
void Camera::Enabled() { Active().push_back(this); }
void Camera::Disabled() { std::erase(Active(), this); }
