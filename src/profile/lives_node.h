#pragma once

#include <memory>

#include "profile/profile_node.h"
#include "shared/time_util.h"

class TimerTask;

struct LivesDataContainer {
    std::shared_ptr<TimerTask> LiveTimer, EventLivesTimer;  // the next life comes when they are due; none while full
    int Lives = 0, EventLives = 0;

    DESCRIBE(LivesDataContainer, (), (LiveTimer, EventLivesTimer, Lives, EventLives))
};

// Lives of the hotels' own levels and, apart from them, of live events. They come back with time, also while the game is closed.
class LivesNode : public ProfileNode<LivesDataContainer, LivesNode> {
public:
    static LivesDataContainer GetDefaultData();
    static void Join(LivesDataContainer&, const LivesDataContainer&) {}  // a stock
    static void Repair(LivesDataContainer& data);

    static int Lives();
    static int EventLives();
    static int MaxLives();
    static int MaxEventLives();
    static TimeSpan MaxLiveTimer();  // how long one life takes
    static TimeSpan MaxEventLiveTimer();
    static bool IsMaxLives() { return Lives() >= MaxLives(); }
    static bool IsMaxEventLives() { return EventLives() >= MaxEventLives(); }
    static bool IsTimerAvailable();
    static bool IsEventTimerAvailable();
    static TimeUtil LiveTimerLeftTime();
    static TimeUtil EventLiveTimerLeftTime();

    // A level starts.
    static void DropLive();
    static void DropEventLive();
    // It was won: the life comes back.
    static void RestoreDroppedLive();
    static void RestoreEventDroppedLive();
    // One more, bought or earned.
    static void AddLive();
    static void AddEventLive();
    static void RestoreAllLives();
    static void RestoreAllEventLives();

    static void StartLivesTimer(TimeSpan span);
    static void StartEventLivesTimer(TimeSpan span);
    static void CheckLivesRestoration();  // when a timer is due
    static void CheckEventLivesRestoration();
    static void CheckAfterOffline();

    // Tell the screens.
    static void OnLivesHadChanged();
    static void OnEventLivesHadChanged();
    static void OnLiveTimerHadChanged();
    static void OnEventLiveTimerHadChanged();
};
