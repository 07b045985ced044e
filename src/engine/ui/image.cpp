/*
 * Draws a picture, or a part of it, into its object's rectangle. Draw prefers the picture from
 * ShowInstead to the sprite, then settles area, fill and colour. The preferred and native sizes
 * come from the sprite alone, so a passing picture doesn't move the layout.
 */
#include "engine/ui/image.h"

#include <algorithm>

#include "engine/core/asset.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/ui/rect_transform.h"

REGISTER(Image);

namespace {

// The largest box of a shape that fits into another one, in its middle.
Box Fitted(Vec2 shape, const Box& box) {
    // The smaller factor keeps both sides inside: 200 x 100 in a box of 100 x 100 is scaled by 0.5
    // to 100 x 50.
    const float scale = std::min(box.width / shape.x, box.height / shape.y);
    const Vec2 size = shape * scale;
    return {box.Center().x - size.x / 2, box.Center().y - size.y / 2, size.x, size.y};
}

}  // namespace

void Image::SetSprite(const std::string& path) {
    sprite = path.empty() ? nullptr : Assets::Load<Picture>(path);
    // An empty path clears the sprite; one that loads nothing is an error.
    if (!path.empty() && !sprite) throw DataError("there is no picture " + path);
}

void Image::SetNativeSize() {
    if (sprite) Object().Rect()->SetSize(sprite->size);
}

void Image::ShowInstead(Picture* picture) { instead = picture; }

void Image::Draw(Painter& painter, const Transform2D& place, Color tint) {
    const Picture* picture = instead ? instead : sprite;
    if (!picture || fillAmount <= 0) return;
    const Box whole = Object().Rect()->LocalBox();
    const Box area = keepsShape ? Fitted(picture->size, whole) : whole;
    // From 1 upwards the whole picture shows, whether `round` is set or not.
    const Fill fill{fillAmount >= 1 ? Fill::Way::Whole : round ? Fill::Way::Clockwise : Fill::Way::FromLeft, std::min(fillAmount, 1.f)};
    const Color shown = color * materialColor * tint;
    if (picture->cuts == Picture::Cuts{}) painter.Draw(*picture, place, area, shown, fill, blend);
    else painter.DrawStretched(*picture, place, area, shown, fill, finest);
}

Vec2 Image::PreferredSize(float) const { return sprite ? sprite->size : Vec2{}; }
