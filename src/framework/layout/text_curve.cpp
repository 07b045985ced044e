/*
 * Measures the line from its outermost glyphs in each LateUpdate, then gives each glyph a
 * transform that follows the curve. Only bend is written, so the measured boxes stay as the layout
 * made them.
 */
#include "framework/layout/text_curve.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/text.h"

REGISTER(TextCurve);

// Each letter is lifted to the curve and turned along it, about the middle of its foot.
void TextCurve::LateUpdate() {
    std::vector<TextLayout::Glyph>& glyphs = GetComponent<Text>()->Layout().Glyphs();
    if (glyphs.empty()) return;
    const float left = std::ranges::min(glyphs, {}, [](const auto& glyph) { return glyph.box.x; }).box.x;
    const float right = std::ranges::max(glyphs, {}, [](const auto& glyph) { return glyph.box.Right(); }).box.Right();
    // At least 1, as the width is a divisor below.
    const float width = std::max(right - left, 1.0f);
    for (TextLayout::Glyph& glyph : glyphs) {
        constexpr float Step = 0.001f;
        const Vec2 foot{glyph.box.Center().x, glyph.pen.y};
        const float place = (foot.x - left) / width;
        const float height = VertexCurve.At(place) * CurveScale;
        const float rise = VertexCurve.At(place + Step) * CurveScale - height;
        const float degrees = std::atan2(rise, width * Step) * 180 / std::numbers::pi_v<float>;
        // The right factor acts first and brings the foot to the origin; otherwise the letter
        // would swing about the origin of the text.
        glyph.bend = Transform2D::From(foot + Vec2{0, height}, degrees, {1, 1}) * Transform2D::From(-foot, 0, {1, 1});
    }
}
