#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/geometry.h"
#include "engine/core/ref.h"

class Picture;

// How a text looks, in units of the space that it stands in.
struct TextStyle {
    enum class Align { Left, Center, Right };
    enum class VerticalAlign { Top, Middle, Bottom };

    float size = 32;             // of its letters; lines are 1.16 times as high
    Color color;
    Color edge{0, 0, 0, 0};      // of the line around each letter; without opacity there is none
    Align align = Align::Center;
    VerticalAlign verticalAlign = VerticalAlign::Middle;
    bool wrap = true;            // breaks lines that are wider than the area
    bool rich = true;            // reads the marks below
    bool operator==(const TextStyle&) const = default;

    DESCRIBE_NESTED_ENUM(Align, Left, Center, Right)
    DESCRIBE_NESTED_ENUM(VerticalAlign, Top, Middle, Bottom)
};

// A text laid out in an area, y up. Marks in it: <color=#F2705B> or <color=red>, </color>, <size=40> or <size=120%>,
// </size>, <sprite name="clock"> or <clock> for an icon, <nbsp> for a blank that doesn't break, <br>,
// <link="https://..."> and </link>, <b> and <i> with their ends, which change nothing. Other marks show as they stand.
class TextLayout {
public:
    struct Glyph {
        char32_t letter = 0;        // 0 for an icon
        int source = 0;             // the first byte of the text that it stands for
        int line = 0;
        Box box;                    // from the line's lower end to its upper one
        Color color;
        float size = 0;
        Vec2 pen;                   // where it stands on its line
        int font = 0;               // below 0 for an icon, and for a blank
        std::uint32_t index = 0;    // the font's number for its form
        Ref<Picture> icon;
        Transform2D bend;           // moves it from where it stands, as a bent text does
        int link = -1;              // into Links()
    };

    // Lays it out anew; nothing happens if all is as before.
    void Set(std::string_view text, const TextStyle& style, const Box& area);

    const std::vector<Glyph>& Glyphs() const { return glyphs; }
    std::vector<Glyph>& Glyphs() { return glyphs; }  // to bend or colour them one by one, until the next Set
    const std::vector<std::string>& Links() const { return links; }
    const TextStyle& Style() const { return style; }
    const std::string& Text() const { return text; }
    int Lines() const { return lines; }
    Vec2 Size() const { return size; }  // what it needs, which may be more than its area
    std::string PlainText() const;      // without marks

    // What a text needs if it may be so wide; 0 means as wide as it likes.
    static Vec2 PreferredSize(std::string_view text, const TextStyle& style, float width = 0);

private:
    friend class Painter;

    std::string text;
    TextStyle style;
    Box area;
    std::vector<Glyph> glyphs;
    std::vector<std::string> links;
    int lines = 0;
    bool isSet = false;
    Vec2 size;
};
