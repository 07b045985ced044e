/*
 * Picks the settings of a view by the camera's aspect and applies the current offsets to the
 * camera in each Update. SetView only names the view, so that a tween can move the offsets there;
 * ShowView puts them there at once.
 */
#include "ui/hud/camera_zoom_controller.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/camera.h"
#include "framework/core/log.h"

REGISTER(CameraZoomController::AspectSetting);
REGISTER(CameraZoomController::CameraSettings);
REGISTER(CameraZoomController);

namespace {

// Screens that are at least so wide for their height.
struct Shape {
    float aspect;
    const char* name;  // in the log
    CameraZoomController::AspectSetting CameraZoomController::CameraSettings::*view;
};
using Views = CameraZoomController::CameraSettings;
// Widest first, because the first match wins: 1920 by 1080 is about 1.78, fails 1.9 and takes the
// 1.7 row. The 0 at the end catches the rest, so the search finds a row.
constexpr Shape Shapes[] = {
    {1.9f, "18:9", &Views::aspect_2}, {1.7f, "16:9", &Views::aspect_1_7}, {1.5f, "3:2", &Views::aspect_1_5}, {0, "4:3", &Views::aspect_1_3}};

const Shape& ShapeOf(const Camera& camera) {
    return *std::ranges::find_if(Shapes, [&](const Shape& shape) { return camera.Aspect() >= shape.aspect; });
}

}  // namespace

const CameraZoomController::AspectSetting& CameraZoomController::CameraSettings::For(const ::Camera& camera) const { return this->*ShapeOf(camera).view; }

Camera* CameraZoomController::Camera() const { return GetComponent<::Camera>(); }

void CameraZoomController::Start() {
    Log::Info(this, ShapeOf(*Camera()).name);
    ShowView();
}

void CameraZoomController::SetView(const CameraSettings& view) {
    _view = &view;
    // With the fitting settings already noted, Update sees no change and leaves the offsets to the
    // tween.
    _fitting = &view.For(*Camera());
}

void CameraZoomController::ShowView() {
    _fitting = &_view->For(*Camera());
    currentOrthoOffset = _fitting->orthographicOffset;
    currentOffsetByY = _fitting->offsetByY;
    currentOffsetByX = _fitting->offsetByX;
}

void CameraZoomController::Update() {
    // Each shape has its own settings object, so a different address means that the screen has
    // changed shape.
    if (&_view->For(*Camera()) != _fitting) ShowView();
    // At an aspect of 1 this is 1.33, and a size of 7.5 becomes 10; from 4:3 upwards it stays 1.
    const float narrower = std::max(4.f / 3 / Camera()->Aspect(), 1.f);  // than any of the views: the hotel gets smaller
    Camera()->orthographicSize = (orthographicBaseSize + currentOrthoOffset) * narrower;
    Object().SetLocalPosition({currentOffsetByX, currentOffsetByY + currentOrthoOffset});
}
