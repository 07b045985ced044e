/*
 * Runs equally long timers side by side; all advance by the same step, so the front one is the
 * furthest along and alone decides whether Advance returns true.
 */
#include "stations/items/timer_row.h"

#include "engine/core/clock.h"
#include "engine/core/scene_object.h"
#include "gameplay/operation/perform_timer.h"

bool TimerRow::Advance(float duration) {
    for (float& seconds : passed) seconds += Clock::Delta();
    return !passed.empty() && passed.front() >= duration;
}

void TimerRow::Show(const std::vector<Ref<PerformTimer>>& rings, float duration, std::size_t first) const {
    for (std::size_t i = 0; i < rings.size(); i++) {
        // The test against first must come before the subtraction, which is unsigned and would
        // wrap. With first 1 and two timers, rings 1 and 2 are used.
        const bool isUsed = i >= first && i - first < passed.size();
        rings[i]->Object().SetActive(isUsed);
        if (isUsed) rings[i]->SetTimerFill(passed[i - first] / duration);
    }
}
