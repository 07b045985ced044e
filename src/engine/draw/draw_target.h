#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <cstdint>
#include <limits>
#include <memory>

#include "engine/core/geometry.h"
#include "engine/draw/pixels.h"

// Pixels that are ready to be drawn, with one clear pixel around them so that turned edges come out smooth.
struct Raster {
    mutable Pixels pixels;     // without colours while a chip keeps them
    std::uint32_t number = 0;  // by which a chip's memory knows it
    bool canBeMadeAgain = false;
    struct Part {
        int left = 0, top = 0, right = 0, bottom = 0;
        bool Has(int x, int y, int width) const { return x >= left && x + width <= right && y >= top && y < bottom; }
    };
    Part content;  // outside of these pixels it is clear. Pictures have wide margins, above all the parts of puppets
    Part opaque;   // nothing shines through these; there may be others

    explicit Raster(const Pixels& inner);
    struct Framed {};
    Raster(Pixels&& pixels, Framed);  // they have that frame already
    int Width() const { return pixels.width - 2; }
    int Height() const { return pixels.height - 2; }

    // Two memories needn't hold the same: a chip that has taken the colours is their keeper until it drops its mark.
    void LeaveTo(const std::shared_ptr<const void>& mark) const;
    bool HasColors() const { return !pixels.colors.empty(); }
    bool IsLost() const { return !HasColors() && keeper.expired(); }

    static const Raster& White();  // for plain colours: white all over

private:
    void MeasureContent();
    void MeasureOpaque();

    mutable std::weak_ptr<const void> keeper;
};

Box Common(const Box& a, const Box& b);  // what lies in both

// A convex shape on the screen. Points count pixels from its upper left corner.
struct Shape {
    std::array<Vec2, 12> corners;
    int count = 0;

    static Shape Of(const Box& box) { return {{{{box.x, box.y}, {box.Right(), box.y}, {box.Right(), box.Top()}, {box.x, box.Top()}}}, 4}; }
    Shape Moved(const Transform2D& by) const;
    // What lies on that side of a line to which `side` points.
    Shape Cut(Vec2 line, Vec2 side) const;
    Box Bounds() const;
    bool IsUpright() const;  // it is a rectangle that isn't turned
};

// A part of a raster on the screen.
struct Piece {
    const Raster* raster = nullptr;
    Transform2D toRaster;  // where in the raster a point of the screen lies
    Shape shape;
    Color tint;            // its colours multiplied with its opacity; without opacity it adds light
    // Keep: what lies there stays as far as the raster is opaque. Erase: as far as it is clear.
    enum class Mode { Over, Multiply, Keep, Erase } mode = Mode::Over;
};

// Some of the squares into which the screen is cut. The last ones of a row or a column reach on to the end.
struct Squares {
    static constexpr int Size = 40, Count = 64;
    std::array<std::uint64_t, Count> rows{};  // a bit for each square, the leftmost one lowest

    static Squares All() {
        Squares all;
        all.rows.fill(~std::uint64_t{0});
        return all;
    }

    static int EndOfRow(int y) { return y / Size + 1 < Count ? (y / Size + 1) * Size : std::numeric_limits<int>::max(); }

    // Calls run(left, right) for each stretch of pixels that lies in them, at this height.
    template <class Run>
    void ForEachRun(int y, Run run) const {
        std::uint64_t row = rows[std::min(y / Size, Count - 1)];
        while (row != 0) {
            const int begin = std::countr_zero(row), end = begin + std::countr_one(row >> begin);
            run(begin * Size, end < Count ? end * Size : std::numeric_limits<int>::max());
            row = end < Count ? row >> end << end : 0;
        }
    }
};

// Where pieces are drawn: into memory, or by a graphics chip.
class DrawTarget {
public:
    virtual ~DrawTarget() = default;

    virtual void Clear(Color color) = 0;
    virtual void Draw(const Piece& piece) = 0;

    // What is drawn between these goes to a layer of its own, which covers so many pixels and has so much of their
    // resolution. At the end it is drawn onto what lies below.
    virtual void BeginLayer(const Box& area, float resolution, Color color) = 0;
    virtual void EndLayer(Color tint, Piece::Mode mode) = 0;

    virtual Pixels Read() = 0;  // what has been drawn

    // From now on only there: the rest stays as it is. A chip begins each picture anew, and can't.
    virtual bool CanLimit() const { return false; }
    virtual void Limit(const Squares&) {}

    // Of a window: takes its new size, and shows what has been drawn.
    virtual void Resize(int, int) {}
    virtual void ForgetAll() {}  // the chip's memory is lost
    virtual void Present() {}
};
