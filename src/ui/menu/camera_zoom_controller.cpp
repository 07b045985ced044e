/*
 * Picks the menu camera's offsets by the screen's aspect ratio once at the start, then applies
 * them in every update.
 */
#include "ui/menu/camera_zoom_controller.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/camera.h"

REGISTER(CameraZoomController::AspectSetting);
REGISTER(CameraZoomController::CameraSettings);
REGISTER(CameraZoomController);

const CameraZoomController::AspectSetting& CameraZoomController::CameraSettings::For(const ::Camera& camera) const {
    const float aspect = camera.Aspect();
    // Goes from wide to narrow, and the first limit reached wins: 16:9, about 1.78, takes
    // aspect_1_7, while 4:3 falls through to the last.
    if (aspect >= 1.9f) return aspect_2;
    if (aspect >= 1.7f) return aspect_1_7;
    if (aspect >= 1.5f) return aspect_1_5;
    return aspect_1_3;
}

Camera* CameraZoomController::Camera() const { return GetComponent<::Camera>(); }

void CameraZoomController::Start() {
    const AspectSetting& menu = MenuCameraSettings.For(*Camera());
    currentOrthoOffset = menu.orthographicOffset;
    currentOffsetByY = menu.offsetByY;
    currentOffsetByX = menu.offsetByX;
}

void CameraZoomController::Update() {
    Camera()->orthographicSize = orthographicBaseSize + currentOrthoOffset;
    // The offset of the size also raises the camera, so both change together.
    Object().SetLocalPosition({currentOffsetByX, currentOffsetByY + currentOrthoOffset});
}
