// quendale_bench           what the parts of the game cost, and whether the whole keeps its aims
// quendale_bench aims      only the aims; "slowest" instead also lists the slowest frames. A part's name may follow: see bench/aims.h
// quendale_bench --benchmark_filter=NAME and other options of the benchmarks: only these

#include <benchmark/benchmark.h>

#include <string_view>

#include "bench/aims.h"
#include "engine/base/memory.h"

int main(int count, char** arguments) {
    Memory::Prepare();
    const std::string_view first = count > 1 ? arguments[1] : "";
    const bool onlyAims = first == "aims" || first == "slowest";
    if (first.empty() || onlyAims) Aims::Compare(first == "slowest", count > 2 ? arguments[2] : "");
    if (onlyAims) return 0;
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
