/*
 * Turns analytics calls into named events with JSON parameters and hands them to ReportService for
 * its Backend. A factory is given to AnalyticsManager during static initialization; after that
 * Init subscribes to the consent event, and OnConsent starts the reporting. Offers and spent gems
 * go through LogEventWithTag, which writes them to the game log as well. Purchases and finished
 * videos ask player_milestones which names are due, and those go out without parameters.
 */
#include "session/reports/firebase_analytics_manager.h"

#include <nlohmann/json.hpp>

#include "engine/base/log.h"
#include "events/events_controller.h"
#include "events/records/startup_events.h"
#include "framework/config/service_configs.h"
#include "framework/services/game_log_manager.h"
#include "platform/report_service.h"
#include "profile/analytics_node.h"
#include "services/analytics_manager.h"
#include "session/reports/player_milestones.h"

namespace {

using Text = const std::string&;

// The variable exists only so that its initializer runs and registers the factory; nothing reads
// it.
[[maybe_unused]] const bool added = AnalyticsManager::AddProvider(
    AnalyticsConfig::Firebase, []() -> std::unique_ptr<IAnalyticsProvider> { return std::make_unique<FirebaseAnalyticsManager>(); });

// The default is an empty object, not null, so an event without parameters still carries a JSON
// object.
void LogEvent(Text name, const Json& parameters = Json::object()) { ReportService::Send(ReportService::Name::Backend, name, parameters); }

void LogEvents(const std::vector<std::string>& names) {
    for (Text name : names) LogEvent(name);
}

// "Placement = Live, Level = 3"
std::string GetDictLog(const Json& dictionary) {
    std::string text;
    // Strings are taken raw because dump() would put quotes around them; a number such as 3 goes
    // through dump().
    for (const auto& [name, value] : dictionary.items())
        text += (text.empty() ? "" : ", ") + name + " = " + (value.is_string() ? value.get<std::string>() : value.dump());
    return text;
}

// The log file gets it too.
void LogEventWithTag(Text name, const Json& parameters, const char* tag) {
    LogEvent(name, parameters);
    // Without a log manager the event has still been sent, and only the log line is dropped. The
    // line holds the tag and the parameters, not the event's name.
    if (GameLogManager* log = GameLogManager::Instance()) log->Log(tag, GetDictLog(parameters));
}

void LogOffer(Text offerId, Text skuId, Text placement, const char* status, Text rfmGroup, Text trigger, Text timeToBuy) {
    LogEventWithTag("Offer",
                    {{"OfferId", offerId},
                     {"SKU", skuId},
                     {"Placement", placement},
                     {"Status", status},
                     {"RFM", rfmGroup},
                     {"Trigger", trigger},
                     {"PurchTimer", timeToBuy}},
                    "Firebase - Offer");
}

}  // namespace

void FirebaseAnalyticsManager::Init() { EventsController::Subscribe<&FirebaseAnalyticsManager::OnConsent>(this); }

void FirebaseAnalyticsManager::OnConsent(const OnGdrpAccepted&) {
    ReportService::Start(ReportService::Name::Backend);
    LogInfo("*** FirebaseAnalytics Started ***");
}

// A property travels as an ordinary event, with the key as the name of its one parameter.
void FirebaseAnalyticsManager::SetUserProperty(Text key, Text value) { LogEvent("user_property", {{key, value}}); }

// The arguments are unused: what is sent depends on the total in AnalyticsNode. That total must
// already include this purchase, or a step it reaches goes unreported until a later call.
void FirebaseAnalyticsManager::SendEventRealPurchase(Text, Text, Text, double, int, Text, Text, Text, Text) {
    LogEvents(player_milestones::NewFirstDaySpendings());
}

void FirebaseAnalyticsManager::SendEventOfferOpen(Text offerId, Text skuId, Text placement, Text rfmGroup, Text triggerToShow, Text msToBuy) {
    LogOffer(offerId, skuId, placement, "show", rfmGroup, triggerToShow, msToBuy);
}
void FirebaseAnalyticsManager::SendEventOfferPurchase(Text offerId, Text skuId, Text placement, Text rfmGroup, Text triggerToShow, Text msToBuy) {
    LogOffer(offerId, skuId, placement, "purch", rfmGroup, triggerToShow, msToBuy);
}

void FirebaseAnalyticsManager::SendEventRewardedStart(Text placement, float delay) {
    // The delay is cut to a whole number and sent as text: 2.9 becomes "2".
    LogEvent("RV_start", {{"placement", placement}, {"delay", std::to_string(static_cast<int>(delay))}});
}
void FirebaseAnalyticsManager::SendEventRewardedClicked() { LogEvent("RV_click"); }
void FirebaseAnalyticsManager::SendEventRewardedFinish(Text reward, int, Text, Text, Text) {
    LogEvent("RV_finish", {{"placement", reward}});
    // The count is read here, not passed in, so it has to be raised before this call for the video
    // to be counted.
    LogEvents(player_milestones::VideosWatched(AnalyticsNode::Data().RewardedVideoWatched));
}
void FirebaseAnalyticsManager::SendEventRewardedWatchedDay0(int rewardsCount) { LogEvents(player_milestones::VideosWatchedOnFirstDay(rewardsCount)); }

void FirebaseAnalyticsManager::SendEventGemsUsed(Text item, int level, int hasGems, int spend, Text, Text, Text) {
    // Value is what was spent and Amount is hasGems: with hasGems 50 and spend 10, Amount is 50
    // and Value 10.
    LogEventWithTag("HardSpend", {{"Placement", item}, {"Level", level}, {"Value", spend}, {"Amount", hasGems}}, "HardSpend");
}
