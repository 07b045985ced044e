/*
 * Keeps the part of the profile about ads: consent, counters of watched videos, the stairs of
 * cascade rewards and three timers. A cooldown first fires an event that its reward isn't ready,
 * then stores a timer whose callback fires the opposite event. CheckAfterOffline takes up the
 * stored timers again and starts those that a profile lacks. The region check runs beside this:
 * its answer is saved, regionChecked is set, and then either the consent event is fired or
 * MaxController is asked to check consent.
 */
#include "profile/ads_node.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/base/log.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/meta_events.h"
#include "events/records/startup_events.h"
#include "framework/config/reward_configs.h"
#include "framework/core/log.h"
#include "framework/levels/level_config_manager.h"
#include "framework/time/time_helper.h"
#include "platform/http_client.h"
#include "platform/service_settings.h"
#include "profile/balance_node.h"
#include "profile/join.h"
#include "profile/node_timers.h"
#include "profile/progress_node.h"
#include "services/max_controller.h"

REGISTER(AdsDataContainer);

// Not part of the saved data, so each run begins with false.
bool AdsNode::regionChecked = false;

namespace {

// Kept here so that a new check or a reset can cancel the request that is still under way.
HttpCall regionRequest;
// The value is never read; the constant is there to register the callback. It cancels the request
// before clearing the flag, so both start afresh.
[[maybe_unused]] const bool resets = Frame::OnReset([] {
    regionRequest.Cancel();
    AdsNode::regionChecked = false;
});

// Strictly after the present: at 23:59 on the 5th it is 0:00 on the 6th, and at 0:00 on the 6th it
// is already 0:00 on the 7th.
DateTime NextMidnight() { return TimeHelper::Now().Date().AddDays(1); }

// The answer names the place: {"country_code": "US", "region": "California"}.
bool IsCalifornia(const std::string& answer) {
    // A missing key or a value that is no string throws too, and counts as not being in
    // California.
    try {
        const Json place = ParseJson(answer, "the answer about the region");
        return place.at("country_code").get<std::string>() == "US" && place.at("region").get<std::string>() == "California";
    } catch (const std::exception& error) {
        Log::Error<AdsNode>(error.what());
        return false;
    }
}

// After a failed request the saved IsFromCalifornia stays as it was, while an answer that can't be
// read sets it to false.
void OnRegionAnswered(const HttpResponse& response) {
    if (response.Succeeded()) {
        LogInfo(response.body);
        AdsNode::Data().IsFromCalifornia = IsCalifornia(response.body);
        LogInfo(std::string("Is California ") + (AdsNode::Data().IsFromCalifornia ? "True" : "False"));
        AdsNode::Save();
    } else {
        LogInfo("The region is unknown: Error: " + response.error);
    }
    // Set after success and failure alike, and before the consent step, so that whoever reacts to
    // that step finds the check ended.
    AdsNode::regionChecked = true;
    if (AdsNode::Data().GdprAgreementAccepted) EventsController::Fire(OnGdrpAccepted{});
    else MaxController::Instance().CheckConsent();
}

}  // namespace

// Only the consent is joined. Counters, the step, the region and the timers stay ours.
void AdsNode::Join(AdsDataContainer& ours, const AdsDataContainer& theirs) {
    join::Any(ours.GdprAgreementAccepted, theirs.GdprAgreementAccepted);
}

bool AdsNode::IsFreeGemsReady() { return node_timers::IsReady(Data().FreeGemsTimer); }
bool AdsNode::IsCascadeRewardReady() { return node_timers::IsReady(Data().CascadeRewardTimer); }

void AdsNode::GdprAgreementAccept() {
    Data().GdprAgreementAccepted = true;
    Save();
}

void AdsNode::RewardVideoWatched() {
    Data().RewardedWatchedCounter++;
    Save();
}

void AdsNode::RewardLiveUsed() {
    Data().FreeLivesCounter++;
    Save();
}

// Gold grows with the newest hotel. Half a coin goes to the even neighbour.
ResourceRewardInfo AdsNode::CascadeReward(int step) {
    // at() throws for a step outside the table; Repair brings a saved step back into range.
    const CascadeRewardConfig::CascadeRewardStep& reward = CascadeRewardConfigManager::Main().CascadeSteps.at(static_cast<std::size_t>(step));
    if (reward.rewardType != ResourceType::Gold) return {reward.rewardType, reward.rewardAmount};
    const LocationSettings* hotel = LevelConfigManager::Instance()->GetLocationInfoByName(ProgressNode::GetLastOpenedLocation());
    const float income = hotel ? static_cast<float>(hotel->GoldIncome) : 0;
    // With the usual rounding mode, a coefficient of 0.5 and an income of 25 give 12.5 and so 12,
    // while an income of 27 gives 13.5 and so 14. Without a hotel the income is 0, and so is the
    // gold.
    return {ResourceType::Gold, static_cast<int>(std::nearbyint(reward.coefficient * income))};
}

ResourceRewardInfo AdsNode::TakeCascadeReward() {
    // A reference into the profile: the reward has to be worked out before the step moves on.
    int& step = Data().CascadeRewardStep;
    const ResourceRewardInfo reward = CascadeReward(step);
    BalanceNode::AddResource(reward.Value, reward.Type == ResourceType::Gems ? ResourceType::Gems : ResourceType::Gold);
    // With five steps, 3 becomes 4 and 4 becomes 0. Coming back to 0 means that the last reward
    // was taken, which starts the wait until midnight.
    step = (step + 1) % static_cast<int>(CascadeRewardConfigManager::Main().CascadeSteps.size());
    if (step == 0) StartCascadeRewardCooldown(false);
    Save();
    return reward;
}

// The table can be shorter than the one the save was made with: step 7 of 5 starts again at 0.
void AdsNode::Repair(AdsDataContainer& data) {
    if (data.CascadeRewardStep < 0 || data.CascadeRewardStep >= static_cast<int>(CascadeRewardConfigManager::Main().CascadeSteps.size())) data.CascadeRewardStep = 0;
}

void AdsNode::StartFreeGemsCooldown(int sec) {
    EventsController::Fire(FreeGemsAdsReadyEvent{false});
    Data().FreeGemsTimer = node_timers::Start(TimeHelper::Now().AddSeconds(sec), Bind<&EnableFreeGems>());
    Save();
}

void AdsNode::StartCascadeRewardCooldown(bool makeInstantReady) {
    EventsController::Fire(CascadeRewardReadyEvent{false});
    // Even the instant way goes through a timer, due in one second, so that EnableCascadeReward
    // announces the reward in both cases.
    const DateTime due = makeInstantReady ? TimeHelper::Now().AddSeconds(1) : NextMidnight();
    if (!makeInstantReady) LogInfo("Next cascade reward available in " + (due - TimeHelper::Now()).ToString());
    Data().CascadeRewardTimer = node_timers::Start(due, Bind<&EnableCascadeReward>());
    Save();
}

void AdsNode::StartLiveRewardRefreshTimer() {
    LogInfo("Next reward lives refresh in " + (NextMidnight() - TimeHelper::Now()).ToString());
    Data().LiveRewardRefreshTimer = node_timers::Start(NextMidnight(), Bind<&RefreshRewardLives>());
    Save();
}

void AdsNode::EnableFreeGems() {
    EventsController::Fire(FreeGemsAdsReadyEvent{true});
    Save();
}

void AdsNode::EnableCascadeReward() {
    EventsController::Fire(CascadeRewardReadyEvent{true});
    Save();
}

// Each refresh starts the timer for the following midnight, which keeps the chain going. That call
// also saves the cleared counter.
void AdsNode::RefreshRewardLives() {
    Data().FreeLivesCounter = 0;
    StartLiveRewardRefreshTimer();
}

// A missing timer means that this one was never started: gems are then due at once, the cascade
// after a second, lives at midnight. A stored timer gets its callback handed over again.
void AdsNode::CheckAfterOffline() {
    if (!Data().FreeGemsTimer) StartFreeGemsCooldown(0);
    else node_timers::Restart(Data().FreeGemsTimer, Bind<&EnableFreeGems>());
    if (!Data().LiveRewardRefreshTimer) StartLiveRewardRefreshTimer();
    else node_timers::Restart(Data().LiveRewardRefreshTimer, Bind<&RefreshRewardLives>());
    if (!Data().CascadeRewardTimer) StartCascadeRewardCooldown(true);
    else node_timers::Restart(Data().CascadeRewardTimer, Bind<&EnableCascadeReward>());
}

void AdsNode::InstantCountryCheck() {
    // Drops an earlier request, so that two answers don't both run the consent step.
    regionRequest.Cancel();
    regionRequest = HttpClient::Get(ServiceSettings::Main().GeoService, 5, Bind<&OnRegionAnswered>());
}
