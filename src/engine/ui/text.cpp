/*
 * Keeps a string, optionally tied to a translation term, and lays it out in its rectangle when
 * drawn or asked for. While enabled it listens for changes of the language. Layouts and
 * measurements are kept with the input they were made from and compared on each call, so setters
 * and public fields need no notice of change.
 */
#include "engine/ui/text.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/painter.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"

REGISTER(Text);

void Text::SetText(std::string newText) {
    text = std::move(newText);
    key.clear();
}

void Text::SetKey(std::string term) {
    key = std::move(term);
    text = Localization::Get(key);
}

void Text::SetTemplateText(std::string sample, std::string term) {
    text = std::move(sample);
    key = std::move(term);
}

void Text::Enabled() {
    Localization::Changed().Add(Bind<&Text::Translate>(this));
    // The language may have changed while it wasn't listening.
    Translate();
}

void Text::Disabled() { Localization::Changed().Remove(Bind<&Text::Translate>(this)); }

void Text::Translate() {
    if (key.empty()) return;
    // A text with places for numbers keeps the sample of its template until somebody knows them.
    const std::string& translation = Localization::Get(key);
    if (!translation.empty() && translation.find("{0") == std::string::npos) text = translation;
}

TextStyle Text::Style() const {
    TextStyle style;
    style.size = size;
    style.color = color;
    style.edge = edge;
    style.align = align;
    style.verticalAlign = verticalAlign;
    style.wrap = wrap;
    style.rich = rich;
    return style;
}

TextLayout& Text::Layout() {
    const Box box = Object().Rect()->LocalBox();
    TextStyle style = Style();
    if (text == laidOut.text && style == laidOut.style && box == laidOut.box) return layout;
    // Remembers the style that was asked for, before the loop shrinks it. The shrunken one would
    // never match, and the text would be laid out anew on each call.
    laidOut = {text, style, box};

    layout.Set(text, style, box);
    const float smallest = size * 0.5f;
    const auto isTooLarge = [&] { return layout.Size().x > box.width + 0.5f || (layout.Lines() > 1 && layout.Size().y > box.height + 0.5f); };
    // Steps of 5% end just below half the size at the latest: from 32 to about 15.6 after 14
    // steps. A single line isn't shrunk for its height.
    while (shrinks && box.width > 0 && style.size > smallest && isTooLarge()) {
        style.size *= 0.95f;
        layout.Set(text, style, box);
    }
    return layout;
}

std::string Text::LinkAt(Vec2 world) {
    const Vec2 point = Object().WorldTransform().Inverse().Apply(world);
    for (const TextLayout::Glyph& glyph : Layout().Glyphs())
        if (glyph.link >= 0 && glyph.box.Contains(point)) return layout.Links()[glyph.link];
    return {};
}

void Text::Draw(Painter& painter, const Transform2D& place, Color tint) {
    if (text.empty()) return;
    const TextLayout& letters = Layout();
    if (edge.a <= 0 || tint.a >= 1) return painter.Draw(letters, place, tint);
    // The edge must not shine through the letters.
    const Box box = Object().Rect()->LocalBox();
    // Letters may stick out of their box, and the edge out of the letters. With a box 200 wide,
    // letters of 260 and size 32, half the group is 130 + 32 = 162.
    const Vec2 half{std::max(box.width, letters.Size().x) / 2 + size, std::max(box.height, letters.Size().y) / 2 + size};
    painter.BeginGroup(place, {box.Center().x - half.x, box.Center().y - half.y, half.x * 2, half.y * 2});
    painter.Draw(letters, place, tint.WithAlpha(1));
    // White, because the letters inside have already taken the tint's colour; only its opacity is
    // left to apply.
    painter.EndGroup({1, 1, 1, tint.a});
}

Vec2 Text::PreferredSize(float width) const {
    const TextStyle style = Style();
    if (measured.text != text || measured.style != style || measured.width != width) measured = {text, style, width, TextLayout::PreferredSize(text, style, width)};
    return measured.size;
}
