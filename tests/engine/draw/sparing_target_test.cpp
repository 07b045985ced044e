/*
 * Checks that a sparing target shows the same as a picture drawn anew, and that it leaves out what
 * is hidden. Artist sends the same random pieces to a fresh MemoryTarget and to the sparing one,
 * which is kept over the frames. After Present both have to match in every pixel; then one piece
 * is replaced and the next frame begins. The second test counts the draws that reach the wrapped
 * target.
 */
#include "engine/draw/sparing_target.h"

#include <gtest/gtest.h>

#include <random>

#include "engine/draw/memory_target.h"

namespace {

// A panel with clear corners, one with a clear middle, and a plain surface.
std::vector<Raster> SomeRasters() {
    const auto draw = [](int size, auto colorAt) {
        Pixels pixels(size, size);
        for (int y = 0; y < size; y++)
            for (int x = 0; x < size; x++) pixels.Row(y)[x] = colorAt(x, y);
        return Raster(pixels);
    };
    std::vector<Raster> rasters;
    // The colour part is at most 149 * 771 + 149 * 65 = 124564, less than 0x1000000, so it does
    // not spill into alpha.
    rasters.push_back(draw(150, [](int x, int y) { return x + y < 20 || x + y > 280 ? 0 : 0xFF000000 | static_cast<std::uint32_t>(x * 771 + y * 65); }));
    rasters.push_back(draw(90, [](int x, int y) { return x > 20 && x < 70 && y > 30 ? 0x40102030 : 0xFF8040F0; }));
    rasters.push_back(draw(8, [](int, int) { return 0xFF60A0C0; }));
    return rasters;
}

class Artist {
public:
    // The pieces keep pointers into this list, so it has to outlive the artist and must not grow.
    explicit Artist(const std::vector<Raster>& rasters) : rasters(rasters) {
        for (int i = 0; i < 25; i++) things.push_back(Some());
    }

    void ChangeSome() { things[random() % things.size()] = Some(); }

    void Draw(DrawTarget& target) const {
        target.Clear({0.2f, 0.4f, 0.6f, 1});
        for (const Thing& thing : things) {
            if (thing.inLayer) target.BeginLayer(Whole(thing.piece.shape.Bounds()), 1, {0, 0, 0, 0});
            target.Draw(thing.piece);
            if (thing.inLayer) target.EndLayer({0.5f, 0.5f, 0.5f, 0.5f}, Piece::Mode::Over);
        }
    }

private:
    struct Thing {
        Piece piece;
        bool inLayer;
    };

    // Starting at the floor moves the far edge back by up to one, hence the + 1: x 10.7 and width
    // 5.9 end at 16.6, where 10 + 6 falls short and 10 + 7 does not.
    static Box Whole(const Box& box) { return {std::floor(box.x), std::floor(box.y), std::ceil(box.width) + 1, std::ceil(box.height) + 1}; }

    Thing Some() {
        const auto upTo = [&](int most) { return static_cast<float>(random() % most); };
        const Raster& raster = rasters[random() % rasters.size()];
        const bool isStretched = random() % 3 == 0;
        const Vec2 scale = isStretched ? Vec2{0.5f + upTo(40) / 10, 0.5f + upTo(40) / 10} : Vec2{1, 1};
        // Places run from -50 to 349 across and to 249 in height, so some pieces hang over the
        // target's edges.
        const Transform2D place = Transform2D::From({upTo(400) - 50, upTo(300) - 50}, random() % 4 == 0 ? upTo(90) : 0, scale);
        const Shape shape = Shape::Of({0, 0, static_cast<float>(raster.Width()), static_cast<float>(raster.Height())}).Moved(place);
        const Color tint = random() % 4 == 0 ? Color{0.5f, 0.25f, 0.5f, 0.5f} : Color{};
        return {{&raster, place.Inverse(), shape, tint}, random() % 8 == 0};
    }

    const std::vector<Raster>& rasters;
    // With a fixed seed, a frame that fails does so again in the next run.
    std::mt19937 random{7};
    std::vector<Thing> things;
};

TEST(SparingTargetTest, ShowsWhatAWholeNewPictureWould) {
    const std::vector<Raster> rasters = SomeRasters();
    Artist artist(rasters);
    const std::unique_ptr<DrawTarget> sparing = MakeSparing(std::make_unique<MemoryTarget>(403, 301));
    for (int frame = 0; frame < 300; frame++) {
        MemoryTarget whole(403, 301);
        artist.Draw(whole);
        artist.Draw(*sparing);
        sparing->Present();
        ASSERT_EQ(sparing->Read().colors, whole.Read().colors) << "frame " << frame;
        artist.ChangeSome();
    }
}

// Whoever stands behind an opaque panel costs nothing, and is there once it has gone.
TEST(SparingTargetTest, DrawsNothingThatIsHidden) {
    struct Counting : MemoryTarget {
        using MemoryTarget::MemoryTarget;
        void Draw(const Piece& piece) override {
            drawn++;
            MemoryTarget::Draw(piece);
        }
        int drawn = 0;
    };
    const std::vector<Raster> rasters = SomeRasters();
    const auto piece = [&](const Raster& raster, float x, float y) {
        // The matrix leads from the target back into the raster, hence the minus signs.
        return Piece{&raster, {1, 0, 0, 1, -x, -y}, Shape::Of({x, y, static_cast<float>(raster.Width()), static_cast<float>(raster.Height())}), {}};
    };
    auto owned = std::make_unique<Counting>(400, 300);
    // Taken before the move, it stays valid as long as sparing lives, since the object changes its
    // owner but not its address.
    const Counting& target = *owned;
    const std::unique_ptr<DrawTarget> sparing = MakeSparing(std::move(owned));
    const auto show = [&](float guestX, bool panel) {
        sparing->Clear({});
        sparing->Draw(piece(rasters[2], guestX, 100));
        if (panel) sparing->Draw(piece(rasters[0], 30, 30));
        sparing->Present();
        return target.drawn;
    };
    const int first = show(90, true);
    // The guest spans 90 to 98 across, behind the opaque part of the panel at 30 to 180, so the
    // panel is the one draw.
    EXPECT_EQ(first, 1);
    // The count runs on over the frames: a step behind the panel adds nothing, and taking the
    // panel away adds the guest alone.
    EXPECT_EQ(show(95, true), first);
    EXPECT_EQ(show(95, false), first + 1);
    EXPECT_EQ(sparing->Read().At(98, 104), 0xFF60A0C0);
}

}  // namespace
