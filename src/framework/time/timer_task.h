#pragma once

#include <memory>
#include <string>

#include "engine/base/date_time.h"
#include "engine/core/bind.h"
#include "engine/core/describe.h"

// A countdown on the trusted clock. Its owner keeps it in the profile; the callback is bound anew after each start.
class TimerTask {
public:
    std::string ActionId;
    DateTime EventInvokeTime;
    DateTime TimerStartTime;  // only for showing progress
    bool IsCompleted = false;
    ::Action<> Action;

    TimerTask() = default;
    TimerTask(std::string actionId, DateTime eventStartTime, DateTime eventInvokeTime, ::Action<> action);

    TimeSpan LeftTime() const;  // below zero once overdue
    TimeSpan TimePassed() const;

    void Complete();
    void ChangeInvokeTime(DateTime newTime) { EventInvokeTime = newTime; }
    void ChangeStartTime(DateTime newTime) { TimerStartTime = newTime; }

    // A copy that isn't registered.
    static std::shared_ptr<TimerTask> DeepClone(const TimerTask& task) { return std::make_shared<TimerTask>(task); }

    DESCRIBE(TimerTask, (), (IsCompleted, ActionId, EventInvokeTime, TimerStartTime))
};
