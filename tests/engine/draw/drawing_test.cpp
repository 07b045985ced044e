/*
 * Checks the pixels, places and texts that the drawing code yields, mostly in pictures drawn in
 * memory. Draw puts a Sketch into the scene, takes one picture and clears the sketch away. At then
 * reads a colour, as 0xAARRGGBB, at a point of the canvas, whose origin is the screen's middle and
 * whose y points up. Other tests place real renderers, masks, particles or a camera. The last two
 * show the scene in an SDL window and compare that with the picture in memory.
 */
#include <SDL.h>

#include "engine/base/files.h"
#include "engine/base/jobs.h"
#include "engine/core/register.h"
#include "engine/draw/camera.h"
#include "engine/draw/drawing.h"
#include "engine/draw/memory_target.h"
#include "engine/draw/painter.h"
#include "engine/draw/particles.h"
#include "engine/draw/picture.h"
#include "engine/draw/screen.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/draw/text_layout.h"
#include "engine/draw/window_target.h"
#include "world.h"

namespace {

// Scales canvas units to world units without turn or shift, so that tests can give boxes in
// pixels.
constexpr Transform2D Canvas{View::CanvasUnit, 0, 0, View::CanvasUnit, 0, 0};

// Draws whatever a test says.
class Sketch : public Renderer {
public:
    // Has to be set before a picture is taken: calling an empty std::function throws.
    std::function<void(Painter&)> draw;

    void Draw(Painter& painter) override { draw(painter); }

private:
    DESCRIBE(Sketch, (Renderer), ())
};
REGISTER(Sketch);

// A screen on which one unit of the canvas is one pixel.
class DrawingTest : public WorldTest {
protected:
    DrawingTest() { Screen::SetSize(1920, 1080); }

    static Pixels Draw(std::function<void(Painter&)> draw) {
        SceneObject& object = SceneObject::Create("sketch");
        object.AddComponent<Sketch>().draw = std::move(draw);
        Pixels pixels = Drawing::Picture();
        object.Destroy();
        // Destruction waits for a frame; without this one the sketch would show up in the next
        // picture too.
        RunFrame();
        return pixels;
    }

    // The colour at a point of the canvas.
    static std::uint32_t At(const Pixels& pixels, int x, int y) { return pixels.At(960 + x, 539 - y); }

    static Picture& Art(const std::string& name) {
        Picture* const picture = Assets::Load<Picture>("art/" + name);
        if (!picture) throw std::runtime_error("there is no picture " + name);
        return *picture;
    }

    // A file of one plain colour.
    Picture& Plain(const std::string& color, int width, int height) {
        // Closes the width attribute and opens the height one, so the same piece of text serves
        // both the svg and the rect.
        const std::string size = std::to_string(width) + "\" height=\"" + std::to_string(height);
        // The path holds the colour alone, so one colour in two sizes would write to the same
        // file.
        WriteData("plain/" + color + ".svg", "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + size + "\" viewBox=\"0 0 " + std::to_string(width) + " " +
                                                 std::to_string(height) + "\"><rect width=\"" + size + "\" fill=\"#" + color + "\"/></svg>");
        Picture* const picture = Assets::Load<Picture>("plain/" + color);
        // The picture is loaded by now; what comes next, such as Art's pictures, is looked for in
        // data.
        Resources::SetRoot("data");
        return *picture;
    }
};

TEST_F(DrawingTest, PicturesAreTintedFilledAndClipped) {
    Picture& white = Plain("FFFFFF", 100, 100);
    const Pixels pixels = Draw([&](Painter& painter) {
        painter.FillBox(Canvas, {-960, -540, 1920, 1080}, {0, 0, 0, 1});
        painter.Draw(white, Canvas, {0, 0, 100, 100}, {1, 0, 0, 1});
        painter.Draw(white, Canvas, {200, 0, 100, 100}, {1, 1, 1, 0.5f});
        painter.Draw(white, Canvas, {400, 0, 100, 100}, {}, {Fill::Way::FromLeft, 0.3f});
        painter.Draw(white, Canvas, {600, 0, 100, 100}, {}, {Fill::Way::Clockwise, 0.625f});
        // Clips nest: what remains is where both overlap, x 0 to 50 and y 200 to 250. Both are
        // popped before the next draws, which lie outside.
        painter.PushClip(Canvas, {0, 200, 50, 200});
        painter.PushClip(Canvas, {0, 200, 100, 50});
        painter.Draw(white, Canvas, {0, 200, 100, 100});
        painter.PopClip();
        painter.PopClip();
        painter.Draw(white, Canvas, {200, 200, 100, 100}, {0.25f, 0.25f, 0.25f, 1}, {}, Blend::Add);
        painter.Draw(white, Canvas, {200, 200, 100, 100}, {0.25f, 0.25f, 0.25f, 1}, {}, Blend::Add);
        painter.Draw(white, Canvas * Transform2D::From({450, 250}, 45, {1, 1}), {-50, -50, 100, 100});
    });
    // Point (0, 0) is read from column 960, row 539, the first pixel to the right of the middle
    // and above it.
    EXPECT_EQ(At(pixels, 0, 0), 0xFFFF0000);
    EXPECT_EQ(At(pixels, 99, 99), 0xFFFF0000);
    EXPECT_EQ(At(pixels, 100, 50), 0xFF000000);
    // Half of white over black is about 128. The mask 255 takes the blue channel, which equals the
    // others in a grey.
    EXPECT_NEAR(At(pixels, 250, 50) & 255, 128, 1);

    // The picture begins at 400, and 0.3 of its 100 units end at 430.
    EXPECT_EQ(At(pixels, 429, 50), 0xFFFFFFFF);
    EXPECT_EQ(At(pixels, 430, 50), 0xFF000000);

    // Five eighths of a round: all but the upper left and the half behind the hand.
    EXPECT_EQ(At(pixels, 680, 90), 0xFFFFFFFF);
    EXPECT_EQ(At(pixels, 680, 10), 0xFFFFFFFF);
    EXPECT_EQ(At(pixels, 640, 10), 0xFFFFFFFF);
    // Seen from the middle at (650, 50), this point lies 256 degrees clockwise from the top, past
    // the hand at 0.625 * 360 = 225. The point before it, (640, 10), lies at 194.
    EXPECT_EQ(At(pixels, 610, 40), 0xFF000000);
    EXPECT_EQ(At(pixels, 620, 90), 0xFF000000);

    EXPECT_EQ(At(pixels, 49, 249), 0xFFFFFFFF);
    EXPECT_EQ(At(pixels, 50, 249), 0xFF000000) << "outside the first clip";
    EXPECT_EQ(At(pixels, 49, 250), 0xFF000000) << "outside the second clip";

    // A quarter of white was added twice: 64 + 64 = 128.
    EXPECT_NEAR(At(pixels, 250, 250) & 255, 128, 2);
    // Turned by 45 degrees, the square reaches 50 * 1.414 = 70.7 from (450, 250), so up to 320.7.
    // The point (405, 295) would be in the unturned square but is outside now, as 45 + 45 is more
    // than 70.7.
    EXPECT_EQ(At(pixels, 450, 315), 0xFFFFFFFF) << "the turned one's corner";
    EXPECT_EQ(At(pixels, 405, 295), 0xFF000000);
}

TEST_F(DrawingTest, StretchingKeepsTheCorners) {
    Picture& panel = Art("interface/panel");
    // The loop below compares corners of 80 by 80, so it relies on these cuts.
    ASSERT_EQ(panel.cuts, (Picture::Cuts{80, 80, 80, 80}));
    const Pixels own = Draw([&](Painter& painter) { painter.Draw(panel, Canvas, {-900, -500, 224, 224}); });
    const Pixels wide = Draw([&](Painter& painter) { painter.DrawStretched(panel, Canvas, {-900, -500, 900, 400}); });
    int different = 0;
    for (int y = 0; y < 80; y++)
        for (int x = 0; x < 80; x++) {
            // The lower left corner counts from the box's start, the upper right one back from its
            // last pixel: -900 + 224 - 1 = -677 in its own size, -900 + 900 - 1 = -1 when wide.
            different += At(own, -900 + x, -500 + y) != At(wide, -900 + x, -500 + y);
            different += At(own, -677 - x, -277 - y) != At(wide, -1 - x, -101 - y);
        }
    EXPECT_EQ(different, 0);
    EXPECT_EQ(At(wide, -600, -495), At(wide, -300, -495)) << "an edge is the same all along";
}

TEST_F(DrawingTest, GroupsFadeAsOnePictureAndAreCutToAShape) {
    Picture& white = Plain("FFFFFF", 100, 100);
    const Pixels pixels = Draw([&](Painter& painter) {
        painter.FillBox(Canvas, {-960, -540, 1920, 1080}, {0, 0, 0, 1});
        painter.BeginGroup(Canvas, {0, 0, 200, 100});
        painter.Draw(white, Canvas, {0, 0, 100, 100});
        painter.Draw(white, Canvas, {50, 0, 100, 100});
        painter.KeepInside(white, Canvas, {20, 20, 100, 60});
        // The half alpha is applied once, to the finished group. If the two parts were drawn at
        // half one by one, their overlap would come to 0.75, about 191, instead of 128.
        painter.EndGroup({1, 1, 1, 0.5f});
    });
    EXPECT_NEAR(At(pixels, 30, 50) & 255, 128, 1);
    EXPECT_EQ(At(pixels, 75, 50), At(pixels, 30, 50)) << "where two parts overlap";
    // The shape spans x 20 to 120 and y 20 to 80. These three points lie left of it, above it and
    // right of it.
    EXPECT_EQ(At(pixels, 10, 50), 0xFF000000);
    EXPECT_EQ(At(pixels, 75, 90), 0xFF000000);
    EXPECT_EQ(At(pixels, 130, 50), 0xFF000000);
}

TEST_F(DrawingTest, DarknessHasSoftHoles) {
    const Pixels pixels = Draw([&](Painter& painter) {
        painter.FillBox(Canvas, {-960, -540, 1920, 1080}, {1, 1, 1, 1});
        const Painter::Hole holes[] = {{Canvas, {-100, -100, 200, 200}}, {Canvas, {-60, -100, 200, 200}}};
        painter.Darken({0, 0, 0, 0.8f}, 0, holes);
    });
    // Black at 0.8 leaves 0.2 of the white, which is 51.
    EXPECT_NEAR(At(pixels, 400, 0) & 255, 51, 1);
    EXPECT_NEAR(At(pixels, -960, 0) & 255, 51, 1) << "the screen's edge";
    EXPECT_EQ(At(pixels, 10, 0), 0xFFFFFFFF);
    // This point is 25 inside the first hole's edge and outside the second hole, which begins at
    // -60. It lies in the soft rim, neither fully dark nor clear.
    EXPECT_GT(At(pixels, -75, 0) & 255, 60u);
    EXPECT_LT(At(pixels, -75, 0) & 255, 250u);
}

TEST_F(DrawingTest, WhatStandsLowerIsDrawnInFront) {
    Picture &red = Plain("FF0000", 100, 100), &green = Plain("00FF00", 100, 100), &blue = Plain("0000FF", 100, 100);
    // A picture reaches 50 canvas units around its place, so those put here all cover the middle,
    // and the colour there tells which one is in front.
    const auto put = [](Picture& picture, float y, SceneObject* parent = nullptr) -> SpriteRenderer& {
        auto& sprite = SceneObject::Create("sprite", parent).AddComponent<SpriteRenderer>();
        sprite.sprite = &picture;
        sprite.Object().SetLocalPosition({0, y});
        return sprite;
    };
    SpriteRenderer& front = put(red, -0.1f);
    SpriteRenderer& back = put(green, 0.1f);
    EXPECT_EQ(At(Drawing::Picture(), 0, 0), 0xFFFF0000);
    // The order outweighs the height, and further down the layer outweighs the order.
    back.sortingOrder = 1;
    EXPECT_EQ(At(Drawing::Picture(), 0, 0), 0xFF00FF00);
    front.sortingLayer = SortingLayer::Foreground;
    EXPECT_EQ(At(Drawing::Picture(), 0, 0), 0xFFFF0000);

    // A group stands where its own object does, whatever lies in it.
    front.Object().Destroy();
    back.sortingOrder = 0;
    SceneObject& group = SceneObject::Create("group");
    group.AddComponent<SortingGroup>();
    group.SetLocalPosition({0, 0.3f});
    // Blue stands at 0.3 - 0.5 = -0.2, lower than green at 0.1, and would be in front if it were
    // sorted by itself. The group's own 0.3 puts it behind.
    put(blue, -0.5f, &group);
    RunFrame();
    EXPECT_EQ(At(Drawing::Picture(), 0, 0), 0xFF00FF00);
}

TEST_F(DrawingTest, AMaskCutsWhatLiesBelowIt) {
    SceneObject& door = SceneObject::Create("door");
    SpriteMask& mask = door.AddComponent<SpriteMask>();
    // The mask reaches 30 units from the middle, the red picture 50, so the point at 40 is in the
    // picture but cut off.
    mask.sprite = &Plain("FFFFFF", 60, 60);
    const auto put = [&](const std::string& color, Vec2 at, SceneObject* parent) {
        auto& sprite = SceneObject::Create("sprite", parent).AddComponent<SpriteRenderer>();
        sprite.sprite = &Plain(color, 100, 100);
        sprite.Object().SetLocalPosition(at);
    };
    put("FF0000", {0, 0}, &door);
    put("00FF00", {2, 0}, nullptr);
    Pixels pixels = Drawing::Picture();
    EXPECT_EQ(At(pixels, 0, 0), 0xFFFF0000);
    EXPECT_NE(At(pixels, 40, 0), 0xFFFF0000);
    EXPECT_EQ(At(pixels, 240, 0), 0xFF00FF00);
    mask.SetEnabled(false);
    pixels = Drawing::Picture();
    EXPECT_EQ(At(pixels, 40, 0), 0xFFFF0000);
}

TEST_F(DrawingTest, TextsWrapAndReadTheirMarks) {
    TextStyle style;
    style.size = 40;
    style.align = TextStyle::Align::Left;
    TextLayout text;
    text.Set("Two <color=#FF0000>red</color> words and <gold> 5<nbsp>coins < 6", style, {0, 0, 320, 300});
    // The no-break space keeps 5 and coins on one line, a lone < stays as text, and <gold> leaves
    // nothing in the plain text.
    EXPECT_EQ(text.PlainText(), "Two red words\nand 5\u00A0coins\n< 6");
    EXPECT_EQ(text.Lines(), 3);
    EXPECT_LE(text.Size().x, 320);
    // Blanks have no glyphs: T, w and o come first, so 3 is the r of "red" and 6 the w of "words".
    EXPECT_EQ(text.Glyphs()[3].color, (Color{1, 0, 0, 1}));
    EXPECT_EQ(text.Glyphs()[6].color, style.color);
    for (const TextLayout::Glyph& glyph : text.Glyphs()) EXPECT_GE(glyph.box.x, 0);

    // Japanese has no blanks: lines end between phrases, or between letters where one is too long, but none begins with a full stop.
    text.Set("これは長いテキスト。", style, {0, 0, 40 * 9.2f, 300});
    // The width has room for nine letters of 40 and the text has ten, so it breaks after the
    // phrase of five.
    EXPECT_EQ(text.PlainText(), "これは長い\nテキスト。");
    text.Set("待ちきれず帰ったお客さまがいます", style, {0, 0, 40 * 9.2f, 300});
    EXPECT_EQ(text.PlainText(), "待ちきれず帰った\nお客さまがいます");
    text.Set("テキストテキスト。", style, {0, 0, 40 * 8.2f, 300});
    // Eight letters fit, but a break there would put the full stop at the start of the next line,
    // so it comes after seven.
    EXPECT_EQ(text.PlainText(), "テキストテキス\nト。");

    const Vec2 one = TextLayout::PreferredSize("Hotel", style), two = TextLayout::PreferredSize("Hotel<br>Hotel", style);
    EXPECT_FLOAT_EQ(one.x, two.x);
    EXPECT_FLOAT_EQ(one.y * 2, two.y);
    EXPECT_FLOAT_EQ(TextLayout::PreferredSize("<size=80>Hotel", style).x, one.x * 2);

    // Letters lie within their boxes, in their colour.
    style.color = {0, 0, 1, 1};
    text.Set("I", style, {-100, -50, 200, 100});
    const Pixels pixels = Draw([&](Painter& painter) {
        painter.FillBox(Canvas, {-960, -540, 1920, 1080}, {1, 1, 1, 1});
        painter.Draw(text, Canvas);
    });
    const Vec2 middle = text.Glyphs()[0].box.Center();
    EXPECT_EQ(At(pixels, static_cast<int>(middle.x), static_cast<int>(middle.y)), 0xFF0000FF);
    EXPECT_EQ(At(pixels, static_cast<int>(middle.x) + 30, static_cast<int>(middle.y)), 0xFFFFFFFF);
}

TEST_F(DrawingTest, EveryScreenShowsTheWholeCanvas) {
    struct Case {
        int width, height;
        Vec2 canvas;
    };
    // The canvas holds at least 1920 by 1080. A narrower screen gains height, 1920 * 768 / 1024 =
    // 1440, and a wider one gains width, 2640 at 1080.
    for (const Case& screen : {Case{1280, 720, {1920, 1080}}, Case{1024, 768, {1920, 1440}}, Case{2640, 1080, {2640, 1080}}}) {
        Screen::SetSize(screen.width, screen.height);
        EXPECT_EQ(Screen::CanvasSize(), screen.canvas);
        const View view = View::Interface();
        // The canvas lies around the world's origin, so half its size is the upper right corner,
        // which must land on the screen's full width and height.
        const Vec2 corner = screen.canvas * (View::CanvasUnit / 2);
        EXPECT_NEAR(view.WorldToScreen(corner).x, screen.width, 0.01);
        EXPECT_NEAR(view.WorldToScreen(corner).y, screen.height, 0.01);
        EXPECT_NEAR(view.ScreenToWorld({0, 0}).x, -corner.x, 0.001);
    }
    Camera& camera = SceneObject::Create("camera").AddComponent<Camera>();
    camera.orthographicSize = 10;
    camera.Object().SetLocalPosition({5, 0});
    EXPECT_EQ(Camera::Main(), &camera);
    // The middle of the view's upper edge: orthographicSize is half the visible height, so it lies
    // 10 above the camera at (5, 0).
    EXPECT_EQ(View::Main().ViewportToWorld({0.5f, 1}), (Vec2{5, 10}));
}

TEST_F(DrawingTest, ParticlesAreBornFlyAndEnd) {
    SceneObject& parent = SceneObject::Create("parent");
    parent.AddComponent<ParticleSystem>();
    ParticleSystem& system = SceneObject::Create("sparkles", &parent).AddComponent<ParticleSystem>();
    system.effect = Assets::Load<ParticleEffect>("effects/sparkles");
    const auto isSeen = [] {
        const Pixels pixels = Drawing::Picture();
        // The first pixel, in a corner, is taken for the background; anything that differs from it
        // counts as a particle.
        return std::any_of(pixels.colors.begin(), pixels.colors.end(), [&](std::uint32_t pixel) { return pixel != pixels.colors[0]; });
    };
    EXPECT_FALSE(system.IsPlaying());
    // The parent's system was given no effect, so what is seen later comes from the one below it.
    parent.GetComponent<ParticleSystem>()->Play();
    EXPECT_TRUE(system.IsPlaying()) << "the parent's call reaches it";
    Run(0.4);
    EXPECT_TRUE(isSeen());
    parent.GetComponent<ParticleSystem>()->Stop();
    EXPECT_FALSE(system.IsPlaying());
    EXPECT_TRUE(isSeen()) << "those that live fly on";
    Run(0.9);
    EXPECT_FALSE(system.IsAlive());
    EXPECT_FALSE(isSeen());

    system.Play();
    Run(0.4);
    EXPECT_TRUE(isSeen());
    system.Stop();
    // Clear takes away those that still live at once, with no frame in between.
    system.Clear();
    EXPECT_FALSE(isSeen());
}

TEST_F(DrawingTest, AWindowShowsTheSamePicture) {
    Screen::SetSize(640, 360);
    SceneObject& desk = SceneObject::Create("desk");
    desk.AddComponent<SpriteRenderer>().sprite = &Art("hotel/reception_2");
    const Pixels alone = Drawing::Picture();

    ASSERT_EQ(SDL_Init(SDL_INIT_VIDEO), 0);
    SDL_Window* const window = SDL_CreateWindow("test", 0, 0, 640, 360, 0);
    {
        // The inner block ends the target's life before its window is destroyed.
        const std::unique_ptr<DrawTarget> target = MakeWindowTarget(window);
        Drawing::ShowOn(target.get());
        RunFrame();
        EXPECT_EQ(target->Read().colors, alone.colors);
        // From 0.3 to 0.31 is a third of a pixel at this size, as 640 / 1920 is 1 / 3. With each
        // step the old place has to be restored and the new one drawn.
        for (const Vec2 place : {Vec2{0.3f, 0}, Vec2{0.31f, 0.2f}, Vec2{-5, 3}}) {
            desk.SetLocalPosition(place);
            RunFrame();
            EXPECT_EQ(target->Read().colors, Drawing::Picture().colors) << "only what has changed is drawn anew";
        }
        // Drawing was given a bare pointer and has to let go of it before the target is destroyed.
        Drawing::ShowOn(nullptr);
    }
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// By a driver that plays the part of a chip: a phone that comes back to the game may have lost all that its chip held.
TEST_F(DrawingTest, AChipThatHasLostItsPicturesGetsThemAgain) {
    Screen::SetSize(640, 360);
    SceneObject::Create("desk").AddComponent<SpriteRenderer>().sprite = &Art("hotel/reception_2");
    const Pixels alone = Drawing::Picture();
    // Counts the colour channels, without alpha, that are off by more than 8, since a graphics
    // driver may round differently from the drawing in memory.
    const auto differs = [&](const Pixels& shown) {
        int count = 0;
        for (std::size_t i = 0; i < alone.colors.size(); i++)
            for (int shift = 0; shift < 24; shift += 8)
                count += std::abs(static_cast<int>(shown.colors[i] >> shift & 255) - static_cast<int>(alone.colors[i] >> shift & 255)) > 8;
        return count;
    };

    // SDL reads this hint when a renderer is made, so it has to be set before the target exists.
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");
    if (SDL_VideoInit("offscreen") != 0) GTEST_SKIP() << SDL_GetError();
    SDL_Window* const window = SDL_CreateWindow("test", 0, 0, 640, 360, SDL_WINDOW_OPENGL);
    {
        const std::unique_ptr<DrawTarget> target = MakeWindowTarget(window);
        Drawing::ShowOn(target.get());
        const auto show = [&] {
            // Waiting for the jobs before each of three frames gives pictures that are read in the
            // background time to be shown.
            for (int i = 0; i < 3; i++, RunFrame()) Jobs::WaitForAll();
            return target->Read();
        };
        EXPECT_EQ(differs(show()), 0);
        EXPECT_EQ(Drawing::Picture().colors, alone.colors) << "a picture in memory needs what only the chip had";
        // Plays the loss. The scene stays as it is, so the target has to get its pictures again
        // without any change to prompt it.
        target->ForgetAll();
        EXPECT_EQ(differs(show()), 0);
        Drawing::ShowOn(nullptr);
    }
    SDL_DestroyWindow(window);
    SDL_VideoQuit();
    SDL_ResetHint(SDL_HINT_RENDER_DRIVER);
}

}  // namespace
