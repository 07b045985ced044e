/*
 * Shows the time gone by as a ring, which fills up or, with pictures for freshness, runs empty and
 * changes its picture.
 */
#include "gameplay/operation/perform_timer.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/ui/image.h"

REGISTER(PerformTimer);

bool PerformTimer::IsUsing() const {
    return Object().IsActive();
}

void PerformTimer::SetTimerFill(float timeCoef) {
    if (!_timerImageFill) return;
    _timerImageFill->fillAmount = freshness.empty() ? timeCoef : 1 - timeCoef;
    if (freshness.empty()) return;
    // With three pictures, 0.5 gives stage 1, while 1 gives 3, which is past the end and is held
    // at the last.
    const auto stage = static_cast<std::size_t>(timeCoef * static_cast<float>(freshness.size()));
    _timerImageFill->sprite = freshness[std::min(stage, freshness.size() - 1)];
}
