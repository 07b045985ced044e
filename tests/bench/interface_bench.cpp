#include <benchmark/benchmark.h>

#include "engine/core/frame.h"
#include "engine/core/templates.h"
#include "engine/draw/screen.h"
#include "engine/draw/drawing.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input.h"

namespace {

SceneObject& OpenMenu() {
    Frame::Reset();
    Screen::SetSize(1280, 720);
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.AddComponent<Canvas>();
    Templates::Build("windows/hotel_menu", "", &canvas);
    Frame::Run(0.01);
    return canvas;
}

// Aim: under 1 us, as a level plays a thousand times faster than a person when nobody looks.
void FrameOfAnOpenMenu(benchmark::State& state) {
    OpenMenu();
    for (auto _ : state) Frame::Run(0.01);
}
BENCHMARK(FrameOfAnOpenMenu)->Unit(benchmark::kMicrosecond);

void TapOnTheMenu(benchmark::State& state) {
    OpenMenu();
    for (auto _ : state) {
        Input::TouchBegins(0, {640, 60});
        Input::TouchEnds(0);
        Frame::Run(0.01);
        Frame::Run(0.01);
    }
}
BENCHMARK(TapOnTheMenu)->Unit(benchmark::kMicrosecond);

void OpeningAWindow(benchmark::State& state) {
    SceneObject& canvas = OpenMenu();
    Templates::Original("windows/upgrades");
    for (auto _ : state) {
        Instantiate("windows/upgrades", &canvas).Destroy();
        Frame::Run(0.01);
    }
}
BENCHMARK(OpeningAWindow)->Unit(benchmark::kMicrosecond);

}  // namespace
