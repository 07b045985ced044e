#pragma once

#include "engine/core/component.h"
#include "engine/core/geometry.h"

// What is seen of the world, and where on the screen. The main view shows the hotel; over it, the interface's view
// shows all that lies under a canvas. One unit of a canvas is 0.01 of the world.
struct View {
    static constexpr float CanvasUnit = 0.01f;

    Vec2 center;
    float halfHeight = 5.4f;

    static View Main();       // of the main camera; at the origin if the scene has none
    static View Interface();  // at the origin, with the whole canvas on every screen

    Box Area() const;  // of the world

    // A viewport point goes from (0, 0) at the lower left to (1, 1); a screen point counts pixels from there.
    Vec2 WorldToViewport(Vec2 world) const;
    Vec2 ViewportToWorld(Vec2 viewport) const;
    Vec2 WorldToScreen(Vec2 world) const;
    Vec2 ScreenToWorld(Vec2 screen) const;
};

// Looks at the scene from where its object stands.
class Camera : public Component {
public:
    float orthographicSize = 5.4f;  // half of the height that it shows
    Color background = UsualBackground;
    static constexpr Color UsualBackground{0.42f, 0.29f, 0.37f, 1};  // of a scene without a camera as well

    float Aspect() const;
    View GetView() const;

    static Camera* Main();  // the first active one, or none

protected:
    void Enabled() override;
    void Disabled() override;

private:
    DESCRIBE(Camera, (Component), (orthographicSize, background))
};
