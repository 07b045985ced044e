#include "engine/draw/sparing_target.h"

#include <algorithm>
#include <array>
#include <functional>
#include <string_view>
#include <utility>
#include <vector>

namespace {

class SparingTarget : public DrawTarget {
public:
    explicit SparingTarget(std::unique_ptr<DrawTarget> target) : target(std::move(target)) {}

    void Clear(Color color) override {
        if (depth == 0) {
            commands.clear();
            squares = {};
        }
        Note({{nullptr, {}, {}, color}, {}, 1, Kind::Clear}, Everywhere);
    }
    void Draw(const Piece& piece) override { Note({piece, {}, 1, Kind::Draw}, piece.shape.Bounds()); }
    void BeginLayer(const Box& area, float resolution, Color color) override {
        if (depth++ == 0) layer = area;
        Note({{nullptr, {}, {}, color}, area, resolution, Kind::BeginLayer}, area);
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
        if (squares == shown) return;
        Changes changes;
        for (int y = 0; y < Changes::Count; y++) {
            int left = Changes::Count, right = 0;
            for (int x = 0; x < Changes::Count; x++)
                if (squares[y][x] != shown[y][x]) left = std::min(left, x), right = x + 1;
            changes.strips[y].left = left * Changes::Size;
            if (right < Changes::Count) changes.strips[y].right = right * Changes::Size;
        }
        shown = squares;
        target->Limit(changes);
        for (const Command& command : commands) Repeat(command);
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
    static constexpr Box Everywhere{0, 0, 1e6f, 1e6f};

    // What is drawn into a layer counts for all that the layer covers.
    void Note(const Command& command, const Box& area) {
        commands.push_back(command);
        const std::string_view bytes(reinterpret_cast<const char*>(&command), sizeof command);
        const std::uint64_t print = std::hash<std::string_view>()(bytes) + (command.piece.raster ? command.piece.raster->number : 0);
        const Box& covered = depth > 0 ? layer : area;
        const auto square = [](float place) { return static_cast<int>(std::clamp(place / Changes::Size, 0.f, Changes::Count - 1.f)); };
        const int left = square(covered.x - 1), right = square(covered.Right() + 1), bottom = square(covered.Top() + 1);
        for (int y = square(covered.y - 1); y <= bottom; y++)
            for (int x = left; x <= right; x++) squares[y][x] = squares[y][x] * 0x9E3779B97F4A7C15u + print;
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
    std::vector<Command> commands;
    // For each square of the screen a number that stands for all that is drawn there.
    std::array<std::array<std::uint64_t, Changes::Count>, Changes::Count> squares{}, shown{};
    Box layer;  // the outermost one that is open
    int depth = 0;
};

}  // namespace

std::unique_ptr<DrawTarget> MakeSparing(std::unique_ptr<DrawTarget> target) { return std::make_unique<SparingTarget>(std::move(target)); }
