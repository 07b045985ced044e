/*
 * Turns pictures, panels, boxes, text and darkness, placed in units of the view with y up, into
 * pieces in screen pixels with y down, and hands them to `target`. Look has to come first, as it
 * sets the `toScreen` that the rest builds on. Lay then works out where an area falls, Put pairs a
 * part of a raster with a part of that sheet, and Emit cuts the result to the current clip and
 * draws it. Clips form a stack in screen pixels, and groups are layers of the target that have to
 * be begun and ended in pairs.
 */
#include "engine/draw/painter.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/draw/camera.h"
#include "engine/draw/draw_target.h"
#include "engine/draw/fonts.h"
#include "engine/draw/picture.h"
#include "engine/draw/rasters.h"
#include "engine/draw/text_layout.h"

// An area as it lies on the screen, with its y down. Upright ones are measured in the screen's own pixels.
struct Painter::Sheet {
    // From the sheet to the screen. An upright sheet leaves it at its default, which changes
    // nothing, so KeepInside and Darken can apply it without asking which kind they have.
    Transform2D toScreen;
    Box area;
    Vec2 pixels;  // that it covers, each way
    bool isUpright = false;

    bool IsEmpty() const { return pixels.x < 0.5f || pixels.y < 0.5f; }
};

namespace {

// Without opacity the usual mixing takes nothing away from what lies below, so the colour is
// simply added. That is how Add gets by without a mode of its own.
Color Premultiplied(Color tint, Blend blend) {
    return {tint.r * tint.a, tint.g * tint.a, tint.b * tint.a, blend == Blend::Add ? 0 : tint.a};
}

Box RoundedOut(const Box& box) {
    const float left = std::floor(box.x), top = std::floor(box.y);
    return {left, top, std::ceil(box.Right()) - left, std::ceil(box.Top()) - top};
}

int ToPixels(float length) { return std::clamp(static_cast<int>(std::lround(length)), 1, 8192); }

// Turned and stretched pictures come from a few sizes, a quarter of a doubling apart.
float NextSize(float length) { return std::exp2(std::ceil(std::log2(std::max(length, 1.f)) * 4 - 0.05f) / 4); }

// What a clock's hand passes between two moments, at most half a round apart; 0 and 1 are at the top.
Shape Sector(const Box& area, float from, float to) {
    // Measured with y down: 0 gives (0, -1), the top, and 0.25 gives (1, 0), the right, so it runs
    // clockwise.
    const auto hand = [](float part) {
        const float angle = part * 2 * std::numbers::pi_v<float>;
        return Vec2{std::sin(angle), -std::cos(angle)};
    };
    const Vec2 first = hand(from), last = hand(to);
    // Cut keeps the side its second vector points to. From 0 to 0.25 the first cut leaves the
    // right half and the second the upper one, together the upper right quarter. Two such cuts
    // can't describe more than half a round.
    return Shape::Of(area).Cut(area.Center(), {-first.y, first.x}).Cut(area.Center(), {last.y, -last.x});
}

// White and round, clear at its rim.
const Raster& SoftDisc() {
    static const Raster disc = [] {
        constexpr int Size = 256;
        Pixels pixels(Size, Size);
        for (int y = 0; y < Size; y++) {
            for (int x = 0; x < Size; x++) {
                const float distance = std::hypot(x + 0.5f - Size / 2, y + 0.5f - Size / 2) / (Size / 2);
                // Full up to 0.54 of the radius and clear from 0.86 on, with a smooth curve
                // between: at 0.7, t is 0.5 and about half is left. The same byte goes into all
                // four parts, as colours are stored already multiplied by their opacity.
                const float t = std::clamp((distance - 0.54f) / 0.32f, 0.f, 1.f);
                pixels.Row(y)[x] = static_cast<std::uint32_t>(std::lround(255 * (1 - t * t * (3 - 2 * t)))) * 0x01010101;
            }
        }
        return Raster(pixels);
    }();
    return disc;
}

}  // namespace

void Painter::Look(const View& view) {
    area = view.Area();
    pixelsPerUnit = size.y / area.height;
    // The top of the view becomes row 0. With a view 10 units high on 1000 pixels, a unit is 100
    // pixels and a point 2 units below the top lands on row 200.
    toScreen = {pixelsPerUnit, 0, 0, -pixelsPerUnit, -area.x * pixelsPerUnit, area.Top() * pixelsPerUnit};
    // Clips are kept in screen pixels, so those of another view would mean nothing here.
    clips.clear();
}

Painter::Sheet Painter::Lay(const Transform2D& place, const Box& area) const {
    const Transform2D local = toScreen * place;
    Sheet sheet;
    sheet.pixels = {local.ApplyDirection({1, 0}).Length() * area.width, local.ApplyDirection({0, 1}).Length() * area.height};
    // The negative d is the normal case, since `toScreen` turns y around. Mirrored areas don't
    // count as upright and take the general way.
    sheet.isUpright = local.b == 0 && local.c == 0 && local.a > 0 && local.d < 0;
    if (sheet.isUpright) {
        const Vec2 corner = local.Apply({area.x, area.Top()});
        sheet.area = {corner.x, corner.y, sheet.pixels.x, sheet.pixels.y};
    } else {
        // The sheet's y runs down as a raster's does, so y changes its sign: an area from 2 to 5
        // lies on the sheet from -5 to -2.
        sheet.toScreen = local * Transform2D{1, 0, 0, -1, 0, 0};
        sheet.area = {area.x, -area.Top(), area.width, area.height};
    }
    return sheet;
}

// Draws a part of a raster where `part` lies on the sheet.
void Painter::Put(const Raster& raster, const Sheet& sheet, const Box& part, const Box& from, Color tint, Blend blend, const Shape* cut) {
    // Also drops the empty strips that DrawStretched passes on, before they are divided by.
    if (part.width <= 0 || part.height <= 0 || from.width <= 0 || from.height <= 0) return;
    const Vec2 scale{from.width / part.width, from.height / part.height};
    const Transform2D toRaster{scale.x, 0, 0, scale.y, from.x - part.x * scale.x, from.y - part.y * scale.y};
    Piece piece{&raster, toRaster, {}, Premultiplied(tint, blend), blend == Blend::Multiply ? Piece::Mode::Multiply : Piece::Mode::Over};
    // A piece is looked up from screen pixels, so for a turned sheet the way leads back from the
    // screen to the sheet and then into the raster.
    if (!sheet.isUpright) piece.toRaster = toRaster * sheet.toScreen.Inverse();
    const Shape shape = cut ? *cut : Shape::Of(part);
    Emit(piece, sheet.isUpright ? shape : shape.Moved(sheet.toScreen));
}

void Painter::Emit(Piece& piece, const Shape& whole) {
    Shape shape = whole;
    const Box window = Window(), bounds = shape.Bounds();
    if (!bounds.Overlaps(window)) return;
    // Without a clip the shape stays whole, and the target leaves out what lies beyond its pixels.
    // The sides are cut one by one, and only where the shape sticks out.
    if (!clips.empty()) {
        if (bounds.x < window.x) shape = shape.Cut({window.x, 0}, {1, 0});
        if (bounds.Right() > window.Right()) shape = shape.Cut({window.Right(), 0}, {-1, 0});
        if (bounds.y < window.y) shape = shape.Cut({0, window.y}, {0, 1});
        if (bounds.Top() > window.Top()) shape = shape.Cut({0, window.Top()}, {0, -1});
    }
    if (shape.count < 3) return;
    piece.shape = shape;
    target.Draw(piece);
}

void Painter::Draw(const Picture& picture, const Transform2D& place, const Box& area, Color tint, Fill fill, Blend blend) {
    Sheet sheet = Lay(place, area);
    // A filled picture with nothing filled ends here, as does one under half a pixel wide or high,
    // before a raster is looked for.
    if (sheet.IsEmpty() || tint.a <= 0 || (fill.way != Fill::Way::Whole && fill.amount <= 0)) return;
    const Box bounds = sheet.isUpright ? sheet.area : Shape::Of(sheet.area).Moved(sheet.toScreen).Bounds();
    if (!bounds.Overlaps(Window())) return;

    const bool isCrisp = sheet.isUpright && wholePixels;
    // Both sides grow by the same factor, so the proportions stay. A width of 100 asks for about
    // 107.6, and a picture that slowly grows keeps its raster until the next step.
    const float larger = isCrisp ? 1 : NextSize(sheet.pixels.x) / sheet.pixels.x;
    const int width = ToPixels(sheet.pixels.x * larger), height = ToPixels(sheet.pixels.y * larger);
    const Raster* raster = Rasters::Find(picture, width, height);
    if (!raster) return;

    Box from{0, 0, static_cast<float>(raster->Width()), static_cast<float>(raster->Height())};
    // With a raster of just this size, each of its pixels falls on one of the screen: x 10.4 and
    // width 20.3 become 10 and 20. One of another size is stretched over the unrounded area
    // instead.
    if (isCrisp && raster->Width() == width && raster->Height() == height) {
        sheet.area = {std::round(sheet.area.x), std::round(sheet.area.y), from.width, from.height};
    }
    // Sector manages half a round at most, so 0.75 is drawn as 0 to 0.5 and then 0.5 to 0.75. Both
    // use the whole area and only differ in the cut, so the picture stays in place.
    if (fill.way == Fill::Way::Clockwise && fill.amount < 1) {
        const Shape first = Sector(sheet.area, 0, std::min(fill.amount, 0.5f));
        Put(*raster, sheet, sheet.area, from, tint, blend, &first);
        if (fill.amount <= 0.5f) return;
        const Shape second = Sector(sheet.area, 0.5f, fill.amount);
        return Put(*raster, sheet, sheet.area, from, tint, blend, &second);
    }
    if (fill.way == Fill::Way::FromLeft) {
        // Raster and area lose the same share, so the picture is uncovered rather than squeezed.
        from.width *= std::min(fill.amount, 1.f);
        sheet.area.width *= std::min(fill.amount, 1.f);
        return Put(*raster, sheet, sheet.area, from, tint, blend);
    }
    if (isCrisp) return Put(*raster, sheet, sheet.area, from, tint, blend);
    // Half a pixel more all around lets the edges fade out.
    const Vec2 half{sheet.area.width / from.width / 2, sheet.area.height / from.height / 2};
    Put(*raster, sheet, {sheet.area.x - half.x, sheet.area.y - half.y, sheet.area.width + half.x * 2, sheet.area.height + half.y * 2},
        {-0.5f, -0.5f, from.width + 1, from.height + 1}, tint, blend);
}

void Painter::DrawStretched(const Picture& picture, const Transform2D& place, const Box& whole, Color tint, Fill fill, float finest) {
    const Picture::Cuts& cuts = picture.cuts;
    // A round fill needs the picture in one piece, and without cuts there is nothing to keep from
    // stretching.
    if (cuts == Picture::Cuts{} || fill.way == Fill::Way::Clockwise) return Draw(picture, place, whole, tint, fill);
    Box area = whole;
    // Unlike in Draw, a partly filled bar is a shorter one that still has both of its ends.
    if (fill.way == Fill::Way::FromLeft) area.width *= std::clamp(fill.amount, 0.f, 1.f);
    Sheet sheet = Lay(place, area);
    if (sheet.IsEmpty() || tint.a <= 0) return;

    // How large its corners are drawn: as in the file, unless there is no room.
    const float across = cuts.left + cuts.right, down = cuts.top + cuts.bottom;
    // The length of one of the picture's own pixels, at most `finest`, then reduced until opposite
    // cuts fit side by side. A picture of 100 by 100 with cuts of 30 all around, on an area of 3
    // by 1, starts at 0.03, but its height allows only 1 / 60, so the corners come out 0.5 high.
    float unit = std::min(std::max(area.width / picture.size.x, area.height / picture.size.y), finest);
    unit = std::min(unit, across > 0 ? area.width / across : area.width / picture.size.x);
    unit = std::min(unit, down > 0 ? area.height / down : area.height / picture.size.y);

    const Vec2 density{sheet.pixels.x / area.width, sheet.pixels.y / area.height};
    const Raster* raster = Rasters::Find(picture, ToPixels(picture.size.x * unit * density.x), ToPixels(picture.size.y * unit * density.y));
    if (!raster) return;

    // The cuts in the raster, and where they come to lie; the ends of an upright one on whole pixels.
    const auto width = static_cast<float>(raster->Width()), height = static_cast<float>(raster->Height());
    const Vec2 toRaster{width / picture.size.x, height / picture.size.y};
    // Rounded, so that the seams run between pixels of the raster and not through them.
    const std::array<float, 4> u{0, std::round(cuts.left * toRaster.x), width - std::round(cuts.right * toRaster.x), width};
    const std::array<float, 4> v{0, std::round(cuts.top * toRaster.y), height - std::round(cuts.bottom * toRaster.y), height};
    Vec2 step{unit / toRaster.x, unit / toRaster.y};
    if (sheet.isUpright) {
        // The ends are rounded, not the width, so that neighbours sharing an edge still meet: 10.4
        // to 30.6 becomes 10 to 31, though the width alone would round to 20.
        const Vec2 end{std::round(sheet.area.Right()), std::round(sheet.area.Top())};
        sheet.area.x = std::round(sheet.area.x);
        sheet.area.y = std::round(sheet.area.y);
        sheet.area.width = end.x - sheet.area.x;
        sheet.area.height = end.y - sheet.area.y;
        step = step * density;
        // Has to follow the change to screen pixels above. A corner within 2% of its raster's size
        // is then drawn pixel for pixel instead of being blurred a little.
        if (std::abs(step.x - 1) < 0.02f) step.x = 1;
        if (std::abs(step.y - 1) < 0.02f) step.y = 1;
    }
    // The outer parts are measured from their own ends, and the middle takes what is left.
    const std::array<float, 4> x{sheet.area.x, sheet.area.x + u[1] * step.x, sheet.area.Right() - (u[3] - u[2]) * step.x, sheet.area.Right()};
    const std::array<float, 4> y{sheet.area.y, sheet.area.y + v[1] * step.y, sheet.area.Top() - (v[3] - v[2]) * step.y, sheet.area.Top()};
    for (int row = 0; row < 3; row++)
        for (int column = 0; column < 3; column++)
            Put(*raster, sheet, {x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]},
                {u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]}, tint, Blend::Over);
}

void Painter::FillBox(const Transform2D& place, const Box& area, Color color, Blend blend) {
    const Sheet sheet = Lay(place, area);
    // Asks for less than IsEmpty does, so that a line thinner than half a pixel still reaches Put.
    if (sheet.pixels.x > 0 && sheet.pixels.y > 0) Put(Raster::White(), sheet, sheet.area, {0.5f, 0.5f, 1, 1}, color, blend);
}

// One letter in one of the layers that make up a text.
struct LetterLook {
    const TextLayout::Glyph& glyph;
    Color color;
    // In the units of the text, like the size of the letter; PutLetter turns them into pixels.
    // `drop` leads downwards.
    float widening, drop;
};

void Painter::PutLetter(const LetterLook& look, const Transform2D& local) {
    const TextLayout::Glyph& glyph = look.glyph;
    const float density = local.ApplyDirection({0, 1}).Length();
    const Vec2 pen = glyph.pen - Vec2{0, look.drop}, at = local.Apply(pen);
    const bool isUpright = local.b == 0 && local.c == 0 && local.a > 0 && local.d < 0 && glyph.bend == Transform2D{};
    // Across, a letter stands on quarters of a pixel, which keeps the gaps even: 12.6 is drawn at
    // 12 with a form moved by 2 quarters. Down, it is rounded to whole rows so that the line stays
    // level.
    const int quarter = isUpright ? static_cast<int>((at.x - std::floor(at.x)) * 4) : 0;
    const Fonts::Letter letter = Fonts::Find(glyph.font, glyph.index, glyph.size * density, look.widening * density, quarter);
    if (!letter.raster) return;

    const auto width = static_cast<float>(letter.raster->Width()), height = static_cast<float>(letter.raster->Height());
    Sheet sheet;
    if (isUpright && letter.scale == 1) {
        sheet.isUpright = true;
        return Put(*letter.raster, sheet, {std::floor(at.x) + letter.offset.x, std::round(at.y) + letter.offset.y, width, height}, {0, 0, width, height}, look.color, Blend::Over);
    }
    // How long a pixel of the raster is in the units of the text. With 50 pixels to a unit and a
    // scale of 1.2 it is 0.024.
    const float unit = letter.scale / density;
    // Read from the right: from raster pixels around the pen to the text, then bent, then onto the
    // screen.
    sheet.toScreen = local * glyph.bend * Transform2D{unit, 0, 0, -unit, pen.x, pen.y};
    Put(*letter.raster, sheet, {letter.offset.x - 0.5f, letter.offset.y - 0.5f, width + 1, height + 1}, {-0.5f, -0.5f, width + 1, height + 1}, look.color, Blend::Over);
}

void Painter::Draw(const TextLayout& text, const Transform2D& place, Color tint) {
    const TextStyle& style = text.Style();
    const Transform2D local = toScreen * place;
    if (local.ApplyDirection({0, 1}).Length() * style.size < 1 || tint.a <= 0) return;

    // The edge stands once more a little lower, as if the letters were thick.
    if (style.edge.a > 0) {
        // For letters of size 40 the edge is 4 wide and its lower copy stands 2 below. The edges
        // of the whole text come before its letters, or an edge would cover part of the letter
        // beside it.
        const float width = style.size * 0.05f + 2;
        for (const float drop : {style.size * 0.05f, 0.f})
            for (const TextLayout::Glyph& glyph : text.Glyphs())
                if (glyph.font >= 0) PutLetter({glyph, style.edge.WithAlpha(style.edge.a * glyph.color.a) * tint, width, drop}, local);
    }
    // A negative font marks what isn't a letter. An icon keeps its own colours apart from the
    // tint, and gets `place` instead of `local` because Draw applies `toScreen` itself.
    for (const TextLayout::Glyph& glyph : text.Glyphs()) {
        // Comfortaa is drawn a little bolder than it is; Noto is bold enough.
        if (glyph.font >= 0) PutLetter({glyph, glyph.color * tint, glyph.font == 0 ? style.size * 0.025f : 0, 0}, local);
        else if (glyph.icon) Draw(*glyph.icon, place * glyph.bend, glyph.box, Color{1, 1, 1, glyph.color.a} * tint);
    }
}

Box Painter::OnScreen(const Transform2D& place, const Box& area) const {
    // A turned area counts with the upright box around it. Taking only what it shares with the
    // window means that an inner clip can't reach beyond the outer one.
    return Common(Window(), Shape::Of(area).Moved(toScreen * place).Bounds());
}

void Painter::PushClip(const Transform2D& place, const Box& area) { clips.push_back(OnScreen(place, area)); }
void Painter::PopClip() { clips.pop_back(); }

void Painter::BeginGroup(const Transform2D& place, const Box& area) {
    // Whole pixels at resolution 1 make the layer's pixels coincide with those of the screen, so
    // EndGroup puts them back without blurring.
    target.BeginLayer(RoundedOut(OnScreen(place, area)), 1, {0, 0, 0, 0});
}

void Painter::KeepInside(const Picture& shape, const Transform2D& place, const Box& area) {
    const Sheet sheet = Lay(place, area);
    // If there is no raster, nothing is cut off.
    const Raster* raster = Rasters::Find(shape, ToPixels(sheet.pixels.x), ToPixels(sheet.pixels.y));
    if (!raster) return;
    const Shape outline = Shape::Of(sheet.area).Moved(sheet.toScreen);

    // Whatever lies beyond one of its sides goes.
    Piece outside{&Raster::White(), {1 / size.x, 0, 0, 1 / size.y, 0.5f, 0.5f}, {}, {}, Piece::Mode::Erase};
    // What no side has cut off yet. Each turn erases the part beyond one side and goes on with the
    // remainder, so the strips don't overlap. This is needed because the last step only touches
    // pixels within the outline.
    Shape rest = Shape::Of({0, 0, size.x, size.y});
    const Vec2 center = outline.Bounds().Center();
    for (int i = 0; i < outline.count; i++) {
        const Vec2 from = outline.corners[i], along = outline.corners[(i + 1) % outline.count] - from;
        Vec2 inwards{-along.y, along.x};
        // Which way round the corners run depends on the transform, so the centre decides which
        // side is inside.
        if ((center - from).x * inwards.x + (center - from).y * inwards.y < 0) inwards = -inwards;
        Emit(outside, rest.Cut(from, -inwards));
        rest = rest.Cut(from, inwards);
    }

    // Within the outline, what is there is multiplied by the opacity of the picture, which gives
    // it the picture's rim.
    const Vec2 scale{static_cast<float>(raster->Width()) / sheet.area.width, static_cast<float>(raster->Height()) / sheet.area.height};
    const Transform2D toRaster = Transform2D{scale.x, 0, 0, scale.y, -sheet.area.x * scale.x, -sheet.area.y * scale.y} * sheet.toScreen.Inverse();
    Piece inside{raster, toRaster, {}, {}, Piece::Mode::Keep};
    Emit(inside, outline);
}

// The layer's colours already contain their opacity, so to fade it by half, all four parts have to
// be halved.
void Painter::EndGroup(Color tint) { target.EndLayer(Premultiplied(tint, Blend::Over), Piece::Mode::Over); }

void Painter::Darken(Color color, float inside, std::span<const Hole> holes) {
    if (color.a <= 0) return;
    // Half the resolution is enough for soft shapes. The 4 pixels more on each side keep the rim
    // off the screen.
    target.BeginLayer({-4, -4, size.x + 8, size.y + 8}, 0.5f, color);  // its rim is soft
    // How much a hole takes away so that `inside` is left: from 0.8 down to 0.2 it is 0.75, as 0.8
    // * 0.25 = 0.2. Where holes overlap, each takes its share of what the others left.
    const float share = std::clamp(1 - inside / color.a, 0.f, 1.f);
    const auto disc = static_cast<float>(SoftDisc().Width());
    for (const Hole& hole : holes) {
        const Sheet sheet = Lay(hole.place, hole.area);
        if (sheet.IsEmpty()) continue;
        const Vec2 scale{disc / sheet.area.width, disc / sheet.area.height};
        // Still in screen pixels, although the layer has half as many: the target converts them.
        const Transform2D toRaster = Transform2D{scale.x, 0, 0, scale.y, -sheet.area.x * scale.x, -sheet.area.y * scale.y} * sheet.toScreen.Inverse();
        Piece piece{&SoftDisc(), toRaster, {}, Color{share, share, share, share}, Piece::Mode::Erase};
        Emit(piece, Shape::Of(sheet.area).Moved(sheet.toScreen));
    }
    target.EndLayer({}, Piece::Mode::Over);
}
