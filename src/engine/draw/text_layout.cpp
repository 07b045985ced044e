#include "engine/draw/text_layout.h"

#include "engine/draw/picture.h"

void TextLayout::Set(std::string_view newText, const TextStyle& newStyle, const Box& newArea) {
    text = newText;
    style = newStyle;
    area = newArea;
    size = {static_cast<float>(text.size()) * style.size * 0.55f, style.size * 1.16f};
}

std::string TextLayout::PlainText() const { return text; }

Vec2 TextLayout::PreferredSize(std::string_view text, const TextStyle& style, float) {
    TextLayout layout;
    layout.Set(text, style, {});
    return layout.Size();
}
