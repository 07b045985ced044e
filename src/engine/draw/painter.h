#pragma once

#include <span>
#include <vector>

#include "engine/core/geometry.h"

class DrawTarget;
class Picture;
class TextLayout;
struct Piece;
struct Raster;
struct Shape;
struct View;

// How much of a picture shows.
struct Fill {
    enum class Way { Whole, FromLeft, Clockwise };  // clockwise from the top, as a clock's hand goes

    Way way = Way::Whole;
    float amount = 1;
};

enum class Blend { Over, Add, Multiply };  // covers what lies below, adds light to it, or darkens it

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

    // Lays a colour over all that has been drawn, as dark as its opacity, but only as dark as `inside` within soft round holes.
    struct Hole {
        Transform2D place;
        Box area;
    };
    void Darken(Color color, float inside, std::span<const Hole> holes);

    // While on, as at first, what stands upright lies on whole pixels and is crisp. Off for parts that swing together.
    void SetWholePixels(bool on) { wholePixels = on; }

    const Box& Area() const { return area; }               // what is seen of the world
    float PixelsPerUnit() const { return pixelsPerUnit; }  // of the world

    // Draws from now on what this view shows, onto a target of this size.
    Painter(DrawTarget& target, Vec2 size) : target(target), size(size) {}
    void Look(const View& view);

private:
    struct Sheet;

    Sheet Lay(const Transform2D& place, const Box& area) const;
    void Put(const Raster& raster, const Sheet& sheet, const Box& part, const Box& from, Color tint, Blend blend, const Shape* cut = nullptr);
    void PutLetter(const struct LetterLook& look, const Transform2D& local);
    void Emit(Piece& piece, const Shape& shape);
    Box Window() const { return clips.empty() ? Box{0, 0, size.x, size.y} : clips.back(); }  // what may be drawn on
    Box OnScreen(const Transform2D& place, const Box& area) const;

    DrawTarget& target;
    Vec2 size;
    Box area;
    float pixelsPerUnit = 1;
    Transform2D toScreen;      // from the world to pixels, counted from the upper left corner
    std::vector<Box> clips;    // on the screen; each lies within the one before
    bool wholePixels = true;
};
