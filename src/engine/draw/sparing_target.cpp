#include "engine/draw/sparing_target.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <string_view>
#include <utility>
#include <vector>

namespace {

// Squares of the screen, from one to another.
struct Range {
    int left = 0, top = 0, right = 0, bottom = 0;

    template <class Do>
    void ForEach(Do call) const {
        for (int y = top; y < bottom; y++)
            for (int x = left; x < right; x++) call(x, y);
    }
    // Is any of these among them?
    bool Meets(const Squares& squares) const {
        const std::uint64_t behindRight = right < Squares::Count ? ~std::uint64_t{0} << right : 0, columns = ~std::uint64_t{0} << left & ~behindRight;
        return std::any_of(squares.rows.begin() + top, squares.rows.begin() + bottom, [&](std::uint64_t row) { return (row & columns) != 0; });
    }
};

Range Touched(const Box& area) {
    const auto square = [](float place) { return static_cast<int>(std::clamp(place / Squares::Size, 0.f, Squares::Count - 1.f)); };
    return {square(area.x - 1), square(area.y - 1), square(area.Right() + 1) + 1, square(area.Top() + 1) + 1};
}

Range Inside(const Box& area) {
    const auto square = [](float place) { return static_cast<int>(std::clamp(place, 0.f, Squares::Count - 1.f)); };
    constexpr float Size = Squares::Size;
    return {square(std::ceil(area.x / Size)), square(std::ceil(area.y / Size)), square(std::floor(area.Right() / Size)), square(std::floor(area.Top() / Size))};
}

// Where nothing shines through a piece. Turned ones and those that aren't rectangles don't count.
Box OpaquePart(const Piece& piece) {
    const Transform2D& to = piece.toRaster;
    if (piece.mode != Piece::Mode::Over || piece.tint.a < 0.999f || to.b != 0 || to.c != 0 || to.a <= 0 || to.d <= 0 || !piece.shape.IsUpright()) return {};
    // Between two pixels of its raster both count, and rounding may take a little of the next one.
    constexpr float Frame = 1, Margin = 0.5f + 1.f / 64;
    const Raster::Part& opaque = piece.raster->opaque;
    const float left = (static_cast<float>(opaque.left) - Frame + Margin - to.x) / to.a, top = (static_cast<float>(opaque.top) - Frame + Margin - to.y) / to.d;
    const float right = (static_cast<float>(opaque.right) - Frame - Margin - to.x) / to.a,
                bottom = (static_cast<float>(opaque.bottom) - Frame - Margin - to.y) / to.d;
    return Common({left, top, right - left, bottom - top}, piece.shape.Bounds());
}

class SparingTarget : public DrawTarget {
public:
    explicit SparingTarget(std::unique_ptr<DrawTarget> target) : target(std::move(target)) {}

    void Clear(Color color) override {
        if (depth == 0) {
            notes.clear();
            prints = {};
            firsts = {};
        }
        Note({{nullptr, {}, {}, color}, {}, 1, Kind::Clear}, Everywhere);
    }
    void Draw(const Piece& piece) override {
        Note({piece, {}, 1, Kind::Draw}, Touched(piece.shape.Bounds()));
        if (depth == 0) Hide(Inside(OpaquePart(piece)));
    }
    void BeginLayer(const Box& area, float resolution, Color color) override {
        if (depth++ == 0) layer = Touched(area);
        Note({{nullptr, {}, {}, color}, area, resolution, Kind::BeginLayer}, layer);
    }
    void EndLayer(Color tint, Piece::Mode mode) override {
        Note({{nullptr, {}, {}, tint, mode}, {}, 1, Kind::EndLayer}, layer);
        depth--;
    }

    Pixels Read() override { return target->Read(); }

    void Resize(int width, int height) override {
        shown = {};
        target->Resize(width, height);
    }
    void ForgetAll() override {
        shown = {};
        target->ForgetAll();
    }

    void Present() override {
        if (prints == shown) return;
        Squares changed = target->CanLimit() ? Squares() : Squares::All(), open;
        Everywhere.ForEach([&](int x, int y) { changed.rows[y] |= std::uint64_t{prints[y][x] != shown[y][x]} << x; });
        shown = prints;

        // Each square is drawn from that command on which hides all before it.
        Everywhere.ForEach([&](int x, int y) { open.rows[y] |= changed.rows[y] & std::uint64_t{firsts[y][x] == 0} << x; });
        target->Limit(open);
        for (std::uint32_t i = 0; i < notes.size(); i++) {
            const Noted& note = notes[i];
            if (note.hides.left < note.hides.right) {
                note.hides.ForEach([&](int x, int y) { open.rows[y] |= changed.rows[y] & std::uint64_t{firsts[y][x] == i} << x; });
                target->Limit(open);
            }
            if (note.touches.Meets(open)) Repeat(note.command);
        }
        target->Present();
    }

private:
    enum class Kind { Clear, Draw, BeginLayer, EndLayer };
    struct Command {
        Piece piece;  // of the others its tint and mode
        Box area;
        float resolution;
        Kind kind;
    };
    struct Noted {
        Command command;
        Range touches, hides;
    };
    template <class T>
    using PerSquare = std::array<std::array<T, Squares::Count>, Squares::Count>;
    static constexpr Range Everywhere{0, 0, Squares::Count, Squares::Count};

    // What is drawn into a layer counts for all that the layer covers.
    void Note(const Command& command, const Range& range) {
        const Range& touched = depth > 0 ? layer : range;
        notes.push_back({command, touched, {}});
        const std::string_view bytes(reinterpret_cast<const char*>(&command), sizeof command);
        print = std::hash<std::string_view>()(bytes) + (command.piece.raster ? command.piece.raster->number : 0);
        touched.ForEach([&](int x, int y) { prints[y][x] = prints[y][x] * 0x9E3779B97F4A7C15u + print; });
    }

    // The last command hides all that lies in these squares so far. It may even change there unseen.
    void Hide(const Range& range) {
        notes.back().hides = range;
        range.ForEach([&](int x, int y) { prints[y][x] = print, firsts[y][x] = static_cast<std::uint32_t>(notes.size() - 1); });
    }

    void Repeat(const Command& command) {
        const Piece& piece = command.piece;
        switch (command.kind) {
            case Kind::Clear: return target->Clear(piece.tint);
            case Kind::Draw: return target->Draw(piece);
            case Kind::BeginLayer: return target->BeginLayer(command.area, command.resolution, piece.tint);
            case Kind::EndLayer: return target->EndLayer(piece.tint, piece.mode);
        }
    }

    std::unique_ptr<DrawTarget> target;
    std::vector<Noted> notes;
    std::uint64_t print = 0;  // of the last one
    PerSquare<std::uint64_t> prints{}, shown{};  // stand for all that is seen there
    PerSquare<std::uint32_t> firsts{};           // the first command that is seen there
    Range layer;  // the outermost one that is open
    int depth = 0;
};

}  // namespace

std::unique_ptr<DrawTarget> MakeSparing(std::unique_ptr<DrawTarget> target) { return std::make_unique<SparingTarget>(std::move(target)); }
