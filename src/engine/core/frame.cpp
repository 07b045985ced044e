#include "engine/core/frame.h"

#include <array>
#include <exception>
#include <vector>

#include "engine/base/log.h"
#include "engine/core/clock.h"

namespace {
struct Steps {
    std::array<std::vector<void (*)()>, static_cast<std::size_t>(Phase::Count)> steps;
    std::vector<void (*)()> resets;
    void (*watch)(Phase) = [](Phase) {};
};
Steps& Get() {
    static Steps steps;
    return steps;
}
}  // namespace

bool Frame::At(Phase phase, void (*step)()) {
    Get().steps[static_cast<std::size_t>(phase)].push_back(step);
    return true;
}

bool Frame::OnReset(void (*reset)()) {
    Get().resets.push_back(reset);
    return true;
}

void Frame::Run(double seconds) {
    Clock::Advance(seconds);
    for (std::size_t phase = 0; phase < Get().steps.size(); phase++) {
        Get().watch(static_cast<Phase>(phase));
        for (const auto step : Get().steps[phase]) {
            try {
                step();
            } catch (const std::exception& error) {  // that nobody has caught nearer to its cause: the game goes on
                LogError(error.what());
            }
        }
    }
    Get().watch(Phase::Count);
}

void Frame::Watch(void (*watch)(Phase)) { Get().watch = watch; }

void Frame::Reset() {
    for (const auto reset : Get().resets) reset();
    Clock::Reset();
}
