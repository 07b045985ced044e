/*
 * Reports the start and the three ways out of the current level to the analytics. The methods take
 * no arguments: level, progress and event are read from the session and the profile at the moment
 * of the call, so they must be called while these still describe that level. Each sends the main
 * level's report, which an event skips, and then the progress report.
 */
#include "session/level_reports.h"

#include "engine/base/log.h"
#include "engine/core/enums.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/level_config_manager.h"
#include "framework/session/game_session_mediator.h"
#include "profile/analytics_node.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"
#include "services/analytics_manager.h"
#include "splittests/behaviors_manager.h"

namespace {

constexpr int TriesOfAHardNut = 2;  // a level won after more of them is told apart

void ReportProgress(const char* status) {
    const LevelSettings* level = GameSessionMediator::GetSessionLevelSetting();
    const auto event = GameSessionMediator::IsInEvent() ? GameEventsNode::LastGameEventData() : nullptr;
    AnalyticsManager::SendEventProgress(LevelConfigManager::Main().Version, level ? level->LevelBehavior : "", GameSessionMediator::GetCurrentSessionLevelPassed(),
                                        status, ProgressNode::GameProgressStats().LevelFirstAttempt ? "1" : "0", event ? "event" : "",
                                        event ? EnumName(event->eventName) : "");
}

// The variant is looked up by scene and behavior joined with a dash: "A" and "B" give "A-B".
// Without level settings it is empty.
std::string LevelVariant() {
    const LevelSettings* level = GameSessionMediator::GetSessionLevelSetting();
    return level ? BehaviorsManager::GetVariant(level->LevelScene + "-" + level->LevelBehavior) : "";
}

// Live events have only the report of their progress.
template <class Send>
void ReportMainLevel(Send send) {
    if (GameSessionMediator::IsInEvent()) return;
    // The number is the count of levels passed right now. If it grew before Won is called, the win
    // would carry another number than the start.
    send(ProgressNode::TotalLevelsPassed(), LevelVariant(), ProgressNode::GameProgressStats().LevelFirstAttempt);
}

}  // namespace

void LevelReports::Started() {
    ReportMainLevel(AnalyticsManager::SendEventLevelStarted);
    ReportProgress("start");
    if (!GameSessionMediator::IsInEvent()) return;
    for (IGameBehavior* test : BehaviorsManager::RunningTests()) test->OnEventLevelStarted(GameSessionMediator::GetCurrentSessionProgress().LocationTotalLevel);
}

void LevelReports::Won() {
    ReportMainLevel(AnalyticsManager::SendEventLevelCompleted);
    // Stands before the return for events, because a win there clears a counter too.
    AnalyticsNode::ClearFailedLevelCounter(GameSessionMediator::IsInEvent());
    ReportProgress("win");
    if (GameSessionMediator::IsInEvent()) return;
    // Three tries are the first count that sends this event; two don't.
    if (ProgressNode::GameProgressStats().CurrentLevelTries > TriesOfAHardNut) {
        LogInfo(">>> Event Loosebreak_3");
        AnalyticsManager::SendCustomEvent("Loosebreak_3");
    }
    for (IGameBehavior* test : BehaviorsManager::GetActiveTests()) test->SendAnalyticsEvent(false);
}

void LevelReports::GivenUp() {
    ReportMainLevel(AnalyticsManager::SendEventLevelFailed);
    ReportProgress("fail");
}

void LevelReports::Left() {
    ReportMainLevel(AnalyticsManager::SendEventLevelExited);
    ReportProgress("exit");
}
