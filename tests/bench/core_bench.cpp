/*
 * Times the frame loop and the loading of a scene with the benchmark library. Three small
 * components fill the scenes: one that does nothing, one that counts its frames and one whose
 * routine sleeps. Two benchmarks build their objects before the timed loop; the third writes a
 * scene file first and loads it again in each round.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/base/files.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"

namespace {

class Idle : public Component {
    DESCRIBE(Idle, (Component), ())
};
class Busy : public Component {
public:
    int frames = 0;

protected:
    void Update() override { frames++; }

    DESCRIBE(Busy, (Component), (frames))
};
class Waiting : public Component {
public:
    // Far longer than a benchmark runs, so the routine is still waiting in the timed frames.
    Routine Wait() { co_await Seconds(1e9); }

protected:
    void Enabled() override { StartRoutine(Wait()); }

    DESCRIBE(Waiting, (Component), ())
};
REGISTER(Idle);
REGISTER(Busy);
REGISTER(Waiting);

template <class T>
void Add(int count) {
    for (int i = 0; i < count; i++) SceneObject::Create("object").AddComponent<T>();
}

// Aim: under 2 us.
void FrameOf2000Components(benchmark::State& state) {
    Frame::Reset();
    Add<Idle>(1800);
    Add<Busy>(200);
    // One frame before the timing, so that the first start of the components isn't measured.
    Frame::Run(0.01);
    for (auto _ : state) Frame::Run(0.01);
}
BENCHMARK(FrameOf2000Components)->Unit(benchmark::kMicrosecond);

// Aim: under 2 us.
void FrameOf1000WaitingRoutines(benchmark::State& state) {
    Frame::Reset();
    Add<Waiting>(1000);
    Frame::Run(0.01);
    for (auto _ : state) Frame::Run(0.01);
}
BENCHMARK(FrameOf1000WaitingRoutines)->Unit(benchmark::kMicrosecond);

// Aim: under 10 ms.
void SceneOf1000Objects(benchmark::State& state) {
    Frame::Reset();
    const std::string folder = std::filesystem::temp_directory_path() / "quendale-bench";
    Files::CreateFolder(folder + "/scenes");
    std::string objects;
    // 100 parents with 9 children each make the 1000 objects.
    for (int i = 0; i < 100; i++) {
        std::string children;
        for (int j = 1; j < 10; j++) children += (j > 1 ? "," : "") + std::string(R"({"name": "child", "position": [1, 2], "components": {"Busy": {"frames": 3}}})");
        objects += (i ? "," : "") + std::string(R"({"name": "parent", "components": {"Idle": {}}, "children": [)") + children + "]}";
    }
    Files::Write(folder + "/scenes/Big.json", "{\"objects\": [" + objects + "]}");
    Resources::SetRoot(folder);
    for (auto _ : state) {
        Scenes::Load("Big");
        Frame::Run(0.01);
    }
    // Back to the usual folder before the temporary one is deleted.
    Resources::SetRoot("data");
    std::filesystem::remove_all(folder);
}
BENCHMARK(SceneOf1000Objects)->Unit(benchmark::kMillisecond);

}  // namespace
