#pragma once

#include "engine/core/component.h"

class Camera;

// Keeps the hotel's camera at its size and place, which differ by the shape of the screen. That may change at any time.
class CameraZoomController : public Component {
public:
    struct AspectSetting {
        float orthographicOffset = 0;  // added to the size
        float offsetByY = 0, offsetByX = 0;

        DESCRIBE(AspectSetting, (), (orthographicOffset, offsetByY, offsetByX))
    };

    // One view of the hotel, by the least width that a screen has for its height: 1.9, 1.7, 1.5, or less.
    struct CameraSettings {
        AspectSetting aspect_2, aspect_1_7, aspect_1_5, aspect_1_3;

        const AspectSetting& For(const ::Camera& camera) const;
        float GetCurrentOrthographicOffset(const ::Camera& camera) const { return For(camera).orthographicOffset; }
        float GetCurrentYOffset(const ::Camera& camera) const { return For(camera).offsetByY; }
        float GetCurrentXOffset(const ::Camera& camera) const { return For(camera).offsetByX; }

        DESCRIBE(CameraSettings, (), (aspect_2, aspect_1_7, aspect_1_5, aspect_1_3))
    };

    float orthographicBaseSize = 7.5f;
    CameraSettings MenuCameraSettings, DecorationCameraSettings, GameCameraSettings;

    // Where it is now. Whoever moves the camera writes here.
    float currentOrthoOffset = 0, currentOffsetByY = 0, currentOffsetByX = 0;

    ::Camera* Camera() const;
    void SetView(const CameraSettings& view);  // whoever calls it moves the camera there
    void ShowView();                           // the camera is there

protected:
    void Start() override;
    void Update() override;

private:
    const CameraSettings* _view = &MenuCameraSettings;
    const AspectSetting* _fitting = nullptr;  // what the view says of this shape of screen

    DESCRIBE(CameraZoomController, (Component), (orthographicBaseSize, MenuCameraSettings, DecorationCameraSettings, GameCameraSettings))
};
