/*
 * Keeps two independent countdowns of unlimited lives, one for the main game and one for events,
 * and runs both through the same helpers. Becoming immortal refills the lives, lengthens the
 * timer, asks for a notice each second and saves. The timer's end and an early removal take the
 * same way out, through End(). After a restart CheckAfterOffline() gives the restored timers their
 * callbacks again.
 */
#include "profile/immortality_node.h"

#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/economy_events.h"
#include "profile/lives_node.h"
#include "profile/node_timers.h"

REGISTER(ImmortalityDataContainer);

namespace {

using Timer = std::shared_ptr<TimerTask>;

void Extend(Timer& timer, int sec, const Action<>& end, const Action<>& notifier) {
    node_timers::Extend(timer, sec, end);
    node_timers::NotifyEachSecond(notifier, true);
    // Screens are told at once instead of waiting for the first second to pass.
    notifier();
    ImmortalityNode::Save();
}

void End(Timer& timer, const Action<>& notifier) {
    node_timers::NotifyEachSecond(notifier, false);
    // This also runs as the timer's own end callback, when there may be nothing left to cancel.
    if (node_timers::IsRunning(timer)) node_timers::Cancel(timer);
    // Emptied before the notifier runs, so that the event it fires reports no immortality and zero
    // time.
    timer = nullptr;
    notifier();
    ImmortalityNode::Save();
}

TimeUtil LeftTime(const Timer& timer) { return timer ? TimeUtil::FromSpan(timer->LeftTime()) : TimeUtil::Zero(); }

}  // namespace

bool ImmortalityNode::IsImmortal() { return node_timers::IsRunning(Data().ImmortalTimer); }
bool ImmortalityNode::IsEventImmortal() { return node_timers::IsRunning(Data().EventImmortalTimer); }
TimeUtil ImmortalityNode::ImmortalLeftTime() { return LeftTime(Data().ImmortalTimer); }
TimeUtil ImmortalityNode::EventImmortalLeftTime() { return LeftTime(Data().EventImmortalTimer); }

void ImmortalityNode::BecomeImmortal(int sec) {
    LivesNode::RestoreAllLives();
    Extend(Data().ImmortalTimer, sec, Bind<&RemoveImmortal>(), Bind<&OnImmortalTimerHadChanged>());
}

void ImmortalityNode::EventBecomeImmortal(int sec) {
    LivesNode::RestoreAllEventLives();
    Extend(Data().EventImmortalTimer, sec, Bind<&RemoveEventImmortal>(), Bind<&OnEventImmortalTimerHadChanged>());
}

void ImmortalityNode::RemoveImmortal() { End(Data().ImmortalTimer, Bind<&OnImmortalTimerHadChanged>()); }
void ImmortalityNode::RemoveEventImmortal() { End(Data().EventImmortalTimer, Bind<&OnEventImmortalTimerHadChanged>()); }

void ImmortalityNode::CheckAfterOffline() {
    // The notice each second is taken up again only if Restart() reports a timer to follow.
    if (node_timers::Restart(Data().ImmortalTimer, Bind<&RemoveImmortal>()))
        node_timers::NotifyEachSecond(Bind<&OnImmortalTimerHadChanged>(), true);
    if (node_timers::Restart(Data().EventImmortalTimer, Bind<&RemoveEventImmortal>()))
        node_timers::NotifyEachSecond(Bind<&OnEventImmortalTimerHadChanged>(), true);
}

void ImmortalityNode::OnImmortalTimerHadChanged() {
    EventsController::Fire(InfinityLivesTimerChangedEvent{IsImmortal(), IsImmortal() ? ImmortalLeftTime() : TimeUtil::Zero()});
}
void ImmortalityNode::OnEventImmortalTimerHadChanged() {
    EventsController::Fire(InfinityEventLivesTimerChangedEvent{IsEventImmortal(), IsEventImmortal() ? EventImmortalLeftTime() : TimeUtil::Zero()});
}
