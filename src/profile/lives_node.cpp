/*
 * Keeps two stocks of lives that refill with time, with one set of rules run over two descriptions
 * of where each stock has its count, timer, limits and events. The public methods mostly pick a
 * description and hand it to a helper such as Drop or CheckRestoration. Losing a life from a full
 * stock starts a countdown. Its action leads back into CheckRestoration, which adds what is owed
 * and starts the next countdown while the stock is short. CheckAfterOffline puts the countdowns of
 * the save back to work.
 */
#include "profile/lives_node.h"

#include <algorithm>

#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/economy_events.h"
#include "framework/config/game_events_config.h"
#include "framework/config/global_config.h"
#include "framework/time/time_helper.h"
#include "profile/immortality_node.h"
#include "profile/node_timers.h"

REGISTER(LivesDataContainer);

namespace {

// Lives of the main game and of live events follow the same rules.
struct Kind {
    // The limits are functions, not values, so that they are read from the configs when used and
    // not when the constants below are initialised.
    int LivesDataContainer::*lives;
    std::shared_ptr<TimerTask> LivesDataContainer::*timer;
    int (*max)();
    TimeSpan (*period)();
    bool (*isImmortal)();
    void (*tellLives)();
    void (*tellTimer)();
    Action<> (*restoration)();
};

const Kind mainLives{
    &LivesDataContainer::Lives, &LivesDataContainer::LiveTimer,
    LivesNode::MaxLives, LivesNode::MaxLiveTimer, ImmortalityNode::IsImmortal,
    LivesNode::OnLivesHadChanged, LivesNode::OnLiveTimerHadChanged,
    []() -> Action<> { return Bind<&LivesNode::CheckLivesRestoration>(); },
};
const Kind eventLives{
    &LivesDataContainer::EventLives, &LivesDataContainer::EventLivesTimer,
    LivesNode::MaxEventLives, LivesNode::MaxEventLiveTimer, ImmortalityNode::IsEventImmortal,
    LivesNode::OnEventLivesHadChanged, LivesNode::OnEventLiveTimerHadChanged,
    []() -> Action<> { return Bind<&LivesNode::CheckEventLivesRestoration>(); },
};

// Tells the kinds apart by address, so a Kind must be passed on by reference: a copy of mainLives
// would get the notifier of event lives.
Action<> Notifier(const Kind& kind) {
    if (&kind == &mainLives) return Bind<&LivesNode::OnLiveTimerHadChanged>();
    return Bind<&LivesNode::OnEventLiveTimerHadChanged>();
}

int& Count(const Kind& kind) { return LivesNode::Data().*kind.lives; }
std::shared_ptr<TimerTask>& Timer(const Kind& kind) { return LivesNode::Data().*kind.timer; }
bool IsFull(const Kind& kind) { return Count(kind) >= kind.max(); }

// GiveBack, AddOne and Fill can fill the stock and leave its timer in place, so a full stock
// reports zero whatever that timer has left.
TimeUtil LeftTime(const Kind& kind) {
    return !IsFull(kind) && Timer(kind) ? TimeUtil::FromSpan(Timer(kind)->LeftTime()) : TimeUtil::Zero();
}

void StartTimer(const Kind& kind, TimeSpan span) {
    Timer(kind) = node_timers::Start(TimeHelper::Now() + span, kind.restoration());
    kind.tellTimer();
    LivesNode::Save();
    node_timers::NotifyEachSecond(Notifier(kind), true);
}

// Tells the screens but doesn't save: the callers do that after their other steps.
void Change(const Kind& kind, int by) {
    Count(kind) = std::clamp(Count(kind) + by, 0, kind.max());
    kind.tellLives();
}

void Drop(const Kind& kind) {
    if (kind.isImmortal()) return;
    // Must come before the count goes down, as only a loss from a full stock starts a countdown.
    // With a maximum of 5, going from 5 to 4 starts one; going from 4 to 3 lets it run on, so the
    // next life isn't put off.
    if (IsFull(kind)) StartTimer(kind, kind.period());
    Change(kind, -1);
    // StartTimer told the screens while the stock was still full, when LeftTime gives zero. With
    // the lower count they get the real time.
    kind.tellTimer();
    LivesNode::Save();
}

void GiveBack(const Kind& kind) {
    Change(kind, 1);
    kind.tellTimer();
    LivesNode::Save();
}

void AddOne(const Kind& kind) {
    // Change would cut a count above the maximum, turning 7 of 5 into 5. Leaving here keeps it.
    if (IsFull(kind)) return;
    Change(kind, 1);
    LivesNode::Save();
}

void Fill(const Kind& kind) {
    Count(kind) = kind.max();
    kind.tellLives();
    LivesNode::Save();
}

void CheckRestoration(const Kind& kind) {
    // Looks at the stored timer, so a call while that one still runs changes nothing.
    if (IsFull(kind) || !node_timers::IsReady(Timer(kind))) return;
    const DateTime now = TimeHelper::Now();
    const node_timers::Refill refill = node_timers::Restore(Count(kind), kind.max(), Timer(kind)->EventInvokeTime, kind.period(), now);
    Count(kind) = refill.count;
    kind.tellLives();
    // Has to come before the timer is cleared, as the methods that tell of timers fire nothing
    // without one.
    kind.tellTimer();
    node_timers::NotifyEachSecond(Notifier(kind), false);
    // StartTimer wants a span from now, not a point in time. It also turns the notice each second,
    // just removed, on again.
    if (refill.nextDue) StartTimer(kind, *refill.nextDue - now);
    else Timer(kind) = nullptr;
    LivesNode::Save();
}

void CheckKindAfterOffline(const Kind& kind) {
    if (IsFull(kind)) return;
    // Below the maximum with no timer, a full period starts. A saved timer keeps its old due time.
    if (!Timer(kind)) StartTimer(kind, kind.period());
    else if (node_timers::Restart(Timer(kind), kind.restoration())) node_timers::NotifyEachSecond(Notifier(kind), true);
}

}  // namespace

LivesDataContainer LivesNode::GetDefaultData() {
    LivesDataContainer lives;
    lives.Lives = MaxLives();
    lives.EventLives = MaxEventLives();
    return lives;
}

// Mends only negative counts. One above the maximum stays and is treated as full.
void LivesNode::Repair(LivesDataContainer& data) {
    data.Lives = std::max(data.Lives, 0);
    data.EventLives = std::max(data.EventLives, 0);
}

int LivesNode::Lives() { return Data().Lives; }
int LivesNode::EventLives() { return Data().EventLives; }
int LivesNode::MaxLives() { return GlobalConfigManager::Main().MaxLives; }
int LivesNode::MaxEventLives() { return GameEventsConfigManager::Main().EventMaxLives; }
TimeSpan LivesNode::MaxLiveTimer() { return TimeSpan::FromSeconds(GlobalConfigManager::Main().LiveRestoreTime); }
TimeSpan LivesNode::MaxEventLiveTimer() { return TimeSpan::FromSeconds(GameEventsConfigManager::Main().EventLiveRestoreSeconds); }
bool LivesNode::IsTimerAvailable() { return node_timers::IsRunning(Data().LiveTimer); }
bool LivesNode::IsEventTimerAvailable() { return node_timers::IsRunning(Data().EventLivesTimer); }
TimeUtil LivesNode::LiveTimerLeftTime() { return LeftTime(mainLives); }
TimeUtil LivesNode::EventLiveTimerLeftTime() { return LeftTime(eventLives); }

void LivesNode::DropLive() { Drop(mainLives); }
void LivesNode::DropEventLive() { Drop(eventLives); }
void LivesNode::RestoreDroppedLive() { GiveBack(mainLives); }
void LivesNode::RestoreEventDroppedLive() { GiveBack(eventLives); }
void LivesNode::AddLive() { AddOne(mainLives); }
void LivesNode::AddEventLive() { AddOne(eventLives); }
void LivesNode::RestoreAllLives() { Fill(mainLives); }
void LivesNode::RestoreAllEventLives() { Fill(eventLives); }

void LivesNode::StartLivesTimer(TimeSpan span) { StartTimer(mainLives, span); }
void LivesNode::StartEventLivesTimer(TimeSpan span) { StartTimer(eventLives, span); }
void LivesNode::CheckLivesRestoration() { CheckRestoration(mainLives); }
void LivesNode::CheckEventLivesRestoration() { CheckRestoration(eventLives); }

void LivesNode::CheckAfterOffline() {
    CheckKindAfterOffline(mainLives);
    CheckKindAfterOffline(eventLives);
}

void LivesNode::OnLivesHadChanged() { EventsController::Fire(LivesAmountChangedEvent{Lives()}); }
void LivesNode::OnEventLivesHadChanged() { EventsController::Fire(EventLivesAmountChanged{EventLives()}); }

void LivesNode::OnLiveTimerHadChanged() {
    if (Data().LiveTimer) EventsController::Fire(LiveTimerChangedEvent{IsTimerAvailable(), LiveTimerLeftTime()});
}
void LivesNode::OnEventLiveTimerHadChanged() {
    if (Data().EventLivesTimer) EventsController::Fire(EventLiveTimerChanged{IsEventTimerAvailable(), EventLiveTimerLeftTime()});
}
