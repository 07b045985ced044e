#include "engine/draw/memory_target.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>

namespace {

// Two pixels, each part with 16 bits. The compiler turns these into the processor's vector instructions.
using Parts = std::uint16_t __attribute__((vector_size(16)));

// A conversion would say the same, but g++ makes five instructions of it instead of one.
Parts Unpack(std::uint64_t two) {
    using Bytes = std::uint8_t __attribute__((vector_size(16)));
    using Pairs = std::uint64_t __attribute__((vector_size(16)));
    const auto bytes = reinterpret_cast<Bytes>(Pairs{two});
    return reinterpret_cast<Parts>(__builtin_shufflevector(bytes, Bytes{}, 0, 16, 1, 17, 2, 18, 3, 19, 4, 20, 5, 21, 6, 22, 7, 23));
}
Parts Load(const std::uint32_t* pixels) {
    std::uint64_t two;
    std::memcpy(&two, pixels, sizeof two);
    return Unpack(two);
}
void Store(std::uint32_t* pixels, Parts parts) {
    using Bytes = std::uint8_t __attribute__((vector_size(8)));
    const Bytes bytes = __builtin_convertvector(parts, Bytes);
    std::memcpy(pixels, &bytes, sizeof bytes);
}

Parts AtMost255(Parts parts) { return parts | -(parts >> 8); }
Parts Both(std::uint32_t pixel) {
    const std::uint32_t two[2] = {pixel, pixel};
    return Load(two);
}

// The opacity of each pixel in all of its parts, from 0 to 256.
Parts Opacity(Parts parts) {
    const Parts alpha = __builtin_shufflevector(parts, parts, 3, 3, 3, 3, 7, 7, 7, 7);
    return alpha + (alpha >> 7);
}

struct Over {
    static Parts Mix(Parts below, Parts above) { return AtMost255(above + (below * (256 - Opacity(above)) >> 8)); }
    static constexpr bool SkipsClear = true;
};
struct Multiply {
    static Parts Mix(Parts below, Parts above) {
        const Parts kept = above + 256 - Opacity(above);  // where it is clear, all stays
        return below * kept >> 8;
    }
    static constexpr bool SkipsClear = true;
};
struct Erase {
    static Parts Mix(Parts below, Parts above) { return below * (256 - Opacity(above)) >> 8; }
    static constexpr bool SkipsClear = true;
};
struct Keep {
    static Parts Mix(Parts below, Parts above) { return below * Opacity(above) >> 8; }
    static constexpr bool SkipsClear = false;
};

// The last pixel of a row that has no second one.
template <class Mode>
void MixOne(std::uint32_t& target, Parts above) {
    std::uint32_t two[2];
    Store(two, Mode::Mix(Both(target), above));
    target = two[0];
}

// A row of pixels to be drawn onto: from `target` on, `count` of them, taken from the raster at (u, v), in steps.
// Places count 1/65536 of a pixel, from the centre of the first pixel of the raster with its frame.
struct Row {
    std::uint32_t* target;
    int count;
    const Raster& raster;
    std::int32_t u, v, uStep, vStep;
    Parts tint;
    bool tinted;

    const std::uint32_t* From(std::int32_t u, std::int32_t v) const { return raster.pixels.Row(v >> 16) + (u >> 16); }
};

constexpr std::uint64_t Opaque = 0xFF000000FF000000;  // of two pixels

template <class Mode>
void DrawWhole(const Row& row) {
    const std::uint32_t* from = row.From(row.u, row.v);
    std::uint32_t* target = row.target;
    const bool copies = std::is_same_v<Mode, Over> && !row.tinted;
    if (copies && row.raster.opaque.Has(row.u >> 16, row.v >> 16, row.count)) {  // as of most backgrounds
        std::copy_n(from, row.count, target);
        return;
    }
    int i = 0;
    for (; i + 1 < row.count; i += 2) {
        std::uint64_t two;
        std::memcpy(&two, from + i, sizeof two);
        if (Mode::SkipsClear && two == 0) continue;
        if (copies && (two & Opaque) == Opaque) {
            std::memcpy(target + i, &two, sizeof two);
            continue;
        }
        Parts above = Load(from + i);
        if (row.tinted) above = above * row.tint >> 8;
        Store(target + i, Mode::Mix(Load(target + i), above));
    }
    if (i == row.count) return;
    Parts above = Both(from[i]);
    if (row.tinted) above = above * row.tint >> 8;
    MixOne<Mode>(target[i], above);
}

using Steps = std::int16_t __attribute__((vector_size(16)));

// How far a value goes from one pixel to the next, in 1/128 of the way, for all parts at once.
const std::array<Steps, 128> Ways = [] {
    std::array<Steps, 128> ways;
    for (int i = 0; i < 128; i++) ways[i] = Steps{} + static_cast<std::int16_t>(i);
    return ways;
}();
Steps Go(Steps from, Steps to, Steps way) { return from + ((to - from) * way >> 7); }

// A point between four pixels.
struct Point {
    std::uint64_t upper, lower;  // two pixels each
    std::int32_t u, v;

    Point(const Row& row, std::int32_t u, std::int32_t v) : u(u), v(v) {
        const std::uint32_t* at = row.From(u, v);
        std::memcpy(&upper, at, sizeof upper);
        std::memcpy(&lower, at + row.raster.pixels.width, sizeof lower);
    }
    static Steps Load(std::uint64_t pixels) { return reinterpret_cast<Steps>(Unpack(pixels)); }
    Steps Column() const { return Go(Load(upper), Load(lower), Ways[v >> 9 & 127]); }  // left and right
};

// Two pixels at `u` and `next`, each between a left and a right one.
[[gnu::always_inline]] inline Parts Sample(Steps a, Steps b, std::int32_t u, std::int32_t next) {
    const Steps left = __builtin_shufflevector(a, b, 0, 1, 2, 3, 8, 9, 10, 11), right = __builtin_shufflevector(a, b, 4, 5, 6, 7, 12, 13, 14, 15);
    return reinterpret_cast<Parts>(Go(left, right, __builtin_shufflevector(Ways[u >> 9 & 127], Ways[next >> 9 & 127], 0, 1, 2, 3, 8, 9, 10, 11)));
}
[[gnu::always_inline]] inline Parts Sample(const Point& first, const Point& second) { return Sample(first.Column(), second.Column(), first.u, second.u); }

template <class Mode>
void DrawSampled(const Row& row) {
    std::int32_t u = row.u, v = row.v;
    int i = 0;
    for (; i + 1 < row.count; i += 2, u += 2 * row.uStep, v += 2 * row.vStep) {
        const Point first(row, u, v), second(row, u + row.uStep, v + row.vStep);
        if ((first.upper | first.lower | second.upper | second.lower) == 0 && Mode::SkipsClear) continue;
        Parts above = Sample(first, second);
        if (row.tinted) above = above * row.tint >> 8;
        else if (std::is_same_v<Mode, Over> && (first.upper & first.lower & second.upper & second.lower & Opaque) == Opaque) {
            Store(row.target + i, above);
            continue;
        }
        Store(row.target + i, Mode::Mix(Load(row.target + i), above));
    }
    if (i == row.count) return;
    const Point last(row, u, v);
    Parts above = Sample(last, last);
    if (row.tinted) above = above * row.tint >> 8;
    MixOne<Mode>(row.target[i], above);
}

// Pixels that all get the same colour.
template <class Mode>
void DrawPlain(std::uint32_t* target, int count, std::uint32_t color, const Row& row) {
    if (color == 0 && Mode::SkipsClear) return;
    if (std::is_same_v<Mode, Over> && !row.tinted && color >= 0xFF000000) {
        std::fill_n(target, count, color);
        return;
    }
    const Parts above = row.tinted ? Both(color) * row.tint >> 8 : Both(color);
    int i = 0;
    for (; i + 1 < count; i += 2) Store(target + i, Mode::Mix(Load(target + i), above));
    if (i < count) MixOne<Mode>(target[i], above);
}

// What is stretched but not turned lies between the same two rows of its raster all along: they are mixed only once.
// Where neighbours are equal, as in most of a panel, all between them is plain.
template <class Mode>
void DrawStretched(const Row& row) {
    static std::vector<std::uint32_t> line;
    const std::int32_t first = row.u >> 16, last = (row.u + (row.count - 1) * row.uStep) >> 16;
    line.resize(last + 2 - first);
    for (std::int32_t at = first; at <= last + 1; at += 2) {
        const std::int32_t pair = std::min(at, last);
        Store(&line[pair - first], reinterpret_cast<Parts>(Point(row, pair << 16, row.v).Column()));
    }

    constexpr int LeastPlain = 8;  // shorter stretches aren't worth it
    const bool copies = std::is_same_v<Mode, Over> && !row.tinted;
    std::int32_t u = row.u & 0xFFFF;
    for (int i = 0; i < row.count;) {
        const std::uint32_t *const at = &line[u >> 16], *other = at + 1;
        while (other != line.data() + line.size() && *other == *at) other++;
        const auto plainEnd = static_cast<std::int32_t>(other - line.data() - 1) << 16;
        if (const int left = row.count - i, same = row.uStep == 0 ? left : std::min((plainEnd - u + row.uStep - 1) / row.uStep, left); same >= LeastPlain) {
            DrawPlain<Mode>(row.target + i, same, *at, row);
            i += same, u += same * row.uStep;
            continue;
        }
        const bool isLast = i + 1 == row.count;
        const std::int32_t next = isLast ? u : u + row.uStep;
        std::uint64_t one, two;
        std::memcpy(&one, &line[u >> 16], sizeof one);
        std::memcpy(&two, &line[next >> 16], sizeof two);
        if ((one | two) != 0 || !Mode::SkipsClear) {
            Parts above = Sample(Point::Load(one), Point::Load(two), u, next);
            if (row.tinted) above = above * row.tint >> 8;
            if (isLast) MixOne<Mode>(row.target[i], above);
            else Store(row.target + i, copies && (one & two & Opaque) == Opaque ? above : Mode::Mix(Load(row.target + i), above));
        }
        i += 2, u += 2 * row.uStep;
    }
}

template <class Mode>
void DrawRow(const Row& row) {
    const bool isStretched = row.uStep >= 0 && row.uStep <= 1 << 16 && row.vStep == 0;
    const bool isWhole = isStretched && row.uStep == 1 << 16 && ((row.u | row.v) & 0xFFFF) == 0;
    return isWhole ? DrawWhole<Mode>(row) : isStretched ? DrawStretched<Mode>(row) : DrawSampled<Mode>(row);
}

void DrawRow(const Row& row, Piece::Mode mode) {
    switch (mode) {
        case Piece::Mode::Over: return DrawRow<Over>(row);
        case Piece::Mode::Multiply: return DrawRow<Multiply>(row);
        case Piece::Mode::Keep: return DrawRow<Keep>(row);
        case Piece::Mode::Erase: return DrawRow<Erase>(row);
    }
}

// Where the line at height y runs through a convex shape.
struct Span {
    float left, right;
};
Span Cross(const Shape& shape, float y) {
    Span span{1e9f, -1e9f};
    for (int i = 0; i < shape.count; i++) {
        const Vec2 a = shape.corners[i], b = shape.corners[i + 1 == shape.count ? 0 : i + 1];
        if ((a.y <= y) == (b.y <= y)) continue;
        const float x = a.x + (y - a.y) / (b.y - a.y) * (b.x - a.x);
        span.left = std::min(span.left, x);
        span.right = std::max(span.right, x);
    }
    return span;
}

// Leaves the steps with which a value that starts at `from` lies between two others.
inline void NarrowDown(Span& steps, std::int32_t from, std::int32_t step, std::int32_t least, std::int32_t most) {
    if (step == 0) {
        if (from < least || from >= most) steps.right = steps.left;
        return;
    }
    const float one = 1 / static_cast<float>(step);
    const float toLeast = static_cast<float>(least - from) * one, toMost = static_cast<float>(most - from) * one;
    steps.left = std::max(steps.left, std::min(toLeast, toMost));
    steps.right = std::min(steps.right, std::max(toLeast, toMost));
}

// From a pixel on, those that are drawn, and where in the raster the first one lies.
struct Stretch {
    int first = 0, begin = 0, end = 0;
    std::int32_t u = 0, v = 0;

    bool IsEmpty() const { return begin >= end; }
};

std::uint32_t ToPixel(Color color) {
    return static_cast<std::uint32_t>(ToByte(color.a)) << 24 | ToByte(color.r * color.a) << 16 | ToByte(color.g * color.a) << 8 | ToByte(color.b * color.a);
}

Parts ToParts(Color tint) {
    const auto part = [](float value) { return static_cast<std::uint16_t>(std::lround(std::clamp(value, 0.f, 1.f) * 256)); };
    const std::uint16_t b = part(tint.b), g = part(tint.g), r = part(tint.r), a = part(tint.a);
    return Parts{b, g, r, a, b, g, r, a};
}

std::int32_t Fixed(float value) { return static_cast<std::int32_t>(value * 65536 + (value < 0 ? -0.5f : 0.5f)); }

// Without the call that std::ceil is on older processors.
int RoundedUp(float value) {
    const int whole = static_cast<int>(value);
    return whole + (static_cast<float>(whole) < value);
}

// The first whole pixel whose centre lies at `place` or behind it.
int FirstPixel(float place) { return RoundedUp(place - 0.5f); }

}  // namespace

MemoryTarget::MemoryTarget(int width, int height) { layers.push_back({Raster(Pixels(width + 2, height + 2), Raster::Framed()), {}}); }

void MemoryTarget::Resize(int width, int height) {
    if (Current().Width() == width && Current().Height() == height) return;
    layers.front().raster = Raster(Pixels(width + 2, height + 2), Raster::Framed());
}

// A layer over the whole screen takes as much memory as the screen. It goes once none so large was drawn for a while.
void MemoryTarget::ForgetLargeLayers() {
    constexpr int PicturesBetween = 60;
    if (++pictures % PicturesBetween != 0) return;
    for (std::size_t i = 1; i < layers.size(); i++) {
        std::vector<std::uint32_t>& colors = layers[i].raster.pixels.colors;
        if (std::exchange(layers[i].largest, 0) * 2 < colors.capacity()) std::vector<std::uint32_t>().swap(colors);
    }
}

void MemoryTarget::Clear(Color color) {
    if (depth == 1) ForgetLargeLayers();
    Pixels& pixels = layers[depth - 1].raster.pixels;
    const int width = pixels.width - 2;
    for (int y = 0; y < pixels.height - 2; y++) {
        const auto fill = [&](int left, int right) { std::fill_n(pixels.Row(y + 1) + 1 + left, std::max(std::min(right, width) - left, 0), ToPixel(color)); };
        if (depth > 1) fill(0, width);
        else limit.ForEachRun(y, fill);
    }
}

// A piece as it lies on the pixels of a layer.
struct MemoryTarget::Placed {
    Shape shape;
    Transform2D toRaster;
    const Raster& raster;
    Piece::Mode mode;
    Parts tint;
    bool tinted;
    std::int32_t uStep, vStep;
    std::int32_t leastU, mostU, leastV, mostV;  // of the raster is drawn
    int left, top, right, bottom;               // pixels that it may touch

    bool isUpright;

    bool Has(std::int32_t u, std::int32_t v) const { return u >= leastU && u < mostU && v >= leastV && v < mostV; }
    Stretch StartAt(int x, int y) const {
        const Vec2 start = toRaster.Apply({static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f});
        return {x, 0, 0, Fixed(start.x + 0.5f), Fixed(start.y + 0.5f)};
    }
    Stretch StretchAt(int y, int left, int right) const;
};

// The pixels of a row that it covers, between two others.
Stretch MemoryTarget::Placed::StretchAt(int y, int left, int right) const {
    const Span span = Cross(shape, static_cast<float>(y) + 0.5f);
    const int first = std::max(FirstPixel(span.left), 0), last = std::min(FirstPixel(span.right), right);
    Stretch stretch = StartAt(first, y);
    Span range{static_cast<float>(std::max(left - first, 0)), static_cast<float>(last - first)};
    NarrowDown(range, stretch.u, uStep, leastU, mostU);
    NarrowDown(range, stretch.v, vStep, leastV, mostV);
    if (range.left >= range.right) return {};

    // Rounding may have left a pixel too much.
    const auto has = [&](int step) { return Has(stretch.u + step * uStep, stretch.v + step * vStep); };
    stretch.begin = static_cast<int>(range.left), stretch.end = RoundedUp(range.right);
    while (stretch.begin < stretch.end && !has(stretch.begin)) stretch.begin++;
    while (stretch.begin < stretch.end && !has(stretch.end - 1)) stretch.end--;
    return stretch;
}

void MemoryTarget::Draw(const Piece& piece) {
    if (!piece.raster->HasColors()) return;  // a chip has them
    Layer& layer = layers[depth - 1];
    Pixels& target = layer.raster.pixels;
    const Pixels& from = piece.raster->pixels;

    const Vec2 origin = layer.origin;
    const float resolution = layer.resolution, pixel = 1 / resolution;
    const Transform2D toRaster = piece.toRaster * Transform2D{pixel, 0, 0, pixel, origin.x, origin.y};

    // Clear pixels change nothing, except where they are to multiply or to cut.
    const bool all = piece.mode == Piece::Mode::Multiply || piece.mode == Piece::Mode::Keep;
    const auto& content = piece.raster->content;
    const int least[] = {all ? 0 : std::max(content.left - 1, 0), all ? 0 : std::max(content.top - 1, 0)};
    const int most[] = {all ? from.width - 1 : std::min(content.right, from.width - 1), all ? from.height - 1 : std::min(content.bottom, from.height - 1)};
    const Box seen = Shape::Of({static_cast<float>(least[0]) - 1, static_cast<float>(least[1]) - 1, static_cast<float>(most[0] - least[0]) + 1, static_cast<float>(most[1] - least[1]) + 1})
                         .Moved(toRaster.Inverse()).Bounds();

    const Shape shape = piece.shape.Moved({resolution, 0, 0, resolution, -origin.x * resolution, -origin.y * resolution});
    const Box bounds = shape.Bounds();
    const Placed placed{shape, toRaster, *piece.raster, piece.mode, ToParts(piece.tint), piece.tint != Color{}, Fixed(toRaster.a), Fixed(toRaster.b),
                        least[0] << 16, most[0] << 16, least[1] << 16, most[1] << 16,
                        std::max(FirstPixel(std::max(bounds.x, seen.x)), 0), std::max(FirstPixel(std::max(bounds.y, seen.y)), 0),
                        std::min(FirstPixel(std::min(bounds.Right(), seen.Right())), target.width - 2),
                        std::min(FirstPixel(std::min(bounds.Top(), seen.Top())), target.height - 2),
                        toRaster.b == 0 && toRaster.c == 0 && shape.IsUpright()};
    if (depth > 1) return DrawRows(placed, placed.top, placed.bottom, placed.left, placed.right);  // layers are always drawn whole
    for (int top = placed.top, bottom; top < placed.bottom; top = bottom) {
        bottom = std::min(Squares::EndOfRow(top), placed.bottom);
        limit.ForEachRun(top, [&](int left, int right) { DrawRows(placed, top, bottom, std::max(left, placed.left), std::min(right, placed.right)); });
    }
}

void MemoryTarget::DrawRows(const Placed& placed, int top, int bottom, int left, int right) {
    if (left >= right) return;
    Pixels& target = layers[depth - 1].raster.pixels;
    Stretch stretch;
    for (int y = top; y < bottom; y++) {
        // What stands upright covers the same stretch of each row.
        if (placed.isUpright && !stretch.IsEmpty()) stretch.v = placed.StartAt(stretch.first, y).v;
        else stretch = placed.StretchAt(y, left, right);
        const std::int32_t u = stretch.u + stretch.begin * placed.uStep, v = stretch.v + stretch.begin * placed.vStep;
        if (stretch.IsEmpty() || !placed.Has(u, v)) continue;
        std::uint32_t* const begin = target.Row(y + 1) + 1 + stretch.first + stretch.begin;
        DrawRow({begin, stretch.end - stretch.begin, placed.raster, u, v, placed.uStep, placed.vStep, placed.tint, placed.tinted}, placed.mode);
    }
}

void MemoryTarget::BeginLayer(const Box& area, float resolution, Color color) {
    if (depth == layers.size()) layers.push_back({Raster(Pixels()), {}});
    Layer& layer = layers[depth++];
    Pixels& pixels = layer.raster.pixels;
    pixels.width = std::max(static_cast<int>(std::ceil(area.width * resolution)), 1) + 2;
    pixels.height = std::max(static_cast<int>(std::ceil(area.height * resolution)), 1) + 2;
    pixels.colors.assign(static_cast<std::size_t>(pixels.width) * pixels.height, 0);
    layer.largest = std::max(layer.largest, pixels.colors.size());
    layer.raster.content = {0, 0, pixels.width, pixels.height};
    layer.origin = {area.x, area.y};
    layer.resolution = resolution;
    if (color.a > 0) Clear(color);
}

void MemoryTarget::EndLayer(Color tint, Piece::Mode mode) {
    const Layer& layer = layers[--depth];
    const float resolution = layer.resolution;
    const Box area{layer.origin.x, layer.origin.y, static_cast<float>(layer.raster.Width()) / resolution, static_cast<float>(layer.raster.Height()) / resolution};
    Draw({&layer.raster, {resolution, 0, 0, resolution, -area.x * resolution, -area.y * resolution}, Shape::Of(area), tint, mode});
}

Pixels MemoryTarget::Read() {
    const Raster& raster = layers.front().raster;
    Pixels inner(raster.Width(), raster.Height());
    for (int y = 0; y < inner.height; y++) std::copy_n(raster.pixels.Row(y + 1) + 1, inner.width, inner.Row(y));
    return inner;
}
