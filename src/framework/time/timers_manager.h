#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/callbacks.h"
#include "framework/core/dont_destroy_singleton.h"
#include "framework/time/timer_task.h"

struct TimeInitializationProcessCompleteEvent;

// Completes the timer tasks that are due, once a second of real time. Whenever the trusted clock has been set, all tasks
// are dropped and the profile registers its own again.
class TimersManager : public DontDestroySingleton<TimersManager> {
public:
    Callbacks<> OnTimerUpdated;  // at the end of every tick

    // Registers a task. One that has its id already stays as it is and is returned instead.
    std::shared_ptr<TimerTask> CreateTimerTask(const std::string& id, DateTime startTime, DateTime invokeTime, Action<> action);
    std::shared_ptr<TimerTask> CreateTimerTask(DateTime startTime, DateTime invokeTime, Action<> action);
    std::shared_ptr<TimerTask> GetTimerTask(const std::string& id) const;
    static std::string GenerateNewId();

    void CancelTimerTask(const std::string& id);  // without completing it
    void ForceComplete(const std::string& id);

    void StopTimers();
    // The clock was found to be wrong, and goes on so much later. The next restore makes up for it.
    void GlobalTimerReset(TimeSpan difference) { _clockDifference = difference; }
    void StartTimersFromSave();

    // Counts play time, by the second, and reports it.
    void StartGameTimer();
    int GetTimeInGame() const;  // seconds since the application was last opened
    int GetTotalTimeInGame() const;

protected:
    void Start() override;
    void Enabled() override;
    void ApplicationPaused(bool paused) override;

private:
    void Init(const TimeInitializationProcessCompleteEvent& event);
    void FollowClock(std::size_t firstLasting);
    void BeginByNow();
    static void RestoreLiveEvents();
    Routine TimersUpdate();
    void CompleteDueTasks();
    Routine GameplayCounter();

    std::vector<std::shared_ptr<TimerTask>> _timersUpdates;  // in the order in which they were registered
    std::unordered_map<std::string, std::shared_ptr<TimerTask>> _timersCollection;
    RoutineHandle _updateCounter;
    TimeSpan _clockDifference;

    RoutineHandle _gameTimeCounter;
    bool _gameOnPause = false;
    double _realTimeWhenFixedActiveTime = 0;  // when the application was last opened, in real seconds

    DESCRIBE(TimersManager, (Component), ())
};
