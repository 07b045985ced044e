/*
 * Measures what one EventsController::Fire costs with 20 handlers, and whether it allocates. Each
 * Counter subscribes itself when it is constructed, so the array of them is the whole setup.
 */
#include <benchmark/benchmark.h>

#include "bench/allocations.h"
#include "events/events_controller.h"

namespace {

struct Tick {
    int seconds;
};

class Counter : public Tracked {
public:
    Counter() { EventsController::Subscribe<&Counter::OnTick>(this); }
    void OnTick(const Tick& tick) { seconds += tick.seconds; }

    int seconds = 0;
};

// Aim: under 100 ns, and nothing allocated.
void FireTo20Handlers(benchmark::State& state) {
    EventsController::CheckHandlersOnLoad();  // those of the run before are gone
    Counter counters[20];
    const std::size_t before = Allocations();
    for (auto _ : state) {
        EventsController::Fire(Tick{1});
        // Makes the compiler treat the sums in the counters as read, so it cannot drop the
        // handlers' additions.
        benchmark::ClobberMemory();
    }
    // The total of the whole run, not an average, so a single allocation shows.
    state.counters["allocations"] = static_cast<double>(Allocations() - before);
}
BENCHMARK(FireTo20Handlers);

}  // namespace
