#include <benchmark/benchmark.h>

#include <atomic>
#include <cstdlib>
#include <new>

#include "engine/base/jobs.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/draw/camera.h"
#include "engine/draw/drawing.h"
#include "engine/draw/memory_target.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"
#include "engine/draw/screen.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/draw/text_layout.h"

namespace {
std::atomic<long> allocations = 0;
}
void* operator new(std::size_t size) {
    allocations++;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace {

Picture& Art(const std::string& name) { return *Assets::Load<Picture>("art/" + name); }

class Lettering : public Renderer {
public:
    TextLayout layout;

    void Draw(Painter& painter) override {
        painter.Draw(layout, Object().WorldTransform() * Transform2D{View::CanvasUnit, 0, 0, View::CanvasUnit, 0, 0});
    }

private:
    DESCRIBE(Lettering, (Renderer), ())
};

// Fifteen parts that never stand upright, as those of a walking guest.
class Figure : public Renderer {
public:
    Picture* part = nullptr;

    void Draw(Painter& painter) override {
        painter.SetWholePixels(false);
        for (int i = 0; i < 15; i++) {
            const Vec2 at{static_cast<float>(i % 3) * 0.25f, static_cast<float>(i) * 0.13f};
            painter.Draw(*part, Object().WorldTransform() * Transform2D::From(at, static_cast<float>(i * 7 + 3), {1, 1}), {-0.25f, -0.25f, 0.5f, 0.5f});
        }
        painter.SetWholePixels(true);
    }

private:
    DESCRIBE(Figure, (Renderer), ())
};
REGISTER(Lettering);
REGISTER(Figure);

// Aim: under 12 ms, and nothing allocated.
void BusyPictureInSoftware(benchmark::State& state) {
    Frame::Reset();
    Screen::SetSize(1280, 720);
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
        text.layout.Set("Level " + std::to_string(i * 13), style, {-100, -20, 200, 40});
        place(text.Object(), i, 60);
    }
    for (int i = 0; i < 20; i++) {
        Figure& figure = SceneObject::Create("figure").AddComponent<Figure>();
        figure.part = Picture::Icon("gold");
        place(figure.Object(), i, 20);
    }
    Drawing::Picture();
    MemoryTarget target(1280, 720);
    Drawing::Draw(target);
    const long before = allocations;
    for (auto _ : state) Drawing::Draw(target);
    state.counters["allocations"] = benchmark::Counter(static_cast<double>(allocations - before), benchmark::Counter::kAvgIterations);
    Frame::Reset();
}
BENCHMARK(BusyPictureInSoftware)->Unit(benchmark::kMillisecond);

}  // namespace
