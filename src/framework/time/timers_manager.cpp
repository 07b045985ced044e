#include "framework/time/timers_manager.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/core/register.h"
#include "events/records/startup_events.h"
#include "events/while_enabled.h"
#include "framework/time/time_helper.h"
#include "profile/ads_node.h"
#include "profile/analytics_node.h"
#include "profile/boosters_node.h"
#include "profile/daily_login_node.h"
#include "profile/fortune_wheel_node.h"
#include "profile/game_events_node.h"
#include "profile/immortality_node.h"
#include "profile/lift_mini_game_node.h"
#include "profile/lives_node.h"
#include "profile/progress_node.h"
#include "profile/purchases_node.h"
#include "profile/upgrades_node.h"
#include "splittests/tests_manager.h"

REGISTER(TimersManager);

namespace {

// A mistake in one place must not stop the timers for the rest of the run.
template <class Call>
void Guard(const std::string& what, const Call& call) {
    try {
        call();
    } catch (const std::exception& error) {
        LogError(what + " failed: " + error.what());
    }
}

}  // namespace

void TimersManager::Enabled() { SubscribeWhileEnabled<&TimersManager::Init>(this); }

void TimersManager::Init(const TimeInitializationProcessCompleteEvent&) {
    StartTimersFromSave();
    StartGameTimer();
}

std::shared_ptr<TimerTask> TimersManager::CreateTimerTask(const std::string& id, DateTime startTime, DateTime invokeTime, Action<> action) {
    std::shared_ptr<TimerTask>& task = _timersCollection[id];
    if (!task) {
        task = std::make_shared<TimerTask>(id, startTime, invokeTime, std::move(action));
        _timersUpdates.push_back(task);
    }
    return task;
}

std::shared_ptr<TimerTask> TimersManager::CreateTimerTask(DateTime startTime, DateTime invokeTime, Action<> action) {
    return CreateTimerTask("Timer-" + GenerateNewId(), startTime, invokeTime, std::move(action));
}

std::shared_ptr<TimerTask> TimersManager::GetTimerTask(const std::string& id) const {
    const auto found = _timersCollection.find(id);
    return found == _timersCollection.end() ? nullptr : found->second;
}

std::string TimersManager::GenerateNewId() {
    return "ID-" + std::to_string(TimeHelper::ToUnixTimeSeconds(DeviceTime::UtcNow())) + "-" + std::to_string(Random::Range(100000, 2147483647));
}

void TimersManager::CancelTimerTask(const std::string& id) {
    const std::shared_ptr<TimerTask> task = GetTimerTask(id);
    std::erase(_timersUpdates, task);
    _timersCollection.erase(id);
}

void TimersManager::ForceComplete(const std::string& id) {
    const std::shared_ptr<TimerTask> task = GetTimerTask(id);
    if (!task) return;
    task->Complete();
    CancelTimerTask(id);
}

void TimersManager::StopTimers() { _updateCounter.Stop(); }

void TimersManager::StartTimersFromSave() {
    _timersCollection.clear();
    _timersUpdates.clear();

    UpgradesNode::CheckAfterOffline();
    ProgressNode::CheckTimersAfterOffline();
    AnalyticsNode::CheckAfterOffline();
    PurchasesNode::CheckAfterOffline();
    AdsNode::CheckAfterOffline();
    FortuneWheelNode::CheckAfterOffline();
    LivesNode::CheckAfterOffline();
    LiftMiniGameNode::CheckAfterOffline();
    const std::size_t firstLasting = _timersUpdates.size();
    ImmortalityNode::CheckAfterOffline();
    BoostersNode::CheckAfterOffline();
    FollowClock(firstLasting);
    BeginByNow();
    RestoreLiveEvents();

    StopTimers();
    _updateCounter = StartRoutine(TimersUpdate());
}

// After a clock that was wrong, what the player waited for is there. What he has for some hours, from `firstLasting` on,
// still lasts as long.
void TimersManager::FollowClock(std::size_t firstLasting) {
    const TimeSpan difference = std::exchange(_clockDifference, {});
    if (difference == TimeSpan()) return;
    // After a clock that was behind, the calendar itself says so.
    const std::size_t first = difference < TimeSpan() ? 0 : firstLasting;
    const DateTime due = TimeHelper::Now().AddSeconds(-1);
    for (std::size_t i = first; i < _timersUpdates.size(); i++) {
        TimerTask& task = *_timersUpdates[i];
        task.ChangeStartTime(task.TimerStartTime + difference);
        task.ChangeInvokeTime(i < firstLasting ? due : task.EventInvokeTime + difference);
    }
    DailyLoginNode::FollowClock();
    NodeRecord::SaveAll();
}

// What comes from another device of the player may go by a clock that was ahead. It lasts as long as it does, from now on.
void TimersManager::BeginByNow() {
    const DateTime now = TimeHelper::Now();
    for (const std::shared_ptr<TimerTask>& task : _timersUpdates) {
        const TimeSpan ahead = task->TimerStartTime - now;
        if (ahead <= TimeSpan()) continue;
        task->ChangeStartTime(now);
        task->ChangeInvokeTime(task->EventInvokeTime - ahead);
    }
}

// Split tests decide on live events, so theirs come when the tests are known.
void TimersManager::RestoreLiveEvents() {
    TestsManager* const tests = TestsManager::Instance();
    if (!tests || tests->isInitialized) return GameEventsNode::CheckAfterOffline();
    const Action<> restore = Bind<&GameEventsNode::CheckAfterOffline>();
    tests->onBehaviorsManagerInit.Remove(restore);
    tests->onBehaviorsManagerInit.Add(restore);
}

Routine TimersManager::TimersUpdate() {
    for (;;) {
        co_await RealSeconds(1);
        CompleteDueTasks();
        Guard("a listener to the timers", OnTimerUpdated);
    }
}

// In the order in which they were registered. A callback may register further tasks, which are looked at in the same
// tick, and cancel others.
void TimersManager::CompleteDueTasks() {
    const DateTime now = TimeHelper::Now();
    for (std::size_t i = 0; i < _timersUpdates.size();) {
        const std::shared_ptr<TimerTask> task = _timersUpdates[i];
        if (now <= task->EventInvokeTime) {
            i++;
            continue;
        }
        _timersCollection.erase(task->ActionId);
        Guard("the timer " + task->ActionId, [&] { task->Complete(); });
        const auto place = std::ranges::find(_timersUpdates, task);
        if (place == _timersUpdates.end()) return;  // the callback had all timers registered anew
        i = static_cast<std::size_t>(_timersUpdates.erase(place) - _timersUpdates.begin());
    }
}
