/*
 * Times Drawing::Draw painting two 1280 by 720 scenes into a MemoryTarget: one crowded with
 * sprites, texts and puppets, the other a stack of windows built from templates. Each benchmark
 * resets Frame, builds its scene, calls Drawing::Picture and draws once before the loop, so the
 * timed rounds repeat the same drawing with no frame run between them. Lettering puts a text
 * layout into the scene as a component of its own, beside the sprites.
 */
#include <benchmark/benchmark.h>

#include "bench/allocations.h"
#include "engine/base/jobs.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/draw/camera.h"
#include "engine/draw/drawing.h"
#include "engine/draw/memory_target.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"
#include "engine/draw/screen.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/draw/text_layout.h"
#include "engine/puppets/puppet.h"
#include "engine/ui/canvas.h"

namespace {

Picture& Art(const std::string& name) { return *Assets::Load<Picture>("art/" + name); }

class Lettering : public Renderer {
public:
    TextLayout layout;

    void Draw(Painter& painter) override {
        // The layout keeps its own units, such as the box 200 wide and 40 high set below; the
        // factor CanvasUnit on both axes brings them to the scale of the scene.
        painter.Draw(layout, Object().WorldTransform() * Transform2D{View::CanvasUnit, 0, 0, View::CanvasUnit, 0, 0});
    }

private:
    DESCRIBE(Lettering, (Renderer), ())
};

REGISTER(Lettering);

// Aim: under 12 ms, and nothing allocated.
void BusyPictureInSoftware(benchmark::State& state) {
    Frame::Reset();
    Screen::SetSize(1280, 720);
    // Spreads objects the same way in each run: x goes from -9 to just under 9, y from -4.5 to
    // just under 4.5. Of 300, number 1 lands at 37 / 300 * 18 - 9 = -6.78 and 17 / 300 * 9 - 4.5 =
    // -3.99. 37 and 17 share no factor with 300, 60 or 20, so within one kind no two objects get
    // the same x or the same y.
    const auto place = [](SceneObject& object, int i, int count) {
        object.SetLocalPosition({static_cast<float>(i * 37 % count) / static_cast<float>(count) * 18 - 9, static_cast<float>(i * 17 % count) / static_cast<float>(count) * 9 - 4.5f});
    };
    SpriteRenderer& background = SceneObject::Create("background").AddComponent<SpriteRenderer>();
    background.sprite = &Art("hotel/background_wide");
    background.sortingLayer = SortingLayer::Background;
    const char* const icons[] = {"gold", "gems", "clock", "star", "like"};
    for (int i = 0; i < 300; i++) {
        SpriteRenderer& sprite = SceneObject::Create("sprite").AddComponent<SpriteRenderer>();
        sprite.sprite = Picture::Icon(icons[i % 5]);
        place(sprite.Object(), i, 300);
    }
    for (int i = 0; i < 60; i++) {
        Lettering& text = SceneObject::Create("text").AddComponent<Lettering>();
        TextStyle style;
        style.edge = {0.2f, 0.1f, 0.1f, 1};
        // Sixty different texts, from "Level 0" to "Level 767", so no layout repeats another.
        text.layout.Set("Level " + std::to_string(i * 13), style, {-100, -20, 200, 40});
        place(text.Object(), i, 60);
    }
    for (int i = 0; i < 20; i++) {
        Puppet& guest = SceneObject::Create("guest").AddComponent<Puppet>();
        // The index does not wrap, so the book must list at least 20 characters.
        guest.SetCharacter(PuppetBook::Characters()[i]);
        guest.Play(0, "Walk", true);
        place(guest.Object(), i, 20);
    }
    // No frame runs in this benchmark, so the picture is asked for by hand.
    Drawing::Picture();
    MemoryTarget target(1280, 720);
    Drawing::Draw(target);
    // Counted from here, so that what the first draw allocates stays out.
    const std::size_t before = Allocations();
    for (auto _ : state) Drawing::Draw(target);
    state.counters["allocations"] = benchmark::Counter(static_cast<double>(Allocations() - before), benchmark::Counter::kAvgIterations);
    Frame::Reset();
}
BENCHMARK(BusyPictureInSoftware)->Unit(benchmark::kMillisecond);

// A window over the dimmed hotel. Aim: under 12 ms.
void OpenWindowInSoftware(benchmark::State& state) {
    Frame::Reset();
    Screen::SetSize(1280, 720);
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.AddComponent<Canvas>();
    // The order matters: the hotel comes first, then the dimming, then the window on top, all
    // under one canvas.
    for (const char* const layout : {"hotel", "dimmed", "level_start"}) Templates::Build(std::string("windows/") + layout, "", &canvas);
    Frame::Run(0.01);
    Drawing::Picture();
    MemoryTarget target(1280, 720);
    Drawing::Draw(target);
    for (auto _ : state) Drawing::Draw(target);
    Frame::Reset();
}
BENCHMARK(OpenWindowInSoftware)->Unit(benchmark::kMillisecond);

}  // namespace
