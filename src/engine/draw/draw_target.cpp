/*
 * Prepares rasters for drawing and does the geometry of convex shapes. A raster is framed if need
 * be, numbered and then measured once, so its content and opaque parts stay known after LeaveTo
 * has given its colours away. Shapes are values: moving or cutting one returns a new one.
 */
#include "engine/draw/draw_target.h"

#include <algorithm>
#include <atomic>

namespace {

Pixels AddFrame(const Pixels& inner) {
    Pixels framed(inner.width + 2, inner.height + 2);
    for (int y = 0; y < inner.height; y++) std::copy_n(inner.Row(y), inner.width, framed.Row(y + 1) + 1);
    return framed;
}

}  // namespace

Raster::Raster(Pixels&& framed, Framed) : pixels(std::move(framed)) {
    static std::atomic<std::uint32_t> count = 0;  // workers make them too
    // The value of the increment itself is taken, so two threads can't get the same number. The
    // first raster gets 1, which leaves 0 for none.
    number = ++count;
    MeasureContent();
    MeasureOpaque();
}

Raster::Raster(const Pixels& inner) : Raster(AddFrame(inner), Framed()) {}

void Raster::MeasureContent() {
    const auto isSeen = [](std::uint32_t pixel) { return pixel != 0; };
    // Starts inside out, so that the first row with a seen pixel sets all four sides. A wholly
    // clear picture stays like this, and Has is false for it.
    content = {pixels.width, pixels.height, 0, 0};
    for (int y = 0; y < pixels.height; y++) {
        const std::uint32_t *row = pixels.Row(y), *end = row + pixels.width;
        const std::uint32_t* first = std::find_if(row, end, isSeen);
        // Past this check the row has a seen pixel, at which the loop back from the end must stop.
        if (first == end) continue;
        while (!isSeen(end[-1])) end--;
        content = {std::min(content.left, static_cast<int>(first - row)), std::min(content.top, y), std::max(content.right, static_cast<int>(end - row)), y + 1};
    }
}

// In rounded panels and the like it reaches from the middle as far up and down as the middle row is wide.
void Raster::MeasureOpaque() {
    const auto isOpaque = [](std::uint32_t pixel) { return pixel >= 0xFF000000; };
    const int x = pixels.width / 2, y = pixels.height / 2;
    const std::uint32_t *row = pixels.Row(y), *end = row + pixels.width;
    // Begins with no height: the last loop tests the middle row itself. If the pixels around the
    // middle are clear, left equals right and the part has no width, so Has finds nothing in it.
    opaque = {x, y, static_cast<int>(std::find_if_not(row + x, end, isOpaque) - row), y};
    while (opaque.left > 0 && isOpaque(row[opaque.left - 1])) opaque.left--;
    const auto isFull = [&](int at) { return std::all_of(pixels.Row(at) + opaque.left, pixels.Row(at) + opaque.right, isOpaque); };
    while (opaque.top > 0 && isFull(opaque.top - 1)) opaque.top--;
    while (opaque.bottom < pixels.height && isFull(opaque.bottom)) opaque.bottom++;
}

void Raster::LeaveTo(const std::shared_ptr<const void>& mark) const {
    if (!canBeMadeAgain) return;
    keeper = mark;
    // The swap frees the memory, which clear() would keep. Width and height stay.
    std::vector<std::uint32_t>().swap(pixels.colors);
}

const Raster& Raster::White() {
    static const Raster white(Pixels(4, 4, 0xFFFFFFFF), Framed());
    return white;
}

Box Common(const Box& a, const Box& b) {
    const float left = std::max(a.x, b.x), top = std::max(a.y, b.y);
    // Boxes that don't meet give a size of 0, not a negative one.
    return {left, top, std::max(std::min(a.Right(), b.Right()) - left, 0.f), std::max(std::min(a.Top(), b.Top()) - top, 0.f)};
}

Shape Shape::Moved(const Transform2D& by) const {
    Shape moved;
    moved.count = count;
    for (int i = 0; i < count; i++) moved.corners[i] = by.Apply(corners[i]);
    return moved;
}

// Walks along the edges, keeps the corners on the wanted side and adds a point where an edge
// crosses the line. With distances 3 and -1 that point lies 3 / 4 of the way; the length of `side`
// cancels out.
Shape Shape::Cut(Vec2 line, Vec2 side) const {
    Shape cut;
    const auto distance = [&](Vec2 point) { return (point.x - line.x) * side.x + (point.y - line.y) * side.y; };
    // One corner can add two points, so there must be room for both.
    for (int i = 0; i < count && cut.count + 2 <= static_cast<int>(cut.corners.size()); i++) {
        const Vec2 a = corners[i], b = corners[i + 1 == count ? 0 : i + 1];
        const float atA = distance(a), atB = distance(b);
        if (atA >= 0) cut.corners[cut.count++] = a;
        if ((atA >= 0) != (atB >= 0)) cut.corners[cut.count++] = Lerp(a, b, atA / (atA - atB));
    }
    return cut;
}

bool Shape::IsUpright() const {
    const Box box = Bounds();
    // The comparison is exact: a corner that is off by a fraction makes it false.
    return count == 4 && std::all_of(corners.begin(), corners.begin() + 4, [&](Vec2 corner) {
        return (corner.x == box.x || corner.x == box.Right()) && (corner.y == box.y || corner.y == box.Top());
    });
}

Box Shape::Bounds() const {
    if (count == 0) return {};
    Vec2 least = corners[0], most = corners[0];
    for (int i = 1; i < count; i++) {
        least = {std::min(least.x, corners[i].x), std::min(least.y, corners[i].y)};
        most = {std::max(most.x, corners[i].x), std::max(most.y, corners[i].y)};
    }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}
