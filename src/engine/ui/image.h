#pragma once

#include "engine/core/ref.h"
#include "engine/draw/painter.h"
#include "engine/ui/graphic.h"

class Picture;

// A picture in its rectangle: stretched by its cuts, or whole.
class Image : public Graphic {
public:
    Ref<Picture> sprite;      // none: shows nothing
    float fillAmount = 1;     // how much of it shows, from the left
    bool round = false;       // clockwise from the top instead
    bool keepsShape = false;  // as large as fits into the rectangle, instead of stretched over it
    float finest = 1;         // the most that corners and edges may grow
    Color materialColor;      // tints it in addition to its colour
    Blend blend = Blend::Over;

    void SetSprite(const std::string& path);  // "art/interface/icons/gold"; empty for none
    void SetNativeSize();                     // its rectangle gets the picture's own size

    // Another picture for as long as something lasts, such as a press; none ends it.
    void ShowInstead(Picture* picture);

    void Draw(Painter& painter, const Transform2D& place, Color tint) override;
    Vec2 PreferredSize(float width = 0) const override;

private:
    Ref<Picture> instead;

    DESCRIBE(Image, (Graphic), (sprite, fillAmount, round, keepsShape, finest, materialColor, SetSprite, SetNativeSize))
};
