#include <benchmark/benchmark.h>

#include "engine/core/frame.h"
#include "engine/core/scenes.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/tree_asset.h"

namespace {

// So many trees of 40 tasks each.
void Plant(int count, const std::string& root) {
    Frame::Reset();
    Assets::Add(TreeAsset::FromText(R"({"root": )" + root + "}", "bench"), "bench");
    for (int i = 0; i < count; i++) {
        auto& tree = SceneObject::Create("guest").AddComponent<BehaviorTree>();
        tree.SetExternal(Assets::Load<TreeAsset>("bench"));
        tree.Run();
    }
    for (int i = 0; i < 3; i++) Frame::Run(0.01);
}

std::string ManyTimes(const std::string& task, int count) {
    std::string list = task;
    for (int i = 1; i < count; i++) list += ", " + task;
    return list;
}

// Aim: under 3 us. Guests that stand somewhere in the middle of their tree.
void FrameOf60WaitingTrees(benchmark::State& state) {
    Plant(60, R"({"Repeat": [{"Wait": 0}, {"Race": [{"Wait": 1e9}, {"Wait": 1e9}]}, )" + ManyTimes(R"({"Wait": 1})", 34) + "]}");
    for (auto _ : state) Frame::Run(0.01);
}
BENCHMARK(FrameOf60WaitingTrees)->Unit(benchmark::kMicrosecond);

// The same where every one of the 40 tasks waits at once.
void FrameOf60TreesWhereAllTasksWait(benchmark::State& state) {
    Plant(60, R"({"Parallel": [)" + ManyTimes(R"({"Wait": 1e9})", 39) + "]}");
    for (auto _ : state) Frame::Run(0.01);
}
BENCHMARK(FrameOf60TreesWhereAllTasksWait)->Unit(benchmark::kMicrosecond);

// Staff that ask each frame whether there is something to do.
void FrameOf60TreesThatAskEachFrame(benchmark::State& state) {
    Plant(60, R"([{"WaitUntil": "$OrdersInQueue > 0"}, )" + ManyTimes(R"({"Wait": 1})", 36) + "]");
    for (auto _ : state) Frame::Run(0.01);
}
BENCHMARK(FrameOf60TreesThatAskEachFrame)->Unit(benchmark::kMicrosecond);

void FrameWithoutTrees(benchmark::State& state) {
    Frame::Reset();
    for (auto _ : state) Frame::Run(0.01);
}
BENCHMARK(FrameWithoutTrees)->Unit(benchmark::kMicrosecond);

// A request's tree is put on a guest each time: well under a frame.
void PutOnATreeOf40Tasks(benchmark::State& state) {
    Plant(1, "[" + ManyTimes(R"({"Wait": 1})", 39) + "]");
    auto& tree = *Scenes::FindFirst<BehaviorTree>();
    for (auto _ : state) {
        tree.SetExternal(nullptr);
        tree.SetExternal(Assets::Load<TreeAsset>("bench"));
        Frame::Run(0.01);
    }
}
BENCHMARK(PutOnATreeOf40Tasks)->Unit(benchmark::kMicrosecond);

}  // namespace
