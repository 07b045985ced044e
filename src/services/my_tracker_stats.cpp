/*
 * Gathers one flat snapshot of device, player and belongings, which serves both as the body of the
 * recommendation requests and as the source of account_status. Three helpers write into the same
 * object in turn, each under keys of its own.
 */
#include "services/my_tracker_stats.h"

#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/enums.h"
#include "engine/core/text.h"
#include "engine/draw/screen.h"
#include "engine/ui/localization.h"
#include "framework/time/timers_manager.h"
#include "platform/store.h"
#include "profile/analytics_node.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/lives_node.h"
#include "profile/progress_node.h"
#include "profile/purchases_node.h"

namespace {

// None where the device doesn't say.
Json Known(const std::string& what, const std::string& value) {
    // The key is still sent without a value: as null to the service, and as "unknown" to the
    // tracker.
    if (value.empty()) LogWarning("the device's " + what + " isn't known");
    return value.empty() ? Json() : Json(value);
}

void AddDevice(Json& stats) {
    // "en_US" gives "en" and "US": the first part is the language and the last the country. A lone
    // "en" has no country; without the size check below, its only part would be sent as both.
    const std::vector<std::string> locale = Split(Application::DeviceLocale(), '_');
    stats["appver"] = Application::Version();
    stats["app_lang"] = Localization::Current().code;
    stats["device"] = Application::DeviceModel();
    stats["osver"] = Application::OperatingSystem();
    stats["euname"] = Application::DeviceName();
    stats["w"] = Screen::Width();
    stats["h"] = Screen::Height();
    stats["dpi"] = Screen::Density();
    stats["lang"] = Known("language", locale.empty() ? "" : locale.front());
    stats["timezone"] = Known("time zone", Application::TimeZone());
    stats["country"] = Known("country", locale.size() < 2 ? "" : locale.back());
    stats["manufacture"] = Known("maker", Application::DeviceManufacturer());
}

void AddPlayer(Json& stats) {
    const TimersManager* timers = TimersManager::Instance();
    const std::vector<StoreProduct>& products = Store::Products();
    stats["in_game_lives"] = LivesNode::Lives();
    stats["in_game_eventlives"] = LivesNode::EventLives();
    stats["win_level"] = ProgressNode::TotalLevelsPassed();
    stats["sessions_count"] = AnalyticsNode::Data().SessionsCounter;
    stats["ad_watched_count"] = AnalyticsNode::Data().RewardedVideoWatched;
    // The groups go out as the numbers of their enumerators, so reordering those changes what is
    // reported.
    stats["rfm_r"] = static_cast<int>(AnalyticsNode::GetRGroup());
    stats["rfm_m"] = static_cast<int>(AnalyticsNode::GetMGroup());
    // Taken from the first product, and null while the store has none.
    stats["currency_type"] = products.empty() ? Json() : Json(products.front().currencyCode);
    stats["revenue"] = PurchasesNode::Data().MoneySpent;
    stats["purchases_count"] = PurchasesNode::Data().PurchasesCount;
    stats["time_spent"] = timers ? timers->GetTotalTimeInGame() : 0;
}

void AddBelongings(Json& stats) {
    for (const ResourceAccount& account : BalanceNode::Data().ResourcesAccountant.GetAccountsList()) {
        // The enumerator's name becomes part of the key, so renaming one renames its statistics.
        const std::string name = "in_game_resource_" + ToLower(EnumName(account.ResourceType));
        stats[name + "_current_value"] = account.CurrentValue;
        stats[name + "_increase_total"] = account.IncreaseTotal;
        stats[name + "_increase_times"] = account.IncreaseTimes;
        stats[name + "_decrease_total"] = account.DecreaseTotal;
        stats[name + "_decrease_times"] = account.DecreaseTimes;
    }
    // Only the boosters listed here are reported, so a new type has to be added. Wand gives
    // in_game_booster_wand_current_value and in_game_booster_wand_used_times.
    for (const BoosterType type : {BoosterType::Candies, BoosterType::Wand, BoosterType::ZavivUdivez}) {
        const std::string name = "in_game_booster_" + ToLower(EnumName(type));
        const BoosterState& booster = BoostersNode::FindBoosterState(type);
        stats[name + "_current_value"] = booster.Count;
        stats[name + "_used_times"] = booster.UsedTimes;
    }
}

}  // namespace

Json MyTrackerStats::GetStats() {
    // Starts as null and becomes an object with the first key that is set.
    Json stats;
    AddDevice(stats);
    AddPlayer(stats);
    AddBelongings(stats);
    return stats;
}
