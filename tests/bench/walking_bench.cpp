/*
 * Measures NavMesh on the floor of one hotel: finding a path across it, projecting a point onto
 * it, and building it anew. AddHotel resets Frame and fills a WalkableFloor from the hotel's
 * layout file; the mesh itself is built when the first path is asked for.
 */
#include <benchmark/benchmark.h>

#include <nlohmann/json.hpp>

#include "engine/base/files.h"
#include "engine/core/frame.h"
#include "engine/core/scenes.h"
#include "engine/core/type.h"
#include "engine/walking/nav_mesh.h"
#include "engine/walking/walkable_floor.h"

namespace {

void AddHotel() {
    Frame::Reset();
    const std::string file = "data/art/hotel_forest_lake/layout.json";
    SceneObject& object = SceneObject::Create("floor");
    // Position and scale turn the layout's coordinates, with y pointing down, into those of the
    // scene: (0, 0) becomes (-9.6, 5.4) and (960, 540) becomes (0, 0).
    object.SetPosition({-9.6F, 5.4F});
    object.SetLocalScale({0.01F, -0.01F});
    Reading reading(file);
    // Only the "walkable" part of the layout is read; the file's name goes along for error
    // messages.
    ReadFields(TypeOf<WalkableFloor>(), &object.AddComponent<WalkableFloor>(), ParseJson(Files::Read(file).value(), file)["walkable"], reading);
}

// Aim: under 20 us. From the first room's door round the desks to the far corner.
void PathAcrossAHotel(benchmark::State& state) {
    AddHotel();
    for (auto _ : state) benchmark::DoNotOptimize(NavMesh::FindPath({-8.6F, 0.9F}, {9.5F, -5}));
}
BENCHMARK(PathAcrossAHotel)->Unit(benchmark::kMicrosecond);

void ProjectOntoTheFloor(benchmark::State& state) {
    AddHotel();
    for (auto _ : state) benchmark::DoNotOptimize(NavMesh::Project({1, -1}, 2));
}
BENCHMARK(ProjectOntoTheFloor)->Unit(benchmark::kNanosecond);

// Once for each scene, with the first path.
void BuildTheFloorOfAHotel(benchmark::State& state) {
    AddHotel();
    for (auto _ : state) {
        // Without this only the first round would build the floor. The time is that of building
        // plus one path.
        NavMesh::Forget();
        benchmark::DoNotOptimize(NavMesh::FindPath({-8.6F, 0.9F}, {9.5F, -5}));
    }
}
BENCHMARK(BuildTheFloorOfAHotel)->Unit(benchmark::kMicrosecond);

}  // namespace
