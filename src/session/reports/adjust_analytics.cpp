/*
 * Translates the game's analytics calls into events for Adjust. The provider registers itself with
 * AnalyticsManager, Init waits for the player's consent, and OnConsent then starts the service
 * once. The other methods each pick a token, pack their arguments into a flat JSON object and hand
 * both to Track, the one place here that sends. Arguments without a name in a signature are not
 * reported.
 */
#include "session/reports/adjust_analytics.h"

#include <nlohmann/json.hpp>

#include "engine/base/log.h"
#include "events/events_controller.h"
#include "events/records/startup_events.h"
#include "framework/config/service_configs.h"
#include "platform/report_service.h"
#include "profile/analytics_node.h"
#include "services/analytics_manager.h"

namespace {

using Text = const std::string&;

namespace token {
// The service knows an event by its token, not by a readable name, so each of these must match the
// event set up there.
constexpr const char* Purchase = "kq7wmz";
constexpr const char* Revenue = "d4xhna";
constexpr const char* InterstitialStart = "fw2kro";
constexpr const char* InterstitialClick = "m8zeyd";
constexpr const char* InterstitialFinish = "h6trqw";
constexpr const char* VideoStart = "p3nwxe";
constexpr const char* VideoClick = "z9dmfa";
constexpr const char* VideoFinish = "w5qyke";
constexpr const char* TutorialStep = "u4xdwk";
constexpr const char* Level = "q9hjca";
constexpr const char* SplitTest = "v7mdxa";
constexpr const char* HotelComplex = "t2yqwh";
constexpr const char* DialogComplete = "r5ezdm";
constexpr const char* GemsSpent = "y8kcqx";

struct Milestone {
    int count;
    const char* token;
};
// Each token belongs to one exact count, so the order within a list doesn't matter.
constexpr Milestone Videos[] = {{10, "g2ztmo"}, {20, "x7aqch"}, {40, "e3rwpz"}, {60, "n8gmsy"}};
constexpr Milestone LevelsWon[] = {{15, "j3wzqe"}, {40, "s6fpvw"}};
}  // namespace token

// Exists for its initializer, which registers the provider during static initialization. The
// lambda makes the object only when the manager calls it.
[[maybe_unused]] const bool added = AnalyticsManager::AddProvider(
    AnalyticsConfig::Adjust, []() -> std::unique_ptr<IAnalyticsProvider> { return std::make_unique<AdjustAnalytics>(); });

void Track(const char* event, const Json& parameters = Json::object()) {
    ReportService::Send(ReportService::Name::TokenAttribution, event, parameters);
}

void TrackMilestone(const auto& milestones, int count) {
    for (const auto& [at, event] : milestones)
        if (at == count) Track(event);
}

// Levels are told with their goals, by a name that says whether they are still to be reached.
Json LevelEvent(int number, const char* status, Text boosters, const char* goalsName, Text goals, Text variant, bool firstAttempt) {
    // The list becomes a JSON object because each inner pair begins with a string, goalsName
    // included. Numbers and flags go as text: level 12 at the first attempt gives "level": "12"
    // and "first_start": "1".
    return {{"level", std::to_string(number)},        {"status", status}, {"boosters", boosters}, {goalsName, goals}, {"variant", variant},
            {"first_start", firstAttempt ? "1" : "0"}};
}

// Takes the parameters by value because it may add to them. The word "none" stands for no metrics,
// and then the key is left out altogether instead of being sent with that word.
void TrackTest(Json parameters, const char* metricsName, Text metrics) {
    if (metrics != "none") parameters[metricsName] = metrics;
    Track(token::SplitTest, parameters);
}

}  // namespace

void AdjustAnalytics::Init() { EventsController::Subscribe<&AdjustAnalytics::OnConsent>(this); }

void AdjustAnalytics::OnConsent(const OnGdrpAccepted&) {
    // The event can come twice in a session, once from the consent itself and once from GameStart
    // when play begins. Only the first may start the service.
    if (std::exchange(_initialized, true)) return;
    const AnalyticsConfig::AdjustSettings& settings = AnalyticsConfigManager::Main().AdjustSetting;
    ReportService::Start(ReportService::Name::TokenAttribution, settings.appToken, {{"environment", settings.sandboxEnvironment ? "sandbox" : "production"},
                                                                                    {"logLevel", settings.logLevel},
                                                                                    {"sendInBackground", settings.sendInBackground},
                                                                                    {"eventBuffering", settings.eventBuffering},
                                                                                    {"launchDeferredDeeplink", settings.launchDeferredDeeplink}});
    LogInfo("*** Adjust Started ***");
}

void AdjustAnalytics::SendEventRealPurchase(Text productId, Text transactionId, Text currencyCode, double price, int levelNumber, Text productKey,
                                            Text, Text, Text) {
    // A purchase makes two events: a bare one that counts it, and one with the price and the
    // product. The price stays a number, while the level goes as text.
    Track(token::Purchase);
    Track(token::Revenue, {{"revenue", price},
                           {"currency", currencyCode},
                           {"transactionId", transactionId},
                           {"SKU", productId},
                           {"Level", std::to_string(levelNumber)},
                           {"ProductID", productKey}});
    LogInfo("Adjust InApp " + productId);
}

void AdjustAnalytics::SendEventInterstitialStart() { Track(token::InterstitialStart); }
void AdjustAnalytics::SendEventInterstitialClicked() { Track(token::InterstitialClick); }
void AdjustAnalytics::SendEventInterstitialFinish() { Track(token::InterstitialFinish); }
void AdjustAnalytics::SendEventRewardedStart(Text, float) { Track(token::VideoStart); }
void AdjustAnalytics::SendEventRewardedClicked() { Track(token::VideoClick); }

void AdjustAnalytics::SendEventRewardedFinish(Text reward, int, Text, Text, Text) {
    Track(token::VideoFinish, {{"placement", reward}});
    // Goes by the watched count as it stands now; this method doesn't raise it. The tenth video
    // gets its token only if the count is already 10 at this call.
    TrackMilestone(token::Videos, AnalyticsNode::Data().RewardedVideoWatched);
}

void AdjustAnalytics::SendEventTutorialStepCompleted(Text stepName) { Track(token::TutorialStep, {{"TutorStep", stepName}}); }
void AdjustAnalytics::DialogComplete() { Track(token::DialogComplete); }

void AdjustAnalytics::SendEventLevelStarted(int levelNumber, Text boosters, Text goals, Text variant, bool firstAttempt) {
    // At the start the goals go under "goals_req", since they are still to be reached; a win or a
    // failure puts them under "goals_ach".
    Track(token::Level, LevelEvent(levelNumber, "start", boosters, "goals_req", goals, variant, firstAttempt));
}
void AdjustAnalytics::SendEventLevelCompleted(int levelNumber, Text boosters, Text goals, Text variant, bool firstAttempt) {
    Track(token::Level, LevelEvent(levelNumber, "win", boosters, "goals_ach", goals, variant, firstAttempt));
    // Here the milestone is the level's number, not a count of wins: winning level 15 sends the
    // first token, and winning it again would send it again.
    TrackMilestone(token::LevelsWon, levelNumber);
}
void AdjustAnalytics::SendEventLevelFailed(int levelNumber, Text boosters, Text goals, Text variant, bool firstAttempt) {
    Track(token::Level, LevelEvent(levelNumber, "fail", boosters, "goals_ach", goals, variant, firstAttempt));
}
void AdjustAnalytics::SendEventLevelExited(int levelNumber, Text variant, bool firstAttempt) {
    // Built by hand because an exit has neither boosters nor goals, which LevelEvent would need.
    Track(token::Level,
          {{"level", std::to_string(levelNumber)}, {"status", "exit"}, {"variant", variant}, {"first_start", firstAttempt ? "1" : "0"}});
}

void AdjustAnalytics::SendEventSplitTest(const AnalyticsParameters& tests, Text source) {
    Json parameters = Json::object();
    for (const auto& [name, value] : tests) {
        parameters[name] = value;
        LogInfo(name + ":" + value);
    }
    // Set after the loop, so the source wins over a test that happens to be called "UserSource".
    // Among tests of one name, the last value stays.
    parameters["UserSource"] = source;
    LogInfo("UserSource:" + source);
    Track(token::SplitTest, parameters);
}

void AdjustAnalytics::SendEventGuestCurrency(Text variant, Text source, Text chanceCount, Text conversion) {
    // Doesn't go through TrackTest, so a conversion of "none" is sent as it is.
    Track(token::SplitTest, {{"GuestCurrency__Group", variant},
                             {"UserSource", source},
                             {"GuestCurrency__Popup", chanceCount},
                             {"GuestCurrency__Conversion", conversion}});
}

void AdjustAnalytics::SendEventMechanicsUnlock(Text testName, Text variant, Text conversion, Text payer, Text metrics) {
    // Conversion comes before payer in this signature, but after it in SendEventPaywallGum. Both
    // are strings, so the compiler won't notice a swap.
    TrackTest({{"TestName", testName}, {"Group", variant}, {"Conversion", conversion}, {"Payer", payer}}, "Conversion_Metrics", metrics);
}

void AdjustAnalytics::SendEventOfferSkin(Text variant, Text source, Text buySource, Text productId, Text purchTimer) {
    // The buying source is what this test counts as its conversion. A timer of "none" drops the
    // last key.
    TrackTest({{"OfferSkinPrice__Group", variant},
               {"UserSource", source},
               {"OfferSkinPrice__Conversion", buySource},
               {"OfferSkinPrice__ProductID", productId}},
              "OfferSkinPrice__PurchTimer", purchTimer);
}

void AdjustAnalytics::SendEventPaywallGum(Text testName, Text variant, Text payer, Text conversion, Text metrics) {
    TrackTest({{"TestName", testName}, {"Group", variant}, {"Payer", payer}, {"Conversion", conversion}}, "Conversion_Metrics", metrics);
}
void AdjustAnalytics::SendEventPetGumTest(Text testName, Text variant, Text payer, Text conversion, Text metrics) {
    // Both tests send the same keys, so only the values, such as TestName, tell them apart.
    SendEventPaywallGum(testName, variant, payer, conversion, metrics);
}

void AdjustAnalytics::SendEventHotelComplex(Text testName, Text variant, Text payer, Text conversion, Text rvViews, Text productId, Text productValue,
                                            Text currency) {
    Json parameters = {{"TestName", testName}, {"Group", variant}};
    // The event has two shapes. With a product it tells of a purchase and leaves out payer, views
    // and conversion; with "none" it sends those three and leaves out product, value and currency.
    // The conversion goes under "Conversion_Metrics".
    if (productId != "none")
        parameters.update({{"ProductID", productId}, {"ProductValue", productValue}, {"Currency", currency}});
    else
        parameters.update({{"Payer", payer}, {"Rv_views", rvViews}, {"Conversion_Metrics", conversion}});
    Track(token::HotelComplex, parameters);
}

void AdjustAnalytics::SendEventGemsUsed(Text item, int level, int hasGems, int spend, Text, Text, Text) {
    // Amount is what the player has and Value what is spent: 120 gems and a price of 30 give "120"
    // and "30", both as text.
    Track(token::GemsSpent,
          {{"Placement", item}, {"Level", std::to_string(level)}, {"Amount", std::to_string(hasGems)}, {"Value", std::to_string(spend)}});
}
