#pragma once

#include "engine/core/component.h"
#include "engine/motion/tween.h"
#include "ui/hud/camera_zoom_controller.h"

// Moves the camera between the menu, the level and the decoration. Nobody moves in the hotel unless a level is shown.
class CameraAnimationController : public Component {
public:
    Ref<CameraZoomController> _zoomer;
    float zoomInTime = 1, zoomOutTime = 1;  // seconds

    Camera* GetMainCamera() const { return _zoomer->Camera(); }

    // Not yet started.
    Sequence PlayZoomFromMenuToDecoration();
    Sequence PlayZoomFromDecorationToMenu();
    Sequence PlayZoomFromMenuToGame();
    Sequence PlayZoomFromGameToMenu();

    void HideElements(bool state);  // freezes the hotel's people, rooms and pets, or wakes them

protected:
    void Start() override;

private:
    Sequence Zoom(const CameraZoomController::CameraSettings& target, float seconds, bool hideElements);

    DESCRIBE(CameraAnimationController, (Component), (_zoomer, zoomInTime, zoomOutTime, HideElements))
};
