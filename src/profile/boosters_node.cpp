/*
 * Keeps the player's stock of boosters and the list of those active in a level. Activating one
 * moves it from Count to Chosen, or takes none while its timer runs. When the level begins,
 * SpendActiveBoosters clears Chosen, which makes the cost final; until then, the deactivating
 * methods read from Chosen what they owe the player. Timers of all types end in
 * RemoveBoosterTimer, which sweeps the records for those that are due.
 */
#include "profile/boosters_node.h"

#include <algorithm>
#include <utility>

#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "events/events_controller.h"
#include "events/records/economy_events.h"
#include "framework/config/booster_config.h"
#include "framework/config/global_config.h"
#include "framework/core/log.h"
#include "framework/levels/level_config_manager.h"
#include "profile/node_timers.h"
#include "profile/progress_node.h"

REGISTER(BoosterState);
REGISTER(BoostersDataContainer);

std::vector<BoosterType> BoostersNode::activeBoosters;

namespace {

// The list is static and outlives a reset, so it is emptied here. Nothing is given back: Chosen
// stays in the record, where Repair can still turn it into stock.
[[maybe_unused]] const bool resets = Frame::OnReset([] { BoostersNode::DeactivateAllBoosters(false); });

void TellCount(BoosterType type) { EventsController::Fire(BoosterAmountChangedEvent{type, BoostersNode::GetBoosterCount(type)}); }

// Countdowns are told each second while there are any.
void CheckNotifier() {
    const auto& states = BoostersNode::Data().BoosterStates;
    // A finished timer counts too until RemoveBoosterTimer sets it to null, so that has to happen
    // before this check.
    const bool any = std::any_of(states.begin(), states.end(), [](const auto& entry) { return entry.second.BoosterTimer != nullptr; });
    node_timers::NotifyEachSecond(Bind<&BoostersNode::OnBoosterTimerHadChanged>(), any);
}

}  // namespace

void BoostersNode::Repair(BoostersDataContainer& data) {
    for (auto& [name, state] : data.BoosterStates) {
        constexpr int Most = 1'000'000;
        // Each number is clamped before the sum, so a broken save can neither overflow it nor take
        // away stock: a Count of -5 with 2 Chosen gives 2, and 3 with 1 gives 4.
        state.Count = std::clamp(state.Count, 0, Most) + std::clamp(state.Chosen, 0, Most);
        state.Chosen = 0;  // the game ended before that level began
    }
}

BoosterState& BoostersNode::FindBoosterState(BoosterType type) {
    const std::string name = EnumName(type);
    // Asking is enough to create the record, also through GetBoosterCount. The returned reference
    // stays valid while others are added, as std::map doesn't move its entries.
    const auto [entry, isNew] = Data().BoosterStates.try_emplace(name);
    if (isNew) entry->second = {name, GlobalConfigManager::GetBoosterInitialQuanity(type), 0, nullptr};
    return entry->second;
}

int BoostersNode::GetBoosterCount(BoosterType type) { return FindBoosterState(type).Count; }

int BoostersNode::GetCurrentLocationBoosterCount() {
    const LocationSettings* location = LevelConfigManager::Instance()->GetLocationInfoByName(ProgressNode::CurrentSelectedLocation());
    if (!location) return 0;
    int count = 0;
    for (const BoosterType type : location->PreboostersSet) count += GetBoosterCount(type);
    for (const BoosterType type : location->LevelBoosters) count += GetBoosterCount(type);
    return count;
}

bool BoostersNode::IsBoosterAvailable(BoosterType type) {
    if (type == BoosterType::None) return false;
    const BoosterConfig::BoosterInfo* info = BoosterConfigManager::Get(type);
    return info && info->UnlockLevel.MayBeUnlocked() && info->UnlockLevel.IsOpenByProgress(false);
}

bool BoostersNode::IsBoosterForAds(BoosterType type) {
    const BoosterConfig::BoosterInfo* info = type == BoosterType::None ? nullptr : BoosterConfigManager::Get(type);
    return info && info->GetForAds;
}

bool BoostersNode::IsBoosterTimer(BoosterType type) { return node_timers::IsRunning(FindBoosterState(type).BoosterTimer); }

Picture* BoostersNode::GetSprite(BoosterType booster, std::string_view type) {
    const BoosterConfig::BoosterInfo* info = BoosterConfigManager::Get(booster);
    if (!info) {
        Log::Error<BoostersNode>("data/configs/BoosterConfigManager.json has no " + EnumName(booster));
        return nullptr;
    }
    if (type == "big") return info->HighResIcon;
    if (type == "iconDeactive") return info->DeactiveIcon;
    if (type == "iconActive") return info->ActiveIcon;
    if (type == "iconReward") return info->RewardIcon;
    return nullptr;
}

void BoostersNode::AddBooster(BoosterType type, int count, int timeInSeconds) {
    if (type == BoosterType::None) return;
    int& owned = FindBoosterState(type).Count;
    // A negative count takes boosters away, but not below zero: 2 owned and -5 added leave 0.
    owned = std::max(owned + count, 0);
    if (timeInSeconds > 0) AddBoosterTimer(type, timeInSeconds);
    TellCount(type);
    Save();
}

void BoostersNode::ActivateBooster(BoosterType type) {
    BoosterState& state = FindBoosterState(type);
    const bool isFree = IsBoosterTimer(type);
    if (!isFree && state.Count <= 0) return;
    state.UsedTimes++;
    if (!isFree) state.Count--, state.Chosen++;
    activeBoosters.push_back(type);
    TellCount(type);
    Save();
}

void BoostersNode::SpendActiveBoosters() {
    // The list itself stays, so IsBoosterActive still answers for the level, while GiveBack finds
    // nothing to return.
    for (const BoosterType type : activeBoosters) FindBoosterState(type).Chosen = 0;
    Save();
}

// However often it was activated, one comes back.
void BoostersNode::DeactivateBooster(BoosterType type) {
    if (std::erase(activeBoosters, type) == 0) return;
    // This must come before Chosen is cleared, or GiveBack would see zero and return nothing.
    GiveBack(type);
    FindBoosterState(type).Chosen = 0;
    TellCount(type);
    Save();
}

void BoostersNode::DeactivateAllBoosters(bool returnBooster) {
    // The list is emptied before anything is returned, so whoever hears of the new counts finds no
    // booster active. Each entry is returned by itself: two activations of one type give back two,
    // as far as Chosen allows.
    const std::vector<BoosterType> active = std::exchange(activeBoosters, {});
    if (returnBooster) std::ranges::for_each(active, GiveBack);
}

// Unless it took none: its timer ran, or another profile has taken the place of the one that paid.
void BoostersNode::GiveBack(BoosterType type) {
    int& chosen = FindBoosterState(type).Chosen;
    if (chosen == 0) return;
    chosen--;
    AddBooster(type, 1, 0);
}

bool BoostersNode::IsBoosterActive(BoosterType type) { return std::ranges::find(activeBoosters, type) != activeBoosters.end(); }

std::map<std::string, int> BoostersNode::GetActivatedBoostersPerLevel() {
    std::map<std::string, int> counts;
    for (const BoosterType type : activeBoosters) counts[EnumName(type)]++;
    return counts;
}

void BoostersNode::AddBoosterTimer(BoosterType type, int sec) {
    node_timers::Extend(FindBoosterState(type).BoosterTimer, sec, Bind<&RemoveBoosterTimer>());
    CheckNotifier();
    OnBoosterTimerHadChanged();
    Save();
}

void BoostersNode::RemoveBoosterTimer() {
    // Told before the finished timers are dropped: OnBoosterTimerHadChanged passes over empty
    // ones, so the end of a countdown would go unheard.
    OnBoosterTimerHadChanged();
    for (auto& [name, state] : Data().BoosterStates)
        if (node_timers::IsReady(state.BoosterTimer)) state.BoosterTimer = nullptr;
    CheckNotifier();
    Save();
}

void BoostersNode::CheckAfterOffline() {
    // The callback is the one that AddBoosterTimer gives, so both kinds of timers end in
    // RemoveBoosterTimer.
    for (auto& [name, state] : Data().BoosterStates) node_timers::Restart(state.BoosterTimer, Bind<&RemoveBoosterTimer>());
    CheckNotifier();
}

void BoostersNode::OnBoosterTimerHadChanged() {
    for (const auto& [name, state] : Data().BoosterStates) {
        if (!state.BoosterTimer) continue;
        const bool isRunning = !state.BoosterTimer->IsCompleted;
        const TimeUtil left = isRunning ? TimeUtil::FromSpan(state.BoosterTimer->LeftTime()) : TimeUtil::Zero();
        EventsController::Fire(BoosterTimerHadChanged{state.Name, isRunning, left});
    }
}
