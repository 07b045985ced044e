/*
 * Creates, extends and re-registers countdowns, and works out what an overdue one brings. Tasks go
 * through the TimersManager where there is one.
 */
#include "profile/node_timers.h"

#include <algorithm>

#include "framework/time/time_helper.h"
#include "framework/time/timers_manager.h"

namespace node_timers {

Timer Start(DateTime due, Action<> action) { return Start(TimeHelper::Now(), due, std::move(action)); }

Timer Start(DateTime start, DateTime due, Action<> action) {
    return StartNamed("Timer-" + TimersManager::GenerateNewId(), start, due, std::move(action));
}

Timer StartNamed(const std::string& id, DateTime start, DateTime due, Action<> action) {
    if (TimersManager* timers = TimersManager::Instance()) return timers->CreateTimerTask(id, start, due, std::move(action));
    // Without a manager the task is registered nowhere, so Restart can still register it later.
    return std::make_shared<TimerTask>(id, start, due, std::move(action));
}

bool IsRegistered(const std::string& id) {
    const TimersManager* timers = TimersManager::Instance();
    return timers && timers->GetTimerTask(id);
}

void Cancel(const Timer& timer) {
    if (timer && IsRegistered(timer->ActionId)) TimersManager::Instance()->CancelTimerTask(timer->ActionId);
}

void Extend(Timer& timer, int seconds, Action<> action) {
    DateTime start = TimeHelper::Now(), due = start;
    if (IsRunning(timer)) {
        // Otherwise the old task would stay registered beside the new one. With 40 seconds left,
        // 60 more make 100.
        Cancel(timer);
        start = timer->TimerStartTime;
        due = timer->EventInvokeTime;
    }
    timer = Start(start, due.AddSeconds(seconds), std::move(action));
}

bool Restart(Timer& timer, Action<> action) {
    if (!timer || IsRegistered(timer->ActionId)) return false;
    timer = Start(timer->TimerStartTime, timer->EventInvokeTime, std::move(action));
    return true;
}

void NotifyEachSecond(const Action<>& notifier, bool on) {
    TimersManager* timers = TimersManager::Instance();
    // Leaves early if the notifier is already in the wanted state, so repeated calls don't add it
    // twice.
    if (!timers || timers->OnTimerUpdated.Has(notifier) == on) return;
    if (on) timers->OnTimerUpdated.Add(notifier);
    else timers->OnTimerUpdated.Remove(notifier);
}

Refill Restore(int count, int cap, DateTime due, TimeSpan period, DateTime now) {
    // At least one tick, so that a period of zero can't divide by zero.
    const std::int64_t step = std::max<std::int64_t>(period.Ticks(), 1);
    const std::int64_t late = std::max<std::int64_t>((now - due).Ticks() / step, 0);
    // Compared in 64 bits, so the cast below gets only numbers smaller than the cap's gap.
    if (late >= cap - count - 1) return {cap, std::nullopt};
    count += static_cast<int>(late) + 1;
    // With count 1, cap 5, a period of 30 minutes and a due time 70 minutes ago, late is 2: the
    // count becomes 4 and the next is due in 20 minutes. If less than a period late, a full one
    // starts from now.
    return {count, late > 0 ? due + TimeSpan((late + 1) * step) : now + period};
}

}  // namespace node_timers
