/*
 * Keeps the stock of spins, turns the wheel and brings free spins back with time. Turn takes the
 * spin first, so that the draw already counts it, then hands out the prize and after a jackpot
 * sets the count back to zero. That count, UsedSpins, decides both what the jackpot is worth and
 * when it can or must come. One timer restores free spins, and each time it does, the ad spins are
 * filled up too. CheckAfterOffline takes this timer up again.
 */
#include "profile/fortune_wheel_node.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/meta_events.h"
#include "framework/time/time_helper.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/node_timers.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

REGISTER(FortuneWheelDataContainer);

FortuneWheelDataContainer::FortuneWheelDataContainer() : AdSpins(FortuneWheelNode::MaxAdSpins()), FreeSpins(FortuneWheelNode::MaxFreeSpins()) {}

void FortuneWheelNode::Repair(FortuneWheelDataContainer& data) {
    // The config may now allow fewer than the save holds. Its maxima must not be negative, since
    // clamp needs a lower bound that isn't above the upper one.
    data.AdSpins = std::clamp(data.AdSpins, 0, MaxAdSpins());
    data.FreeSpins = std::clamp(data.FreeSpins, 0, MaxFreeSpins());
    data.UsedSpins = std::clamp(data.UsedSpins, 0, FortuneWheelConfigManager::Main().MaximumLevelJackpot);
}

// With 12 used spins and 5 gems for each it is 60.
int FortuneWheelNode::Jackpot() { return UsedSpins() * FortuneWheelConfigManager::Main().GemsToJackpotPerSpin; }
int FortuneWheelNode::MaxFreeSpins() { return FortuneWheelConfigManager::Main().MaxFreeSpins; }
int FortuneWheelNode::MaxAdSpins() { return FortuneWheelConfigManager::Main().MaxAdSpins; }
TimeSpan FortuneWheelNode::MaxFreeSpinsTimer() { return TimeSpan::FromSeconds(FortuneWheelConfigManager::Main().FreeSpinGetTimeSeconds); }

TimeUtil FortuneWheelNode::SpinTimerLeftTime() {
    return !IsMaxFreeSpins() && Data().FreeSpinsTimer ? TimeUtil::FromSpan(Data().FreeSpinsTimer->LeftTime()) : TimeUtil::Zero();
}

FortuneWheelPrize FortuneWheelNode::Turn(bool isFree) {
    if (auto* test = BehaviorsManager::RunningTest<BankWheelBehavior>()) test->IncreaseSpinCount();
    Spin(isFree);
    const FortuneWheelPrize prize = Draw();
    for (const ResourceRewardInfo& resource : prize.reward.Resources) BalanceNode::AddResource(resource.Value, resource.Type);
    for (const BoosterGiftSettings& booster : prize.reward.Boosters) BoostersNode::AddBooster(booster.Type, booster.Amount, booster.Time);
    // Draw has already put the gems into the prize. Setting the count back before the draw would
    // make the jackpot worth nothing.
    if (prize.reward.IsJackpot) TakeJackpot();
    return prize;
}

// By weight. From some turn on the jackpot is among the others, and in the end it comes by itself.
FortuneWheelPrize FortuneWheelNode::Draw() {
    const FortuneWheelConfig& config = FortuneWheelConfigManager::Main();
    const std::vector<FortuneWheelConfig::RewardInfo>& sectors = FortuneWheelConfigManager::GetFull();
    // The jackpot that comes by itself points at this sector, so the config has to list it last.
    const int last = static_cast<int>(sectors.size()) - 1;
    const FortuneWheelPrize jackpot{last, {.IsJackpot = true, .Boosters = {}, .Resources = {{ResourceType::Gems, Jackpot()}},
                                           .ExtraResourceAnimation = FortuneWheelConfig::AnimationVariants::GemBig}};
    // With a maximum of 20 and 19 spins used, Turn counts the new spin before this check, so it is
    // the jackpot for certain.
    if (UsedSpins() >= config.MaximumLevelJackpot) return jackpot;

    // Weights of 3, 1 and 2 give the tickets 0, 0, 0, 1, 2, 2, so the first sector has 3 chances
    // in 6. At least one sector that may be drawn must weigh something, because at() throws on an
    // empty list.
    std::vector<int> tickets;  // as many of each sector as it weighs
    for (int i = 0; i <= last; i++)
        if (const auto& sector = sectors[static_cast<std::size_t>(i)]; !sector.IsJackpot || UsedSpins() >= config.MinimumLevelJackpot)
            tickets.insert(tickets.end(), static_cast<std::size_t>(sector.Weight), i);
    const int drawn = tickets.at(static_cast<std::size_t>(Random::Range(0, static_cast<int>(tickets.size()))));
    const FortuneWheelConfig::RewardInfo& reward = sectors[static_cast<std::size_t>(drawn)];
    // A jackpot that was drawn pays the same gems as one that comes by itself, not what its row in
    // the config lists.
    return {drawn, reward.IsJackpot ? jackpot.reward : reward};
}

void FortuneWheelNode::Spin(bool removeFreeSpin) {
    int& spins = removeFreeSpin ? Data().FreeSpins : Data().AdSpins;
    spins = std::max(spins - 1, 0);
    // Checked after the spin is taken, so the first one missing starts the timer. A timer that is
    // there keeps its due time; otherwise each further spin would put the refill off.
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
    // Has to come before the timer is dropped, since without one nothing is fired. With the stock
    // full again it reports that no time is left.
    OnSpinsTimerHadChanged();
    // Turned off first, because StartFreeSpinsTimer turns the notices on again.
    node_timers::NotifyEachSecond(Bind<&OnSpinsTimerHadChanged>(), false);
    // Only the rest of the wait is started: if the next spin is due at 12:30 and it is 12:10, the
    // timer gets 20 minutes.
    if (refill.nextDue) StartFreeSpinsTimer(*refill.nextDue - now);
    else Data().FreeSpinsTimer = nullptr;
    Save();
}

void FortuneWheelNode::CheckAfterOffline() {
    if (IsMaxFreeSpins()) return;
    // Spins are missing here, so without a timer a full wait begins. A timer that is there gets
    // its callback anew and keeps its due time.
    if (!Data().FreeSpinsTimer) StartFreeSpinsTimer(MaxFreeSpinsTimer());
    else if (node_timers::Restart(Data().FreeSpinsTimer, Bind<&CheckSpinsRestoration>()))
        node_timers::NotifyEachSecond(Bind<&OnSpinsTimerHadChanged>(), true);
}

void FortuneWheelNode::OnSpinsHadChanged(bool isFree) { EventsController::Fire(SpinsAmountChangedEvent{isFree ? FreeSpins() : AdSpins(), isFree}); }

void FortuneWheelNode::OnSpinsTimerHadChanged() {
    if (const auto& timer = Data().FreeSpinsTimer) EventsController::Fire(SpinTimerChangedEvent{!timer->IsCompleted, SpinTimerLeftTime()});
}
