/*
 * Counts play time in two ways. A routine adds to GameplaySeconds once per real second outside
 * pauses and reports milestones from it. Separately, the span since the last opening is read from
 * the real clock and added to TimeInGame on pause.
 */
#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "framework/time/timers_manager.h"
#include "profile/analytics_node.h"
#include "services/analytics_manager.h"

namespace {

constexpr int Minute = 60, Hour = 3600;  // seconds

// The first hour is reported by the minute, and on a player's first day when it is over.
void CountSecond() {
    AnalyticsDataContainer& analytics = AnalyticsNode::Data();
    const int seconds = ++analytics.GameplaySeconds;
    // Second 120 reports minute 2; the last report of this kind is minute 59, at second 3540.
    if (seconds < Hour && seconds % Minute == 0) AnalyticsManager::TimerEvent(seconds / Minute, analytics.SessionsCounter, -1, -1, -1);
    if (!analytics.IsFirstDayRewardsEventAvailable) return;
    if (seconds > Hour) AnalyticsManager::SendOnce("time_1h_d0");
    if (seconds > 2 * Hour) AnalyticsManager::SendOnce("time_2h_d0");
}

}  // namespace

void TimersManager::Start() { _realTimeWhenFixedActiveTime = Clock::Real(); }

void TimersManager::StartGameTimer() {
    AnalyticsDataContainer& analytics = AnalyticsNode::Data();
    if (analytics.FirstLaunchTime == DateTime::MinValue()) return;
    // Each initialisation of the clock leads here again, and a second counter beside the old one
    // would count every second twice.
    _gameTimeCounter.Stop();
    _gameTimeCounter = StartRoutine(GameplayCounter());

    const TimeSpan passed = AnalyticsNode::TimePassedFromFirstStart();
    LogInfo(">>>>> Time passed from first launch: " + passed.ToString());
    // A day number is reported once: someone who plays on days 1 and 4 causes two reports, and
    // further starts on day 4 none.
    if (passed.Days() < 1 || passed.Days() == analytics.DaysPassedFromFirst) return;
    AnalyticsManager::TimerEvent(-1, -1, passed.Days(), analytics.GameplaySeconds / Minute, analytics.SessionsCounter);
    analytics.DaysPassedFromFirst = passed.Days();
    AnalyticsNode::Save();
    LogInfo(">>>>> Full day passed from first start");
}

Routine TimersManager::GameplayCounter() {
    for (;;) {
        co_await RealSeconds(1);
        if (!_gameOnPause) CountSecond();
    }
}

int TimersManager::GetTimeInGame() const { return static_cast<int>(Clock::Real() - _realTimeWhenFixedActiveTime); }
int TimersManager::GetTotalTimeInGame() const { return AnalyticsNode::Data().TimeInGame + GetTimeInGame(); }

void TimersManager::ApplicationPaused(bool paused) {
    _gameOnPause = paused;
    if (paused) {
        AnalyticsNode::Data().TimeInGame += GetTimeInGame();
        AnalyticsNode::Save();
    } else {
        // The new starting point leaves out the pause and the span that was already added to
        // TimeInGame.
        _realTimeWhenFixedActiveTime = Clock::Real();
    }
}
