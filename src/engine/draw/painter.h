#pragma once

#include <memory>
#include <span>

#include "engine/core/geometry.h"

class Picture;
class TextLayout;

// How much of a picture shows.
struct Fill {
    enum class Way { Whole, FromLeft, Clockwise };  // clockwise from the top, as a clock's hand goes

    Way way = Way::Whole;
    float amount = 1;
};

enum class Blend { Over, Add, Multiply };

// Draws what a camera sees, one thing over the other.
// An `area` lies in a space of its own, y up, which `place` maps to the world.
class Painter {
public:
    void Draw(const Picture& picture, const Transform2D& place, const Box& area, Color tint = {}, Fill fill = {}, Blend blend = Blend::Over);
    // Its corners and edges keep their measure, as the picture's cuts say; `finest` is the most that one unit of its file may cover.
    // Filled from the left, it gets shorter instead of being cut off.
    void DrawStretched(const Picture& picture, const Transform2D& place, const Box& area, Color tint = {}, Fill fill = {}, float finest = 1);
    void Draw(const TextLayout& text, const Transform2D& place, Color tint = {});
    void FillBox(const Transform2D& place, const Box& area, Color color, Blend blend = Blend::Over);

    // Until PopClip nothing is drawn outside of the area, nor outside of those pushed before.
    void PushClip(const Transform2D& place, const Box& area);
    void PopClip();

    // What is drawn until EndGroup becomes one picture first, so that parts that overlap don't shine through each other.
    void BeginGroup(const Transform2D& place, const Box& area);
    void KeepInside(const Picture& shape, const Transform2D& place, const Box& area);  // cuts the group so far to a shape
    void EndGroup(Color tint = {});

    // Multiplies all that has been drawn with `outside`, but in soft round holes with `inside`.
    struct Hole {
        Transform2D place;
        Box area;
    };
    void Darken(Color outside, Color inside, std::span<const Hole> holes);

    const Box& View() const;       // what the camera sees of the world
    float PixelsPerUnit() const;   // of the world

    Painter();
    ~Painter();
    Painter(const Painter&) = delete;
    Painter& operator=(const Painter&) = delete;

private:
    friend class Drawing;
    struct Inside;
    std::unique_ptr<Inside> inside;
};
