/*
 * Builds the analytics services whose flags the config has set, and passes the game's reports on
 * to them. Makers are registered by flag first, and Init turns the chosen ones into the list that
 * AllProviders hands to Report. The functions here add what callers don't pass, such as boosters,
 * goals and the gem balance, and update the saved purchase and video figures before reporting.
 * Once consent is given, Update also watches for idleness and asks for a new hash.
 */
#include "services/analytics_manager.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/ui/input.h"
#include "events/events_controller.h"
#include "events/records/startup_events.h"
#include "framework/config/inapp_config.h"
#include "framework/config/service_configs.h"
#include "framework/core/log.h"
#include "framework/levels/goals_config.h"
#include "framework/levels/level_config_loader.h"
#include "profile/analytics_node.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/progress_node.h"

REGISTER(AnalyticsManager);

namespace {

// The saved count of watched videos stops rising here; reports of them go on.
constexpr int MostVideosCounted = 61;

// By their flags.
std::map<int, std::unique_ptr<IAnalyticsProvider> (*)()>& Makers() {
    // Built on first use, so a maker can be registered during static initialisation, whichever
    // source file is initialised first.
    static std::map<int, std::unique_ptr<IAnalyticsProvider> (*)()> makers;
    return makers;
}

std::string ActivatedBoosters() { return Json(BoostersNode::GetActivatedBoostersPerLevel()).dump(); }

// [{"LevelGoalType":"GetGold","Needed":250},...]. Of the main goal the score is told; of others `needed` says it, and
// leaves a goal out by answering nothing.
template <class Needed>
std::string Goals(Needed needed) {
    // Starts as an array, so that a level without active goals gives "[]" and not "null".
    Json goals = Json::array();
    for (const auto& goal : GoalsConfigManager::GetAllLevelGoals()) {
        if (!goal || !goal->IsActiveOnLevel()) continue;
        const std::optional<int> count = needed(*goal);
        // This comes before the main goal is looked at, so an unfinished main goal is also left
        // out of GoalsReached.
        if (!count) continue;
        const auto& main = GoalsConfigManager::LevelMainGoal;
        const bool isMain = main && main->Type() == goal->Type();
        // For the main goal the score replaces the count: with a score of 250, GoalsWithResult
        // tells 250 whether it is complete or not, where another goal gets 1 or 0.
        goals.push_back({{"LevelGoalType", EnumName(goal->Type())}, {"Needed", isMain ? main->Score() : *count}});
    }
    return goals.dump();
}

std::string AllGoals() {
    return Goals([](const LevelGoalBase&) { return std::optional(1); });
}
std::string GoalsWithResult() {
    return Goals([](const LevelGoalBase& goal) { return std::optional(goal.IsGoalComplete() ? 1 : 0); });
}
std::string GoalsReached() {
    return Goals([](const LevelGoalBase& goal) { return goal.IsGoalComplete() ? std::optional(1) : std::nullopt; });
}

// The same product may stand among the single ones and among the bundles.
template <class Product>
void CountPurchase(const std::vector<Product>& products, const std::string& shopId) {
    // Takes the first product with this id and counts its fixed dollar price, not the price paid
    // in the player's currency. An unknown id changes nothing.
    const auto found = std::ranges::find(products, shopId, &Product::ShopId);
    if (found != products.end()) AnalyticsNode::UpdateRFMAnalytics(found->FixedDollarPrice);
}

}  // namespace

const analytics::Providers& analytics::AllProviders() {
    // Without a manager, reports go to this empty list and do nothing. It is static because a
    // reference to it is returned.
    static const Providers none;
    const AnalyticsManager* manager = AnalyticsManager::Instance();
    return manager ? manager->_providers : none;
}

bool AnalyticsManager::AddProvider(int flag, std::unique_ptr<IAnalyticsProvider> (*make)()) {
    // A second maker for the same flag replaces the first. A maker added after Init has no effect
    // until Init runs again.
    Makers()[flag] = make;
    return true;
}

// The services hear of the consent before the manager does.
void AnalyticsManager::Wake() {
    DontDestroySingleton::Wake();
    Init();
    EventsController::Subscribe<&AnalyticsManager::OnConsent>(this);
}

void AnalyticsManager::Init() {
    _providers.clear();
    for (const auto& [flag, make] : Makers()) {
        // Flags are tested as bits: a UsingAnalytics of 5 takes the services of flags 1 and 4 and
        // passes over that of 2.
        if (!(AnalyticsConfigManager::Main().UsingAnalytics & flag)) continue;
        _providers.push_back(make());
        _providers.back()->Init();
    }
}

void AnalyticsManager::OnConsent(const OnGdrpAccepted&) {
    _canObserveUserActivity = true;
    // Idleness counts from the consent, not from the launch.
    _startTime = Clock::Real();
}

void AnalyticsManager::Update() {
    if (!_canObserveUserActivity) return;
    // With the default 300 seconds and a start at 1000, the event fires in the first frame after
    // 1300. The restart below keeps it from firing again in the next frame.
    if (Clock::Real() > _startTime + hashRegenerationTime) {
        EventsController::Fire(OnHashNeedRegeneration{});
        _startTime = Clock::Real();
    }
    // Checked after the limit, so a touch that ends a long pause still brings the new hash first
    // and then restarts the count.
    if (!Input::Touches().empty()) _startTime = Clock::Real();
}

void AnalyticsManager::SendOnce(Text eventName) {
    if (IsFirstTime(eventName)) SendCustomEvent(eventName);
}

bool AnalyticsManager::IsFirstTime(Text eventName) {
    // The event name itself is the settings key, and its presence alone decides; the stored value
    // isn't read here.
    if (StoredSettings::Has(eventName)) return false;
    LogInfo("**** Event conditions pass = " + eventName);
    // Stored before SendOnce reports, so the event counts as sent even if no service is there to
    // take it.
    StoredSettings::SetInt(eventName, 1);
    return true;
}

void AnalyticsManager::SendCustomSplitTestEvent(Text eventName, const AnalyticsParameters& eventParameters) {
    LogInfo("Split Test Parameters:\n" + Log::GetDictLog(eventParameters));
    Report<&To::SendCustomSplitTestEvent>{}(eventName, eventParameters);
}

void AnalyticsManager::SendEventLevelStarted(int levelNumber, Text variant, bool firstAttempt) {
    Report<&To::SendEventLevelStarted>{}(levelNumber, ActivatedBoosters(), AllGoals(), variant, firstAttempt);
}

void AnalyticsManager::SendEventLevelCompleted(int levelNumber, Text variant, bool firstAttempt) {
    Report<&To::SendEventLevelCompleted>{}(levelNumber, ActivatedBoosters(), GoalsWithResult(), variant, firstAttempt);
}

void AnalyticsManager::SendEventLevelFailed(int levelNumber, Text variant, bool firstAttempt) {
    Report<&To::SendEventLevelFailed>{}(levelNumber, ActivatedBoosters(), GoalsWithResult(), variant, firstAttempt);
}

void AnalyticsManager::SendEventProgress(Text activeConfig, Text levelName, int levelNumber, Text status, Text firstStart, Text progressType,
                                         Text progressName) {
    // Exactly "start" sends the level's goals in the first list and leaves the second empty; any
    // other status does the reverse, with the goals reached so far.
    const bool starts = status == "start";
    Report<&To::SendEventProgress>{}(activeConfig, levelName, levelNumber, status, firstStart, ActivatedBoosters(), starts ? AllGoals() : "[]",
                                     starts ? "[]" : GoalsReached(), progressType, progressName);
}

// The services see totals that include what they hear of.
void AnalyticsManager::SendEventRealPurchase(Text productId, Text transactionId, Text currencyCode, double price, int levelNumber, Text productKey,
                                             Text activeConfig, Text progressType, Text progressName) {
    CountPurchase(InappConfigManager::Main().RealInApps, productId);
    CountPurchase(InappConfigManager::Main().Bundles, productId);
    Report<&To::SendEventRealPurchase>{}(productId, transactionId, currencyCode, price, levelNumber, productKey, activeConfig, progressType, progressName);
}

void AnalyticsManager::SendEventGemsUsed(Text item, int price, std::optional<int> levelNumber) {
    // Tests whether a number was given, not its value, so an explicit level 0 is kept.
    const int level = levelNumber ? *levelNumber : ProgressNode::TotalLevelsPassed();
    // The balance is read at the moment of the call, so it matters whether the caller has already
    // taken the price.
    const int owned = BalanceNode::GetResourceCount(ResourceType::Gems);
    Report<&To::SendEventGemsUsed>{}(item, level, owned, price, LevelConfigLoader::Instance().currentActiveConfig, "", "");
}

void AnalyticsManager::SendEventRewardedFinish(Text reward, int levelNumber, Text activeConfig, Text progressType, Text progressName) {
    // A reference into the saved data, so the increment changes it in place: 60 becomes 61 and is
    // saved, and from then on nothing is written.
    if (int& watched = AnalyticsNode::Data().RewardedVideoWatched; watched < MostVideosCounted) {
        watched++;
        AnalyticsNode::Save();
    }
    Report<&To::SendEventRewardedFinish>{}(reward, levelNumber, activeConfig, progressType, progressName);
}
