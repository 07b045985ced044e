#include "profile/fortune_wheel_node.h"

#include <algorithm>

#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/meta_events.h"
#include "framework/config/reward_configs.h"
#include "framework/time/time_helper.h"
#include "profile/node_timers.h"

REGISTER(FortuneWheelDataContainer);

FortuneWheelDataContainer::FortuneWheelDataContainer() : AdSpins(FortuneWheelNode::MaxAdSpins()), FreeSpins(FortuneWheelNode::MaxFreeSpins()) {}

void FortuneWheelNode::Repair(FortuneWheelDataContainer& data) {
    data.AdSpins = std::clamp(data.AdSpins, 0, MaxAdSpins());
    data.FreeSpins = std::clamp(data.FreeSpins, 0, MaxFreeSpins());
    data.UsedSpins = std::clamp(data.UsedSpins, 0, FortuneWheelConfigManager::Main().MaximumLevelJackpot);
}

int FortuneWheelNode::Jackpot() { return UsedSpins() * FortuneWheelConfigManager::Main().GemsToJackpotPerSpin; }
int FortuneWheelNode::MaxFreeSpins() { return FortuneWheelConfigManager::Main().MaxFreeSpins; }
int FortuneWheelNode::MaxAdSpins() { return FortuneWheelConfigManager::Main().MaxAdSpins; }
TimeSpan FortuneWheelNode::MaxFreeSpinsTimer() { return TimeSpan::FromSeconds(FortuneWheelConfigManager::Main().FreeSpinGetTimeSeconds); }

TimeUtil FortuneWheelNode::SpinTimerLeftTime() {
    return !IsMaxFreeSpins() && Data().FreeSpinsTimer ? TimeUtil::FromSpan(Data().FreeSpinsTimer->LeftTime()) : TimeUtil::Zero();
}

void FortuneWheelNode::Spin(bool removeFreeSpin) {
    int& spins = removeFreeSpin ? Data().FreeSpins : Data().AdSpins;
    spins = std::max(spins - 1, 0);
    if (!IsMaxFreeSpins() && !Data().FreeSpinsTimer) StartFreeSpinsTimer(MaxFreeSpinsTimer());
    Data().UsedSpins++;
    OnSpinsHadChanged(true);
    OnSpinsHadChanged(false);
    OnSpinsTimerHadChanged();
    Save();
}

void FortuneWheelNode::TakeJackpot() {
    Data().UsedSpins = 0;
    Save();
}

void FortuneWheelNode::StartFreeSpinsTimer(TimeSpan span) {
    Data().FreeSpinsTimer = node_timers::Start(TimeHelper::Now() + span, Bind<&CheckSpinsRestoration>());
    OnSpinsTimerHadChanged();
    Save();
    node_timers::NotifyEachSecond(Bind<&OnSpinsTimerHadChanged>(), true);
}

void FortuneWheelNode::CheckSpinsRestoration() {
    if (IsMaxFreeSpins() || !node_timers::IsReady(Data().FreeSpinsTimer)) return;
    const DateTime now = TimeHelper::Now();
    const node_timers::Refill refill =
        node_timers::Restore(FreeSpins(), MaxFreeSpins(), Data().FreeSpinsTimer->EventInvokeTime, MaxFreeSpinsTimer(), now);
    Data().FreeSpins = refill.count;
    Data().AdSpins = MaxAdSpins();
    OnSpinsHadChanged(true);
    OnSpinsTimerHadChanged();
    node_timers::NotifyEachSecond(Bind<&OnSpinsTimerHadChanged>(), false);
    if (refill.nextDue) StartFreeSpinsTimer(*refill.nextDue - now);
    else Data().FreeSpinsTimer = nullptr;
    Save();
}

void FortuneWheelNode::CheckAfterOffline() {
    if (IsMaxFreeSpins()) return;
    if (!Data().FreeSpinsTimer) StartFreeSpinsTimer(MaxFreeSpinsTimer());
    else if (node_timers::Restart(Data().FreeSpinsTimer, Bind<&CheckSpinsRestoration>()))
        node_timers::NotifyEachSecond(Bind<&OnSpinsTimerHadChanged>(), true);
}

void FortuneWheelNode::OnSpinsHadChanged(bool isFree) { EventsController::Fire(SpinsAmountChangedEvent{isFree ? FreeSpins() : AdSpins(), isFree}); }

void FortuneWheelNode::OnSpinsTimerHadChanged() {
    if (const auto& timer = Data().FreeSpinsTimer) EventsController::Fire(SpinTimerChangedEvent{!timer->IsCompleted, SpinTimerLeftTime()});
}
