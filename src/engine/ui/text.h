#pragma once

#include <string>

#include "engine/draw/text_layout.h"
#include "engine/ui/graphic.h"

// A text in its rectangle, in rich letters (see TextLayout). It gets smaller where it has too little room.
class Text : public Graphic {
public:
    const std::string& GetText() const { return text; }
    void SetText(std::string newText);  // from now on it follows no term
    // Shows the translation of a term such as "PlayWindowTab/Play", in whatever language is set.
    void SetKey(std::string term);
    const std::string& Key() const { return key; }
    // The term, and what stands there until it is translated.
    void SetTemplateText(std::string sample, std::string term);

    float size = 32;
    Color edge{0, 0, 0, 0};  // of the line around its letters; without opacity there is none
    TextStyle::Align align = TextStyle::Align::Center;
    TextStyle::VerticalAlign verticalAlign = TextStyle::VerticalAlign::Middle;
    bool wrap = true;
    bool rich = true;
    bool shrinks = true;

    // Its letters as they stand now, to be bent or coloured one by one until the text changes.
    TextLayout& Layout();
    // The link of the text under a point of the world, or an empty text.
    std::string LinkAt(Vec2 world);

    void Draw(Painter& painter, const Transform2D& place, Color tint) override;
    Vec2 PreferredSize(float width = 0) const override;

protected:
    void Enabled() override;
    void Disabled() override;

private:
    void Translate();
    TextStyle Style() const;

    std::string text, key;
    TextLayout layout;
    struct {
        std::string text;
        TextStyle style;
        Box box;
    } laidOut;  // what the layout was made for
    mutable struct {
        std::string text;
        TextStyle style;
        float width = -1;
        Vec2 size;
    } measured;  // fitters ask in each frame

    DESCRIBE(Text, (Graphic), (text, key, size, edge, align, verticalAlign, wrap, rich, shrinks, SetText, SetKey))
};
