/*
 * Measures frames of the hotel menu: left alone, with 60 more images in layout groups, tapped, and
 * with a window made and destroyed in each round. Each benchmark starts with OpenMenu, which
 * resets Frame, builds the menu under a new canvas and runs its first frame, so that frame is not
 * timed.
 */
#include <benchmark/benchmark.h>

#include "engine/core/frame.h"
#include "engine/core/templates.h"
#include "engine/draw/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/input.h"
#include "engine/ui/layout_group.h"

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

// Ten rows of six: as many as a menu has. Aim: 2 us.
void FrameWithLayoutGroups(benchmark::State& state) {
    SceneObject& canvas = OpenMenu();
    for (int i = 0; i < 10; i++) {
        SceneObject& row = SceneObject::Create("row", &canvas);
        row.AddComponent<HorizontalLayoutGroup>();
        for (int j = 0; j < 6; j++) SceneObject::Create("tile", &row).AddComponent<Image>();
    }
    // The first frame with the new rows runs outside the loop, which then times only frames in
    // which nothing was added.
    Frame::Run(0.01);
    for (auto _ : state) Frame::Run(0.01);
}
BENCHMARK(FrameWithLayoutGroups)->Unit(benchmark::kMicrosecond);

void TapOnTheMenu(benchmark::State& state) {
    OpenMenu();
    for (auto _ : state) {
        // The touch begins and ends before a frame runs. Two frames follow, so the time shown is
        // that of a tap with both.
        Input::TouchBegins(0, {640, 60});
        Input::TouchEnds(0);
        Frame::Run(0.01);
        Frame::Run(0.01);
    }
}
BENCHMARK(TapOnTheMenu)->Unit(benchmark::kMicrosecond);

void OpeningAWindow(benchmark::State& state) {
    SceneObject& canvas = OpenMenu();
    // Asked for once ahead of the loop, so that a first load of the template is not timed.
    Templates::Original("windows/upgrades");
    for (auto _ : state) {
        // Destroyed before a frame has run: the measure is making the window, removing it and one
        // frame after that, not a window on show.
        Instantiate("windows/upgrades", &canvas).Destroy();
        Frame::Run(0.01);
    }
}
BENCHMARK(OpeningAWindow)->Unit(benchmark::kMicrosecond);

}  // namespace
