/*
 * Turns the game's analytics calls into named events with text parameters and sends them to the
 * attribution service. The public methods build a parameter list from small helpers and pass it to
 * SendEventWithParams, which adds play time and session id and hands it to SendBare; two split
 * test reports go to SendBare directly. SendBare makes the JSON, sends it and, given a tag, writes
 * to the game log. Init only subscribes: the consent event creates the component that starts the
 * service and hears its answers, and a second event renews the session id.
 */
#include "session/reports/appsflyer_analytics.h"

#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/core/text.h"
#include "events/events_controller.h"
#include "events/records/purchase_events.h"
#include "events/records/startup_events.h"
#include "framework/config/service_configs.h"
#include "framework/core/log.h"
#include "framework/levels/level_config_manager.h"
#include "framework/services/game_log_manager.h"
#include "framework/session/game_session_mediator.h"
#include "framework/time/time_helper.h"
#include "meta/store/products.h"
#include "platform/install_attribution.h"
#include "platform/report_service.h"
#include "profile/analytics_node.h"
#include "profile/crypto_util.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"
#include "profile/settings_node.h"
#include "services/analytics_manager.h"
#include "session/reports/player_milestones.h"
#include "stations/services/inspector_service.h"

namespace {

using Parameters = AnalyticsParameters;
using Text = const std::string&;

// Registration is a side effect of initialising this constant, so no other code has to name the
// class. The lambda builds a provider only when it is called.
[[maybe_unused]] const bool added = AnalyticsManager::AddProvider(
    AnalyticsConfig::AppsFlyer, []() -> std::unique_ptr<IAnalyticsProvider> { return std::make_unique<AppsflyerAnalytics>(); });

// Remembers the first purchase in the stored settings. Under another name the flag would be lost,
// and players who have paid before would send Unique_PU once more.
constexpr const char* HasPaidKey = "UniqAppsFlyerPay";
constexpr const char* TestCampaign = "GCD_test_ON";  // whoever comes from it counts as a payer
constexpr float TestCampaignValue = 25;              // dollars

// Whatever the enum holds besides the two named values is reported as hard, so a new easier level
// would need its own case.
std::string DifficultyName(LevelDifficulty difficulty) {
    switch (difficulty) {
        case LevelDifficulty::Starting:
            return "easy";
        case LevelDifficulty::Normal:
            return "medium";
        default:
            return "hard";
    }
}

std::string Number(int value) { return std::to_string(value); }

// Joins two lists in order. The left one is taken by value, so the caller's list stays as it was,
// and a list can even be added to itself, as the insertion does not read from the vector it grows.
Parameters operator+(Parameters parameters, const Parameters& more) {
    parameters.insert(parameters.end(), more.begin(), more.end());
    return parameters;
}

// A parameter that is only there if it says something.
Parameters Unless(Text nothing, const char* name, Text value) { return value == nothing ? Parameters{} : Parameters{{name, value}}; }
// For a value of none the result is an empty list, which adds no key when joined; a value of 3
// gives one pair.
Parameters UnlessNone(const char* name, Text value) { return Unless("none", name, value); }

// Each key is tested by itself, so an event may carry both, one or neither.
Parameters ProgressKeys(Text type, Text name) { return Unless("", "progress_type", type) + Unless("", "progress_sub", name); }

// Where the player stands.
Parameters ProgressStat() {
    // Read at the moment of the call, so the event tells where the player is then, whatever level
    // the caller passes. The level config manager is dereferenced at once and must exist by now.
    const GameProgressStats& progress = GameSessionMediator::GetCurrentSessionProgress();
    const LevelConfigManager& levels = *LevelConfigManager::Instance();
    return {{"level", Number(progress.LocationTotalLevel)},
            {"level_hotels", Number(levels.GetMaxAmountOfLevelInLocationWithCurrendDifficulty(progress))},
            {"level_difficult", DifficultyName(progress.Difficulty)},
            {"level_number", Number(levels.GetAmountOfLevelInLocationWithCurrendDifficulty(progress))}};
}

Parameters Group(Text testName, Text variant) { return {{"TestName", testName}, {"Group", variant}}; }

Parameters Offer(Text offerId, Text skuId, Text placement, const char* status, Text rfmGroup, Text trigger, Text timeToBuy) {
    return {{"OfferId", offerId}, {"SKU", skuId},       {"Placement", placement}, {"Status", status},
            {"RFM", rfmGroup},    {"Trigger", trigger}, {"PurchTimer", timeToBuy}};
}

}  // namespace

// Hears from the service where the player came from.
class AppsFlyerObjectScript : public Component, public AttributionListener {
public:
    // Nothing here remembers earlier answers: each one from the test campaign sets the purchase
    // time anew and fires the purchase event again. The value is assigned, not added, so it stays
    // 25.
    void OnConversionDataSuccess(const std::string& data) override {
        LogAnswer("conversion", data);
        // With exceptions switched off, broken text gives a discarded value instead of a throw. On
        // that, or on anything but an object, find returns the end, so the next check covers these
        // cases too.
        const Json answer = Json::parse(data, nullptr, false);
        const auto campaign = answer.find("campaign");
        // The order of the tests matters: the iterator may be read only once it is known not to be
        // the end, and get would throw for a campaign that is null or a number. The name may stand
        // anywhere in the text: spring_GCD_test_ON_2 passes, spring does not.
        if (campaign == answer.end() || !campaign->is_string() || campaign->get<std::string>().find(TestCampaign) == std::string::npos) return;
        LogInfo("*** Appsflyer conversion --- GCD_test_ON campaign found ****");
        AnalyticsDataContainer& player = AnalyticsNode::Data();
        // Changed and saved before the event fires, so a listener that reads this data finds the
        // player already counted as a payer.
        player.LastPurchaseTime = TimeHelper::Now();
        player.AllPurchasesValue = TestCampaignValue;
        AnalyticsNode::Save();
        // The event carries a pointer to a resource, so a local one is made for it. It dies when
        // this method ends; a listener must not keep the pointer.
        InappResource nothing("gems_prod_1", 0, ResourceType::Gems);
        EventsController::Fire(InAppPurchaseEvent{&nothing});
    }
    void OnConversionDataFail(const std::string& error) override { LogAnswer("conversion", error); }
    void OnAppOpenAttribution(const std::string& data) override { LogAnswer("opened by a link", data); }
    void OnAppOpenAttributionFailure(const std::string& error) override { LogAnswer("opened by a link", error); }

protected:
    // Starts the service with its key and app id first, then asks for the attribution. Ask gets a
    // raw pointer, so the component must live as long as answers may arrive.
    void Wake() override {
        const AnalyticsConfig::AppsflyerSettings& settings = AnalyticsConfigManager::Main().appsflyerSetting;
        ReportService::Start(ReportService::Name::Attribution, settings.appsflyerKey, {{"appId", settings.iosAppId}});
        InstallAttribution::Ask(static_cast<AttributionListener*>(this));
        LogInfo("*** Appsflyer Started ***");
    }

private:
    static void LogAnswer(const std::string& what, const std::string& text) { LogInfo("[Attribution] " + what + ": " + text); }

    DESCRIBE(AppsFlyerObjectScript, (Component), ())
};
REGISTER(AppsFlyerObjectScript);

void AppsflyerAnalytics::Init() {
    EventsController::Subscribe<&AppsflyerAnalytics::OnConsent>(this);
    EventsController::Subscribe<&AppsflyerAnalytics::OnHashNeedRegeneration>(this);
}

void AppsflyerAnalytics::OnConsent(const OnGdrpAccepted&) {
    // A repeated consent ends here; otherwise it would add a second component, start the service
    // again and replace the session id.
    if (_appsFlyerObject) return;
    SceneObject& object = SceneObject::Create("AppsFlyerObject");
    object.KeepOverScenes();
    LogInfo("*** Appsflyer Object Created ***");
    _appsFlyerObject = &object.AddComponent<AppsFlyerObjectScript>();
    CreateNewSessionHash();
}

void AppsflyerAnalytics::OnHashNeedRegeneration(const ::OnHashNeedRegeneration&) {
    LogInfo(" *** Session id expired");
    CreateNewSessionHash();
}

void AppsflyerAnalytics::CreateNewSessionHash() {
    // The id is the hash of a newly generated string, not the string itself. Events already sent
    // keep the former id.
    _currentSessionHash = CryptoUtil::ComputeSha256Hash(SettingsNode::GenerateSomeUniqString());
    LogInfo(" *** Session id generated = " + _currentSessionHash);
}

// The list is taken by value because two entries are appended. They come last, so in the JSON they
// replace a timer or sessionId that the caller has put in.
void AppsflyerAnalytics::SendEventWithParams(Text eventName, Parameters parameters, Text logTag) {
    // Milliseconds from whole seconds: 90 gives 90000. The widening must come before the
    // multiplication, as a 32-bit product would overflow past 2147483 seconds, about 25 days of
    // play.
    parameters.emplace_back("timer", std::to_string(std::int64_t{AnalyticsNode::Data().GameplaySeconds} * 1000));
    parameters.emplace_back("sessionId", _currentSessionHash);
    SendBare(eventName, parameters, logTag);
}

void AppsflyerAnalytics::SendBare(Text eventName, const Parameters& parameters, Text logTag) {
    // Starting from an object keeps an empty list an empty object; a default Json would be null.
    Json sent = Json::object();
    // Of two entries with the same name the later one remains, while the log line below is made
    // from the whole list.
    for (const auto& [name, value] : parameters) sent[name] = value;
    ReportService::Send(ReportService::Name::Attribution, eventName, sent);
    GameLogManager* log = GameLogManager::Instance();
    if (log && !logTag.empty()) log->Log(logTag, Log::GetDictLog(parameters));
}

void AppsflyerAnalytics::SendEvents(const std::vector<std::string>& names) {
    // These events are a bare name, so each goes out with just the play time and session id. An
    // empty list sends nothing.
    for (const std::string& name : names) SendEventWithParams(name);
}

// ---- the player

void AppsflyerAnalytics::TimerEvent(int time, int session_n, int count_24h, int time_24h, int sessions_24h) {
    // A -1 in either argument marks a daily report. With time -1, count_24h 3, time_24h 5400 and
    // sessions_24h 7 the event has the three 24h keys; with time 600 and session_n 2 it has only
    // those two, and the daily numbers are dropped.
    const bool isDaily = time == -1 || session_n == -1;
    SendEventWithParams("Timer",
                        isDaily ? Parameters{{"24h_count", Number(count_24h)}, {"24h_time", Number(time_24h)}, {"24h_sessions", Number(sessions_24h)}}
                                : Parameters{{"time", Number(time)}, {"session_n", Number(session_n)}},
                        "Appsflyer - Timer");
}

void AppsflyerAnalytics::SendCustomEvent(Text eventName) { SendEventWithParams(eventName); }
void AppsflyerAnalytics::SendCustomSplitTestEvent(Text eventName, const Parameters& eventParameters) {
    SendEventWithParams(eventName, eventParameters);
}
void AppsflyerAnalytics::SendTrackingPermission(Text status) {
    SendEventWithParams("TrackingPermission", {{"Status", status}}, "Appsflyer - Status");
}

// ---- money, real and of the game

void AppsflyerAnalytics::SendEventRealPurchase(Text productId, Text transactionId, Text currencyCode, double price, int levelNumber, Text productKey,
                                               Text activeConfig, Text progressType, Text progressName) {
    const Parameters level = ProgressStat(), progress = ProgressKeys(progressType, progressName);
    // The flag is written before the event is sent. The next purchase then finds 1 and skips this
    // block, so Unique_PU goes out once for as long as the setting lasts.
    if (StoredSettings::GetInt(HasPaidKey) != 1) {
        StoredSettings::SetInt(HasPaidKey, 1);
        SendEventWithParams("Unique_PU", level + progress);
    }
    // The af_ names are AppsFlyer's own for purchases and must stay as spelled. One call stands
    // for one product, hence the fixed quantity.
    const Parameters product = {
        {"af_currency", currencyCode}, {"af_revenue", NumberText(price)}, {"af_quantity", "1"}, {"PRODUCT_ID", productId}, {"SKU", productKey}};
    // Product and transaction are each sent twice, under the service's key and the game's. Here
    // progress is the caller's level number, while level comes from ProgressStat.
    const Parameters receipt = {{"progress", Number(levelNumber)},
                                {"TRANSACTION_ID", transactionId},
                                {"af_content_id", productId},
                                {"af_receipt_id", transactionId},
                                {"config", activeConfig}};
    SendEventWithParams("af_purchase", product + level + receipt + progress);
    SendEvents(player_milestones::NewFirstDaySpendings());
}

void AppsflyerAnalytics::SendEventOfferOpen(Text offerId, Text skuId, Text placement, Text rfmGroup, Text triggerToShow, Text msToBuy) {
    SendEventWithParams("Offer", Offer(offerId, skuId, placement, "show", rfmGroup, triggerToShow, msToBuy), "Appsflyer - Offer");
}
void AppsflyerAnalytics::SendEventOfferPurchase(Text offerId, Text skuId, Text placement, Text rfmGroup, Text triggerToShow, Text msToBuy) {
    SendEventWithParams("Offer", Offer(offerId, skuId, placement, "purch", rfmGroup, triggerToShow, msToBuy), "Appsflyer - Offer");
}

void AppsflyerAnalytics::SendEventDecorationPurchase(Text hotelName, Text decorationId, Text skinId, Text resourceType, Text resourceCount,
                                                     Text skuId) {
    SendEventWithParams(
        "Decoration",
        {{"Hotel", hotelName}, {"Decoration", decorationId}, {"Skin", skinId}, {"Resource", resourceType}, {"Count", resourceCount}, {"SKU", skuId}},
        "Appsflyer - Decoration");
}

void AppsflyerAnalytics::SendEventBubbleGumPurchase() { SendEventWithParams("Gum_bought"); }

// In a live event it counts as the event's progress, whatever the caller says.
void AppsflyerAnalytics::SendEventGemsUsed(Text item, int, int hasGems, int spend, Text, Text progressType, Text progressName) {
    // The event data is looked up only inside an event and may still be null; then, as outside
    // events, the caller's progress is used.
    const GameEventSaveToken* event = GameEventsNode::IsInsideEvent() ? GameEventsNode::LastGameEventData() : nullptr;
    SendEventWithParams("SpendHard",
                        Parameters{{"Placement", item}} + ProgressStat() + Parameters{{"Amount", Number(hasGems)}, {"Value", Number(spend)}} +
                            (event ? ProgressKeys("event", EnumName(event->eventName)) : ProgressKeys(progressType, progressName)),
                        "Appsflyer - SpendHard");
}

// Shared by the two methods below. Unlike SpendHard, it sends both progress keys even when they
// are empty.
void AppsflyerAnalytics::SendCurrencyEvent(Text currency, Text placement, int hasCurrency, int spend, Text progressType, Text progressName) {
    SendEventWithParams(
        "spendCurrency",
        Parameters{{"Currency", currency}, {"placement", placement}} + ProgressStat() +
            Parameters{{"amount", Number(hasCurrency)}, {"value", Number(spend)}, {"progress_type", progressType}, {"progress-sub", progressName}},
        "Appsflyer - SpendCurrency");
}

void AppsflyerAnalytics::SendEventSpendCurrency(ResourceType currency, Text placement, int, int hasCurrency, int spend, Text progressType,
                                                Text progressName) {
    // Silver has a reporting name of its own; other currencies go by their enum name, so renaming
    // an enum entry changes the reports.
    const std::string name = currency == ResourceType::Silver ? "SilverCoin" : EnumName(currency);
    SendCurrencyEvent(name, placement, hasCurrency, spend, progressType, progressName);
}
void AppsflyerAnalytics::SendEventGetCurrency(ResourceType currency, Text placement, int, int hasCurrency, int spend, Text progressType,
                                              Text progressName) {
    SendCurrencyEvent(EnumName(currency), placement, hasCurrency, spend, progressType, progressName);
}

// The empty braces are there to reach the third argument. The event name is part of the tag, so
// the log tells these events apart.
void AppsflyerAnalytics::SendEventHardSpendDuringTimer(Text eventName) { SendEventWithParams(eventName, {}, "Appsflyer - HardSpend - " + eventName); }

// ---- videos

void AppsflyerAnalytics::SendEventRewardedStart(Text placement, float delay) {
    // The cast cuts off the fraction: a delay of 2.9 is sent as 2.
    SendEventWithParams("RV_start", {{"placement", placement}, {"delay", Number(static_cast<int>(delay))}});
}
void AppsflyerAnalytics::SendEventRewardedClicked() { SendEventWithParams("RV_click"); }

void AppsflyerAnalytics::SendEventRewardedFinish(Text reward, int, Text, Text progressType, Text progressName) {
    // Here progress is the number of levels passed according to the profile; the caller's level
    // number and config are ignored.
    const Parameters video = {{"placement", reward}, {"progress", Number(ProgressNode::TotalLevelsPassed())}};
    SendEventWithParams("RV_finish", video + ProgressStat() + ProgressKeys(progressType, progressName));
    // The counter is read as it stands and not raised here, so a caller that wants this video
    // included must have counted it before.
    SendEvents(player_milestones::VideosWatched(AnalyticsNode::Data().RewardedVideoWatched));
}
void AppsflyerAnalytics::SendEventRewardedWatchedDay0(int rewardsCount) { SendEvents(player_milestones::VideosWatchedOnFirstDay(rewardsCount)); }

// ---- levels and tutorials

void AppsflyerAnalytics::SendEventTutorialStepCompleted(Text stepName) { SendEventWithParams("Tutorial", {{"Step", stepName}}); }
void AppsflyerAnalytics::SendEventDialogSpeed(Text id, Text readability) {
    SendEventWithParams("Dialog", {{"ID", id}, {"Readability", readability}});
}

void AppsflyerAnalytics::SendEventProgress(Text activeConfig, Text levelName, int levelNumber, Text status, Text first_start, Text boosters,
                                           Text goals_req, Text goals_arc, Text progressType, Text progressName) {
    // Status, first start and boosters are sent even when empty, while empty progress and goal
    // entries are left out. The level comes from ProgressStat, not from levelNumber.
    SendEventWithParams("Progress", Parameters{{"config_ver", activeConfig}, {"levelName", levelName}} + ProgressStat() +
                                        Parameters{{"status", status}, {"first_start", first_start}, {"boosters", boosters}} +
                                        ProgressKeys(progressType, progressName) + Unless("", "goals_req", goals_req) +
                                        Unless("", "goals_ach", goals_arc) +
                                        Parameters{{"Inspector", InspectorService::HasInspectorComeLastLevel() ? "1" : "0"}});
    // Both milestones compare the level number alone, whatever the status, and exactly: 15 or 40
    // adds one event after Progress, 41 adds none.
    if (levelNumber == 40) SendEventWithParams("Milestone_2h");
    if (levelNumber == 15) SendEventWithParams("Milestone_20m");
}

void AppsflyerAnalytics::SendEventLocationReached(HotelName locationName) {
    LogInfo("*** Appsflyer send event location reached " + EnumName(locationName));
    // Counted from 1: enum value 0 gives hotel_1 and 4 gives hotel_5. Reordering the enum would
    // change the event names of the hotels.
    SendEventWithParams("hotel_" + Number(static_cast<int>(locationName) + 1));
}
void AppsflyerAnalytics::SendEventLevel30Reached() { SendEventWithParams("lvl_30_6h"); }

void AppsflyerAnalytics::SendEventGameEventStartInfo(Text status, Text hotel, int event_index) {
    SendEventWithParams("Event", {{"status", status}, {"hotel", hotel}, {"event_index", Number(event_index)}}, "Appsflyer - Event");
}

void AppsflyerAnalytics::SendEventPermanentHotel(Text placement, Text slotName, Text elementName, Text category) {
    const Parameters slot = {{"placement", placement}, {"slot_name", slotName}};
    // Without an element only the slot was opened, and the category is dropped. The return makes
    // sure that one call sends one event.
    if (elementName.empty()) return SendEventWithParams("ph_slot_opened", slot, "Appsflyer - Event");
    SendEventWithParams("ph_decor_get", slot + Parameters{{"element_name", elementName}, {"category", category}}, "Appsflyer - Event");
}

// ---- split tests

void AppsflyerAnalytics::SendSplitTest(const Parameters& parameters, Text logTag) { SendEventWithParams("SplitTest", parameters, logTag); }

void AppsflyerAnalytics::SendEventGuestCurrency(Text variant, Text source, Text chanceCount, Text conversion) {
    SendSplitTest({{"GuestCurrency__Group", variant},
                   {"UserSource", source},
                   {"GuestCurrency__Popup", chanceCount},
                   {"GuestCurrency__Conversion", conversion}});
}

void AppsflyerAnalytics::SendEventMechanicsUnlock(Text testName, Text variant, Text conversion, Text payer, Text metrics) {
    SendSplitTest(Group(testName, variant) + Parameters{{"Conversion", conversion}, {"Payer", payer}} + UnlessNone("Conversion_Metrics", metrics));
}

void AppsflyerAnalytics::SendEventOfferSkin(Text variant, Text source, Text buySource, Text productId, Text purchTimer) {
    // With none for the timer the event has four keys of its own, otherwise five.
    SendSplitTest(Parameters{{"OfferSkinPrice__Group", variant},
                             {"UserSource", source},
                             {"OfferSkinPrice__Conversion", buySource},
                             {"OfferSkinPrice__ProductID", productId}} +
                  UnlessNone("OfferSkinPrice__PurchTimer", purchTimer));
}

// Also serves the pet gum and clock tests below, which pass their own test name; a key added here
// appears in all three.
void AppsflyerAnalytics::SendEventPaywallGum(Text testName, Text variant, Text payer, Text conversion, Text metrics) {
    SendSplitTest(Group(testName, variant) + Parameters{{"Payer", payer}, {"Conversion", conversion}} + UnlessNone("Conversion_Metrics", metrics));
}
void AppsflyerAnalytics::SendEventPetGumTest(Text testName, Text variant, Text payer, Text conversion, Text metrics) {
    SendEventPaywallGum(testName, variant, payer, conversion, metrics);
}
void AppsflyerAnalytics::SendEventClock(Text testName, Text variant, Text payer, Text conversion, Text metrics) {
    SendEventPaywallGum(testName, variant, payer, conversion, metrics);
}

void AppsflyerAnalytics::SendEventDecorationConversion(Text testName, Text variant, Text payer, Text conversion, int adsDecor, int adsAll,
                                                       int gemsDecor, int gemsAll, int goldDecor, int goldAll) {
    // Gems are reported as Hard and gold as Soft. Zero counts are sent too, so the set of keys is
    // the same in each report.
    SendSplitTest(Group(testName, variant) + Parameters{{"Payer", payer},
                                                        {"Conversion_Metrics", conversion},
                                                        {"Rv_views_decor", Number(adsDecor)},
                                                        {"Rv_views_not-decor", Number(adsAll)},
                                                        {"Hard_decor", Number(gemsDecor)},
                                                        {"Hard_bought_value", Number(gemsAll)},
                                                        {"Soft_decor", Number(goldDecor)},
                                                        {"Soft_bought_value", Number(goldAll)}});
}

void AppsflyerAnalytics::SendEventHotelComplex(Text testName, Text variant, Text payer, Text conversion, Text rvViews, Text productId,
                                               Text productValue, Text currency) {
    // The product id chooses between two sets of keys that do not mix. With none, payer, views and
    // metrics are sent and product value and currency are ignored; with a real id it is the other
    // way round.
    const bool isPurchase = productId != "none";
    SendSplitTest(Group(testName, variant) + (isPurchase
                                                  ? Parameters{{"ProductID", productId}, {"ProductValue", productValue}, {"Currency", currency}}
                                                  : Parameters{{"Payer", payer}, {"Rv_views", rvViews}, {"Conversion_Metrics", conversion}}));
}

void AppsflyerAnalytics::SendEventGameEvents(Text testName, Text variant, Text userSource, Text payer, Text conversion) {
    // A source other than none marks the start of the test, and payer and conversion are then
    // ignored. SendBare adds neither timer nor sessionId, and without a tag the game log gets no
    // line.
    const bool isStart = userSource != "none";
    SendBare("SplitTest", Group(testName, variant) +
                              (isStart ? Parameters{{"UserSource", userSource}} : Parameters{{"Payer", payer}, {"Conversion_Metrics", conversion}}));
}

void AppsflyerAnalytics::SendEventNarrative(Text testName, Text variant, Text userSource, Text locale, Text payer, Text conversion) {
    // Chosen as in the report above, but the conversion also carries the locale, and the tag puts
    // either form into the game log.
    const bool isStart = userSource != "none";
    SendBare("SplitTest",
             Group(testName, variant) + (isStart ? Parameters{{"UserSource", userSource}}
                                                 : Parameters{{"Payer", payer}, {"Conversion_Metrics", conversion}, {"Locale", locale}}),
             "Appsflyer - SplitTest");
}

void AppsflyerAnalytics::SendEventInstaClean(Text testName, Text variant, Text userSource, Text payer, Text metrics) {
    SendSplitTest(Group(testName, variant) + Parameters{{"UserSource", userSource}, {"Payer", payer}, {"Conversion_Metrics", metrics}},
                  "Appsflyer - InstaClean");
}

// This report and the two below share one log tag, so their keys tell them apart: this one has
// both Conversion and ConversionWheel, the others have one of them.
void AppsflyerAnalytics::SendEventBankWheelLevelConversion(Text testName, Text variant, Text userSource, Text payer, Text conversion,
                                                           Text conversionWheel, Text metrics) {
    SendSplitTest(Group(testName, variant) + Parameters{{"UserSource", userSource},
                                                        {"Payer", payer},
                                                        {"Conversion", conversion},
                                                        {"ConversionWheel", conversionWheel},
                                                        {"Conversion_Metrics", metrics}},
                  "Appsflyer - BankWheel");
}

void AppsflyerAnalytics::SendEventBankConversion(Text testName, Text variant, Text userSource, Text payer, Text conversion, Text gems,
                                                 Text bankNumber) {
    SendSplitTest(Group(testName, variant) +
                      Parameters{{"UserSource", userSource}, {"Payer", payer}, {"Conversion", conversion}, {"Bank_n", bankNumber}, {"Gems", gems}},
                  "Appsflyer - BankWheel");
}

void AppsflyerAnalytics::SendEventWheelConversion(Text testName, Text variant, Text userSource, Text payer, Text conversionWheel, Text spin) {
    SendSplitTest(
        Group(testName, variant) + Parameters{{"UserSource", userSource}, {"Payer", payer}, {"ConversionWheel", conversionWheel}, {"Spin", spin}},
        "Appsflyer - BankWheel");
}

void AppsflyerAnalytics::SendEventLocationComeBackConversion(Text testName, Text source, Text variant, Text payer, Text conversion, Text metrics,
                                                             Text rv_views, Text level, Text value, Text currency, Text timer_h, Text timedOutLevel,
                                                             Text event_N, Text lives) {
    const Parameters player = Group(testName, variant) + Parameters{{"Payer", payer}, {"UserSource", source}};
    // A conversion ends the report here, with five keys of its own, and the other arguments are
    // ignored. With none the longer form below is sent, which has no Conversion key.
    if (conversion != "none") return SendSplitTest(player + Parameters{{"Conversion", conversion}});
    SendSplitTest(player + Parameters{{"Conversion_Metrics", metrics}, {"Lives", lives}, {"Event_N", event_N}} +
                  UnlessNone("Timed_out_level", timedOutLevel) +
                  Parameters{{"Timer_h", timer_h}, {"Rv_views", rv_views}, {"Value", value}, {"Currency", currency}, {"Level", level}});
}

// Showing and buying this offer are both SplitTest events; the purchase is told by its additional
// Timer and Level.
void AppsflyerAnalytics::SendEventWhaleOfferShow(Text testName, Text variant, Text userSource, Text payer, Text rfm) {
    SendSplitTest(Group(testName, variant) + Parameters{{"Conversion", userSource}, {"RM", rfm}, {"Payer", payer}});
}
void AppsflyerAnalytics::SendEventWhaleOfferPurchase(Text testName, Text variant, Text userSource, Text payer, Text rfm, Text level, Text timer) {
    SendSplitTest(Group(testName, variant) +
                  Parameters{{"Conversion", userSource}, {"RM", rfm}, {"Timer", timer}, {"Level", level}, {"Payer", payer}});
}

void AppsflyerAnalytics::SendEventDecorationPriceConversion(Text testName, Text variant, Text payer, Text conversion, Text conversionType,
                                                            int decorAvailable, int inappDecor, int gemsDecor, int goldDecor) {
    // The two conversion keys are left out independently when they are none. The four counts are
    // sent even when zero; gold is named soft, gems hard and in-app purchases real.
    SendSplitTest(Group(testName, variant) + Parameters{{"Payer", payer}} + UnlessNone("Conversion_Metrics", conversion) +
                  UnlessNone("Conversion", conversionType) +
                  Parameters{{"available", Number(decorAvailable)},
                             {"softdecor", Number(goldDecor)},
                             {"harddecor", Number(gemsDecor)},
                             {"realdecor", Number(inappDecor)}});
}

void AppsflyerAnalytics::SendEventLevelTest(Text testName, Text variant) { SendSplitTest(Group(testName, variant)); }
// Goes out as an event of its own, not as a SplitTest, and without a tag, so the game log gets no
// line.
void AppsflyerAnalytics::SendEventAdUnit(Text testName, Text variant) { SendEventWithParams("adunit", Group(testName, variant)); }
