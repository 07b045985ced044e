/*
 * Measures a countdown against TimeHelper::Now() at each call, so a changed start or end takes
 * effect at once.
 */
#include "framework/time/timer_task.h"

#include "engine/core/register.h"
#include "framework/time/time_helper.h"

REGISTER(TimerTask);

TimerTask::TimerTask(std::string actionId, DateTime eventStartTime, DateTime eventInvokeTime, ::Action<> action)
    : ActionId(std::move(actionId)), EventInvokeTime(eventInvokeTime), TimerStartTime(eventStartTime), Action(std::move(action)) {}

TimeSpan TimerTask::LeftTime() const { return EventInvokeTime - TimeHelper::Now(); }
TimeSpan TimerTask::TimePassed() const { return TimeHelper::Now() - TimerStartTime; }

void TimerTask::Complete() {
    // Set first, so that the callback already finds the task completed.
    IsCompleted = true;
    Action();
}
