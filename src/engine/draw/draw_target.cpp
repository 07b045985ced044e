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
    number = ++count;
    MeasureContent();
}

Raster::Raster(const Pixels& inner) : Raster(AddFrame(inner), Framed()) {}

void Raster::MeasureContent() {
    const auto isSeen = [](std::uint32_t pixel) { return pixel != 0; };
    content = {pixels.width, pixels.height, 0, 0};
    for (int y = 0; y < pixels.height; y++) {
        const std::uint32_t *row = pixels.Row(y), *end = row + pixels.width;
        const std::uint32_t* first = std::find_if(row, end, isSeen);
        if (first == end) continue;
        while (!isSeen(end[-1])) end--;
        content = {std::min(content.left, static_cast<int>(first - row)), std::min(content.top, y), std::max(content.right, static_cast<int>(end - row)), y + 1};
    }
}

void Raster::LeaveTo(const std::shared_ptr<const void>& mark) const {
    if (!canBeMadeAgain) return;
    keeper = mark;
    std::vector<std::uint32_t>().swap(pixels.colors);
}

const Raster& Raster::White() {
    static const Raster white(Pixels(4, 4, 0xFFFFFFFF), Framed());
    return white;
}

Shape Shape::Moved(const Transform2D& by) const {
    Shape moved;
    moved.count = count;
    for (int i = 0; i < count; i++) moved.corners[i] = by.Apply(corners[i]);
    return moved;
}

Shape Shape::Cut(Vec2 line, Vec2 side) const {
    Shape cut;
    const auto distance = [&](Vec2 point) { return (point.x - line.x) * side.x + (point.y - line.y) * side.y; };
    for (int i = 0; i < count && cut.count + 2 <= static_cast<int>(cut.corners.size()); i++) {
        const Vec2 a = corners[i], b = corners[i + 1 == count ? 0 : i + 1];
        const float atA = distance(a), atB = distance(b);
        if (atA >= 0) cut.corners[cut.count++] = a;
        if ((atA >= 0) != (atB >= 0)) cut.corners[cut.count++] = Lerp(a, b, atA / (atA - atB));
    }
    return cut;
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
