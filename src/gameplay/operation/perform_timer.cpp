#include "gameplay/operation/perform_timer.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/image.h"

REGISTER(PerformTimer);

bool PerformTimer::IsUsing() const {
    return Object().IsActive();
}

void PerformTimer::SetTimerFill(float timeCoef) {
    if (_timerImageFill) _timerImageFill->fillAmount = timeCoef;
}
