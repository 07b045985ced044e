/*
 * Turns a text with marks into glyphs that each have a place, a look and a link. Set() runs three
 * steps in order: the marks are read into items that carry their own look, the items are measured
 * word by word and set into lines from x = 0 on, and the finished lines are moved into the area.
 * The last step must wait, because alignment needs the width of each line and the height of them
 * all. The glyphs stay until text, style or area differ. PreferredSize() runs the same steps on a
 * layout of its own, and PlainText() rebuilds the text from the glyphs.
 */
#include "engine/draw/text_layout.h"

#include <algorithm>
#include <boost/locale/encoding_utf.hpp>
#include <optional>

#include "engine/base/numbers.h"
#include "engine/core/text.h"
#include "engine/draw/fonts.h"
#include "engine/draw/picture.h"

namespace {

constexpr float LineHeight = 1.16f, BlankWidth = 0.27f, IconSize = 1.25f;  // shares of the letter size
constexpr float Lift = 0.03f;  // letters look centred when they stand a little above the middle

// One letter or icon, with the look that the marks before it give.
struct Item {
    // 0 for an icon, which makes it a word of its own.
    char32_t letter = 0;
    // Where it begins in the text with its marks, counted in bytes and not in letters.
    int source = 0;
    Color color;
    float size = 0;
    Ref<Picture> icon;
    // Index into the list of links, -1 outside of them.
    int link = -1;
};

std::optional<Color> NamedColor(std::string_view name) {
    static constexpr std::pair<std::string_view, Color> Colors[] = {
        {"white", {1, 0.98f, 0.93f, 1}},       {"black", {0.23f, 0.13f, 0.09f, 1}},   {"red", {0.85f, 0.29f, 0.25f, 1}},   {"green", {0.36f, 0.65f, 0.27f, 1}},
        {"blue", {0.23f, 0.52f, 0.75f, 1}},    {"yellow", {0.96f, 0.71f, 0.25f, 1}},  {"orange", {0.93f, 0.5f, 0.2f, 1}},  {"purple", {0.48f, 0.29f, 0.56f, 1}},
        {"teal", {0.18f, 0.65f, 0.63f, 1}},    {"grey", {0.61f, 0.53f, 0.42f, 1}},
    };
    for (const auto& [known, color] : Colors)
        if (EqualsIgnoringCase(known, name)) return color;
    Color color;
    if (ParseColor(std::string(name), color)) return color;
    return std::nullopt;
}

// Reads a text with its marks into items.
class MarkReader {
public:
    MarkReader(std::string_view text, const TextStyle& style, std::vector<Item>& items, std::vector<std::string>& links)
        : text(text), style(style), items(items), links(links), colors{style.color}, sizes{style.size} {}

    void Read() {
        const char* const start = text.data();
        const char* at = start;
        const char* const end = start + text.size();
        while (at != end) {
            const auto source = static_cast<int>(at - start);
            if (style.rich && *at == '<') {
                // A mark without its closing bracket, or one that ReadMark() refuses, falls
                // through and is shown letter by letter.
                const std::size_t close = text.find('>', static_cast<std::size_t>(source));
                if (close != std::string_view::npos && ReadMark(text.substr(static_cast<std::size_t>(source) + 1, close - static_cast<std::size_t>(source) - 1), source)) {
                    at = start + close + 1;
                    continue;
                }
            }
            // Decoding moves `at` on by itself. A sequence that is cut off at the end of the text
            // ends the reading, a broken one elsewhere shows as a question mark.
            const char32_t letter = boost::locale::utf::utf_traits<char>::decode(at, end);
            if (letter == boost::locale::utf::incomplete) break;
            Add(letter == boost::locale::utf::illegal ? U'?' : letter, source);
        }
    }

private:
    void Add(char32_t letter, int source, Ref<Picture> icon = {}) { items.push_back({letter, source, colors.back(), sizes.back(), icon, link}); }

    static void Pop(auto& stack) {
        // The lowest entry is the style's own and stays, so a surplus closing mark does no harm
        // and back() has something to return.
        if (stack.size() > 1) stack.pop_back();
    }

    // False for what is no mark: it shows as it stands.
    bool ReadMark(std::string_view mark, int source) {
        const std::size_t equals = mark.find('=');
        const std::string name = Trim(mark.substr(0, equals));
        std::string_view value = equals == std::string_view::npos ? std::string_view{} : mark.substr(equals + 1);
        while (!value.empty() && (value.front() == ' ' || value.front() == '"' || value.front() == '\'')) value.remove_prefix(1);
        while (!value.empty() && (value.back() == ' ' || value.back() == '"' || value.back() == '\'')) value.remove_suffix(1);

        if (name == "color") {
            // An unknown color pushes the present one once more, so that the closing mark takes
            // away this entry and not the one around it.
            colors.push_back(NamedColor(value).value_or(colors.back()));
        } else if (name == "/color") {
            Pop(colors);
        } else if (name == "size") {
            float size = 0;
            const auto [end, error] = ReadNumber(value, size);
            const bool isShare = error == std::errc() && end != value.data() + value.size() && *end == '%';
            // A share is taken of the style's size, not of the size around it: with a style of 40,
            // 50% gives 20 even inside a larger mark. What isn't a number repeats the present
            // size, to keep the closing marks in step.
            sizes.push_back(error != std::errc() ? sizes.back() : isShare ? style.size * size / 100 : size);
        } else if (name == "/size") {
            Pop(sizes);
        } else if (name == "link") {
            link = static_cast<int>(links.size());
            links.emplace_back(value);
        } else if (name == "/link") {
            link = -1;
        } else if (name == "nbsp") {
            Add(U'\u00A0', source);
        } else if (name == "br") {
            Add(U'\n', source);
        } else if (name == "sprite name" || name == "sprite") {
            // Marks for bold and italic are swallowed without effect. Any other name left over
            // must be that of an icon and have no value, or it counts as plain text.
            Add(0, source, Picture::Icon(std::string(value)));
        } else if (name != "b" && name != "/b" && name != "i" && name != "/i") {
            Picture* const icon = value.empty() && !name.empty() && name[0] != '/' ? Picture::Icon(name) : nullptr;
            if (!icon) return false;
            Add(0, source, icon);
        }
        return true;
    }

    std::string_view text;
    const TextStyle& style;
    std::vector<Item>& items;
    std::vector<std::string>& links;
    std::vector<Color> colors;
    std::vector<float> sizes;
    int link = -1;
};

bool IsBlank(const Item& item) { return item.letter == U' ' || item.letter == U'\t'; }

// Japanese and Chinese are written without blanks: a line may end behind most letters.
bool IsIdeograph(char32_t letter) { return (letter >= 0x3040 && letter <= 0x30FF) || (letter >= 0x3400 && letter <= 0x9FFF) || (letter >= 0xF900 && letter <= 0xFAFF); }
bool IsHiragana(char32_t letter) { return letter >= 0x3040 && letter <= 0x309F; }
bool IsOneOf(char32_t letter, std::u32string_view letters) { return letters.find(letter) != std::u32string_view::npos; }
bool MayStartLine(char32_t letter) { return !IsOneOf(letter, U"、。，．・：；？！」』）】〕〉》ー々ぁぃぅぇぉっゃゅょァィゥェォッャュョ"); }
bool MayEndLine(char32_t letter) { return !IsOneOf(letter, U"「『（"); }

// It reads best if it ends with a phrase: behind a mark, or where the small words in hiragana behind a noun or verb are over.
bool BeginsPhrase(char32_t before, char32_t letter, char32_t next) {
    // In 猫が好き a phrase begins at 好, since the hiragana が before it is over. In はお茶 it begins at お,
    // because a polite prefix with a kanji or katakana behind it belongs to that; 茶 then begins
    // none.
    constexpr std::u32string_view Polite = U"おご";  // they belong to what follows
    if (IsOneOf(before, U"、。：？！」』）") || !MayEndLine(letter)) return true;
    if (!IsHiragana(before) || IsOneOf(before, Polite)) return false;
    return !IsHiragana(letter) || (IsOneOf(letter, Polite) && IsIdeograph(next) && !IsHiragana(next));
}

enum class Ending { Phrase, Letter };

// Where the next word ends. Blanks and icons are words of their own.
std::size_t EndOfWord(const std::vector<Item>& items, std::size_t start, Ending ending) {
    // `start` must be the index of an item. The result is at least one more, so loops that go on
    // from it come to an end.
    if (IsBlank(items[start]) || items[start].letter == 0 || items[start].letter == U'\n') return start + 1;
    std::size_t end = start + 1;
    for (; end < items.size(); end++) {
        const char32_t letter = items[end].letter, before = items[end - 1].letter;
        if (IsBlank(items[end]) || letter == 0 || letter == U'\n') break;
        // Asks whether a line may end just before `letter`. Latin letters side by side give no
        // such place, so their words stay whole. Opening brackets lie outside the ranges of
        // IsIdeograph() and are asked for on their own.
        const bool mayEnd = (IsIdeograph(letter) || IsIdeograph(before) || !MayEndLine(letter)) && MayStartLine(letter) && MayEndLine(before);
        if (mayEnd && (ending == Ending::Letter || BeginsPhrase(before, letter, end + 1 < items.size() ? items[end + 1].letter : 0))) break;
    }
    return end;
}

struct Line {
    // A line's glyphs reach up to the first one of the next line, or to the end of all glyphs.
    std::size_t first = 0;  // of its glyphs
    float width = 0, size = 0;
};

// Sets items side by side from x = 0 on, line by line.
class LineSetter {
public:
    LineSetter(const std::vector<Item>& items, float widthLimit, std::vector<TextLayout::Glyph>& glyphs) : items(items), widthLimit(widthLimit), glyphs(glyphs) {}

    std::vector<Line> Set() {
        for (std::size_t start = 0, end = 0; start < items.size(); start = end) {
            end = EndOfWord(items, start, Ending::Phrase);
            const Item& first = items[start];
            if (first.letter == U'\n') {
                // A line without any glyph gets its height from the break that ends it.
                if (lines.back().size == 0) lines.back().size = first.size;
                BreakLine();
            } else if (IsBlank(first)) {
                // Blanks leave no glyph, just a gap. As a line's width is taken when a glyph is
                // added, blanks at its end don't count and don't disturb the alignment.
                x += first.size * BlankWidth;
            } else if (first.letter == 0) {
                AddIcon(first);
            } else {
                AddWord(start, end);
            }
        }
        // The lines are moved out, so a setter serves for one call.
        return std::move(lines);
    }

private:
    void BreakLine() {
        lines.push_back({glyphs.size()});
        x = 0;
    }

    void MakeRoomFor(float width) {
        // What is too wide even for an empty line stays where it is, as a break would gain
        // nothing. The slack absorbs rounding: with a limit of 100 and x at 60, a width of 40.005
        // still fits and 40.02 doesn't.
        if (widthLimit > 0 && x > 0 && x + width > widthLimit + 0.01f) BreakLine();
    }

    void AddIcon(const Item& item) {
        const float width = item.size * IconSize;
        MakeRoomFor(width);
        TextLayout::Glyph& icon = AddGlyph(item, width, width);
        // No font has a glyph for it; the picture stands in its place.
        icon.font = -1;
        icon.icon = item.icon;
    }

    // Holds because Shape() puts exactly one letter into `word` for each item.
    const Item& ItemOf(std::size_t start, const Fonts::Placed& one) const { return items[start + static_cast<std::size_t>(one.letter)]; }

    // Fills `placed`, and tells how wide the word is.
    float Shape(std::size_t start, std::size_t end) {
        word.clear();
        placed.clear();
        // A blank that doesn't break is shaped as a common one, and then gets the same width as
        // the blanks between words.
        for (std::size_t i = start; i < end; i++) word.push_back(items[i].letter == U'\u00A0' ? U' ' : items[i].letter);
        Fonts::Shape(word, placed);
        float width = 0;
        for (Fonts::Placed& one : placed) {
            if (ItemOf(start, one).letter == U'\u00A0') one.advance = BlankWidth;
            // Advances are shares of the letter size, which may change in the middle of a word, so
            // each is scaled by its own item.
            width += one.advance * ItemOf(start, one).size;
        }
        return width;
    }

    void AddWord(std::size_t start, std::size_t end) {
        const float width = Shape(start, end);
        // Splits only where there is a place to split. A long Latin word has none and sticks out
        // of its line. The pieces that AddLetters() passes back here can't be split further, so
        // this goes no deeper than one step.
        if (widthLimit > 0 && width > widthLimit + 0.01f && EndOfWord(items, start, Ending::Letter) < end) return AddLetters(start, end);
        MakeRoomFor(width);
        for (const Fonts::Placed& one : placed) {
            const Item& item = ItemOf(start, one);
            TextLayout::Glyph& glyph = AddGlyph(item, one.advance * item.size, item.size * LineHeight);
            glyph.pen += one.offset * item.size;
            glyph.font = item.letter == U'\u00A0' ? -1 : one.font;
            glyph.index = one.index;
        }
    }

    // A phrase that no line has room for goes on in the next one.
    void AddLetters(std::size_t start, std::size_t end) {
        for (std::size_t next = start; start < end; start = next) {
            // Each end of a phrase is also an end by letters, so `next` can't run past `end`.
            next = EndOfWord(items, start, Ending::Letter);
            AddWord(start, next);
        }
    }

    TextLayout::Glyph& AddGlyph(const Item& item, float width, float height) {
        TextLayout::Glyph& glyph = glyphs.emplace_back();
        glyph.letter = item.letter;
        glyph.source = item.source;
        // The list begins with one line, so this is never below 0 and an empty text still has a
        // line.
        glyph.line = static_cast<int>(lines.size()) - 1;
        glyph.color = item.color;
        glyph.size = item.size;
        glyph.link = item.link;
        glyph.pen = {x, 0};
        // The height in the line isn't known yet: `y` stays 0 until PlaceLines() fills it in.
        glyph.box = {x, 0, width, height};
        x += width;
        lines.back().width = x;
        lines.back().size = std::max(lines.back().size, item.size);
        return glyph;
    }

    const std::vector<Item>& items;
    const float widthLimit;  // 0 for none
    std::vector<TextLayout::Glyph>& glyphs;
    std::vector<Line> lines{Line{}};
    float x = 0;
    std::vector<Fonts::Placed> placed;  // of the word in hand, as is its text
    std::u32string word;
};

// Moves lines that start at x = 0 into the area, from its top downwards.
void PlaceLines(const std::vector<Line>& lines, float height, const TextStyle& style, const Box& area, std::vector<TextLayout::Glyph>& glyphs) {
    // Heights grow upwards, so `top` is the upper edge of the whole block. Centred, a text 40 high
    // in an area from 0 to 100 begins at 70.
    float top = style.verticalAlign == TextStyle::VerticalAlign::Top      ? area.Top()
                : style.verticalAlign == TextStyle::VerticalAlign::Bottom ? area.y + height
                                                                          : area.Center().y + height / 2;
    for (std::size_t i = 0; i < lines.size(); i++) {
        const Line& line = lines[i];
        // With letters of size 100 the line is 116 high and its middle lies 55 below the top: 58
        // for the half, less 3 for the lift.
        const float lineHeight = line.size * LineHeight, middle = top - lineHeight / 2 + line.size * Lift;
        const float left = style.align == TextStyle::Align::Left    ? area.x
                           : style.align == TextStyle::Align::Right ? area.Right() - line.width
                                                                    : area.Center().x - line.width / 2;
        // Puts the middle between ascent and descent on the line's middle. With 0.8 and 0.2 the
        // baseline lies 0.3 of the size below it.
        const float baseline = middle - (Fonts::Ascent() - Fonts::Descent()) / 2 * line.size;
        const std::size_t end = i + 1 < lines.size() ? lines[i + 1].first : glyphs.size();
        for (std::size_t g = line.first; g < end; g++) {
            TextLayout::Glyph& glyph = glyphs[g];
            // Added and not assigned, since the pen already holds the place in the line and the
            // offset from shaping. Glyphs may therefore be placed just once.
            glyph.pen += Vec2{left, baseline};
            glyph.box.x += left;
            // Icons are centred on the middle of the line; the boxes of letters stand on its lower
            // edge, also those of smaller letters.
            glyph.box.y = glyph.icon ? middle - glyph.box.height / 2 : top - lineHeight;
        }
        top -= lineHeight;
    }
}

}  // namespace

void TextLayout::Set(std::string_view newText, const TextStyle& newStyle, const Box& newArea) {
    // `isSet` lets the first call through even if it asks for just what an untouched layout holds.
    if (isSet && text == newText && style == newStyle && area == newArea) return;
    isSet = true;
    text = newText;
    style = newStyle;
    area = newArea;
    glyphs.clear();
    links.clear();
    std::vector<Item> items;
    MarkReader(text, style, items, links).Read();
    std::vector<Line> all = LineSetter(items, style.wrap ? area.width : 0, glyphs).Set();

    size = {};
    for (Line& line : all) {
        // Lines that are still without a size, such as the one behind a final break, count with
        // the style's size. This must come before the heights are added up and the lines placed.
        if (line.size == 0) line.size = style.size;
        size.x = std::max(size.x, line.width);
        size.y += line.size * LineHeight;
    }
    lines = static_cast<int>(all.size());
    PlaceLines(all, size.y, style, area, glyphs);
}

std::string TextLayout::PlainText() const {
    std::string plain;
    int line = 0;
    const Glyph* before = nullptr;
    for (const Glyph& glyph : glyphs) {
        // Lines that were wrapped get a break as well as those that the text itself ends; empty
        // lines in between give one each.
        for (; line < glyph.line; line++) plain += '\n';
        // Blanks have no glyphs, so they are found again as gaps between boxes. Several in a row
        // become one, and so do those on both sides of an icon, which adds no letter itself.
        if (before && before->line == glyph.line && glyph.box.x > before->box.Right() + 0.01f && !plain.ends_with(' ')) plain += ' ';
        if (glyph.letter) plain += boost::locale::conv::utf_to_utf<char>(std::u32string(1, glyph.letter));
        before = &glyph;
    }
    return plain;
}

Vec2 TextLayout::PreferredSize(std::string_view text, const TextStyle& style, float width) {
    TextLayout layout;
    TextStyle loose = style;
    // A width of 0 or less means that there is no limit, and the text is measured unwrapped.
    loose.wrap = style.wrap && width > 0;
    // The area's height may be 0, because it moves the glyphs but has no part in the size.
    layout.Set(text, loose, {0, 0, width, 0});
    return layout.Size();
}
