#pragma once

#include <memory>
#include <optional>

#include "engine/core/bind.h"
#include "framework/time/timer_task.h"

// Countdowns that nodes keep in their records.
namespace node_timers {

using Timer = std::shared_ptr<TimerTask>;

inline bool IsRunning(const Timer& timer) { return timer && !timer->IsCompleted; }
inline bool IsReady(const Timer& timer) { return timer && timer->IsCompleted; }

Timer Start(DateTime due, Action<> action);  // from now
Timer Start(DateTime start, DateTime due, Action<> action);
Timer StartNamed(const std::string& id, DateTime start, DateTime due, Action<> action);  // the one that has this id, if there is one
bool IsRegistered(const std::string& id);
void Cancel(const Timer& timer);

// So many seconds more: after those that are left of a running one, else from now on.
void Extend(Timer& timer, int seconds, Action<> action);

// After a start nobody knows the countdowns of the save: registers one again, with its old times. False if there is
// none, or if it is registered.
bool Restart(Timer& timer, Action<> action);

// Has `notifier` called after each tick, or not any more.
void NotifyEachSecond(const Action<>& notifier, bool on);

// What a countdown brings when it is due: one, and one more for each whole period that has passed since, while the game
// was closed. Below the cap the next one has its own due time.
struct Refill {
    int count;
    std::optional<DateTime> nextDue;
};
Refill Restore(int count, int cap, DateTime due, TimeSpan period, DateTime now);

}  // namespace node_timers
