#pragma once

#include "engine/core/ref.h"
#include "engine/draw/renderer.h"

class Picture;

// A picture that stands in the world, 100 units of its file to one of the world.
class SpriteRenderer : public Renderer {
public:
    static constexpr float PixelsPerUnit = 100;

    Ref<Picture> sprite;
    Color color;
    Vec2 pivot{0.5f, 0.5f};  // the point of the picture that lies on its object, from the lower left (0, 0) to (1, 1)
    bool flipX = false, flipY = false;
    float feet = 0;          // how far above its object's place it touches the floor

    void Draw(Painter& painter) override;
    float Feet() const override;
    Box Bounds() const;      // in its object's space

private:
    DESCRIBE(SpriteRenderer, (Renderer), (sprite, color, pivot, flipX, flipY, feet))
};

// Cuts the sprites below its object to the shape of a picture while it is on.
class SpriteMask : public Component {
public:
    Ref<Picture> sprite;
    Vec2 pivot{0.5f, 0.5f};

    Box Bounds() const;
    void Cut(Painter& painter) const;  // the group that is being drawn

private:
    DESCRIBE(SpriteMask, (Component), (sprite, pivot))
};
