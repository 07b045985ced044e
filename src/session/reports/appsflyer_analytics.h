/*
 * Declares the provider for an attribution service whose events go by name. Reports pass through
 * SendEventWithParams and end in SendBare, which builds and sends the event; the game event and
 * narrative tests go straight to SendBare. Init subscribes two private handlers: the first consent
 * creates the component kept in _appsFlyerObject, and either handler can give _currentSessionHash
 * a new value, which later events carry.
 */
#pragma once

#include "engine/core/component.h"
#include "services/analytics_provider.h"

// Defined in the .cpp only; a name is enough here, since the class just keeps a Ref to it.
class AppsFlyerObjectScript;
struct OnGdrpAccepted;
struct OnHashNeedRegeneration;

// The attribution service that knows events by their names. Each event says how long the player has played, and in which
// session: a new one begins whenever he comes back to an idle game.
class AppsflyerAnalytics : public IAnalyticsProvider, public Tracked {
public:
    void Init() override;
    // Passing -1 for time or session_n makes it a daily report of the three 24h values; otherwise
    // only time and session_n are sent.
    void TimerEvent(int time, int session_n, int count_24h, int time_24h, int sessions_24h) override;
    void SendCustomEvent(Text eventName) override;
    void SendCustomSplitTestEvent(Text eventName, const AnalyticsParameters& eventParameters) override;
    void SendEventRealPurchase(Text productId, Text transactionId, Text currencyCode, double price, int levelNumber, Text productKey,
                               Text activeConfig, Text progressType, Text progressName) override;
    void SendEventOfferOpen(Text offerId, Text skuId, Text placement, Text rfmGroup, Text triggerToShow, Text msToBuy) override;
    void SendEventOfferPurchase(Text offerId, Text skuId, Text placement, Text rfmGroup, Text triggerToShow, Text msToBuy) override;
    void SendEventDecorationPurchase(Text hotelName, Text decorationId, Text skinId, Text resourceType, Text resourceCount, Text skuId) override;
    void SendEventBubbleGumPurchase() override;
    void SendEventRewardedStart(Text placement, float delay) override;
    void SendEventRewardedClicked() override;
    // levelNumber and activeConfig are not used; the position comes from the session progress.
    void SendEventRewardedFinish(Text reward, int levelNumber, Text activeConfig, Text progressType, Text progressName) override;
    void SendEventRewardedWatchedDay0(int rewardsCount) override;
    void SendEventTutorialStepCompleted(Text stepName) override;
    void SendEventDialogSpeed(Text id, Text readability) override;
    // levelNumber does not go into the event itself, but 15 and 40 add a milestone event.
    void SendEventProgress(Text activeConfig, Text levelName, int levelNumber, Text status, Text first_start, Text boosters, Text goals_req,
                           Text goals_arc, Text progressType, Text progressName) override;
    void SendEventGuestCurrency(Text variant, Text source, Text chanceCount, Text conversion) override;
    void SendEventMechanicsUnlock(Text testName, Text variant, Text conversion, Text payer, Text metrics) override;
    void SendEventOfferSkin(Text variant, Text source, Text buySource, Text productId, Text purchTimer) override;
    void SendEventPaywallGum(Text testName, Text variant, Text payer, Text conversion, Text metrics) override;
    void SendEventPetGumTest(Text testName, Text variant, Text payer, Text conversion, Text metrics) override;
    void SendEventDecorationConversion(Text testName, Text variant, Text payer, Text conversion, int adsDecor, int adsAll, int gemsDecor, int gemsAll,
                                       int goldDecor, int goldAll) override;
    // With none as productId the conversion is reported, otherwise the purchase; the arguments of
    // the other case are ignored.
    void SendEventHotelComplex(Text testName, Text variant, Text payer, Text conversion, Text rvViews, Text productId, Text productValue,
                               Text currency) override;
    // A userSource other than none reports the start of the test, none reports the conversion. The
    // narrative test below follows the same rule.
    void SendEventGameEvents(Text testName, Text variant, Text userSource, Text payer, Text conversion) override;
    void SendEventNarrative(Text testName, Text variant, Text userSource, Text locale, Text payer, Text conversion) override;
    void SendEventInstaClean(Text testName, Text variant, Text userSource, Text payer, Text metrics) override;
    void SendEventBankWheelLevelConversion(Text testName, Text variant, Text userSource, Text payer, Text conversion, Text conversionWheel,
                                           Text metrics) override;
    void SendEventBankConversion(Text testName, Text variant, Text userSource, Text payer, Text conversion, Text gems, Text bankNumber) override;
    void SendEventWheelConversion(Text testName, Text variant, Text userSource, Text payer, Text conversionWheel, Text spin) override;
    // If conversion is other than none, the metrics, lives, timer and purchase details are not
    // sent.
    void SendEventLocationComeBackConversion(Text testName, Text source, Text variant, Text payer, Text conversion, Text metrics, Text rv_views,
                                             Text level, Text value, Text currency, Text timer_h, Text timedOutLevel, Text event_N,
                                             Text lives) override;
    void SendEventWhaleOfferShow(Text testName, Text variant, Text userSource, Text payer, Text rfm) override;
    void SendEventWhaleOfferPurchase(Text testName, Text variant, Text userSource, Text payer, Text rfm, Text level, Text timer) override;
    void SendEventDecorationPriceConversion(Text testName, Text variant, Text payer, Text conversion, Text conversionType, int decorAvailable,
                                            int inappDecor, int gemsDecor, int goldDecor) override;
    void SendEventLevelTest(Text testName, Text variant) override;
    void SendEventLocationReached(HotelName locationName) override;
    void SendEventLevel30Reached() override;
    void SendEventGameEventStartInfo(Text status, Text hotel, int event_index) override;
    // An empty elementName reports an opened slot, any other a decoration received.
    void SendEventPermanentHotel(Text placement, Text slotName, Text elementName, Text category) override;
    void SendEventClock(Text testName, Text variant, Text payer, Text conversion, Text metrics) override;
    void SendEventAdUnit(Text testName, Text variant) override;
    void SendEventHardSpendDuringTimer(Text eventName) override;
    void SendEventGemsUsed(Text item, int level, int hasGems, int spend, Text activeConfig, Text progressType, Text progressName) override;
    // level is ignored here and in the method below, as the position comes from the session
    // progress.
    void SendEventSpendCurrency(ResourceType currency, Text placement, int level, int hasCurrency, int spend, Text progressType,
                                Text progressName) override;
    void SendEventGetCurrency(ResourceType currency, Text placement, int level, int hasCurrency, int spend, Text progressType,
                              Text progressName) override;
    void SendTrackingPermission(Text status) override;

private:
    // Acts on the first consent only; later ones find _appsFlyerObject set and change nothing.
    void OnConsent(const OnGdrpAccepted& event);
    // The leading colons are needed because the method's name hides the event type of the same
    // name inside the class.
    void OnHashNeedRegeneration(const ::OnHashNeedRegeneration& event);
    void CreateNewSessionHash();

    // Adds what every event says. With a tag, the log file gets it too.
    void SendEventWithParams(Text eventName, AnalyticsParameters parameters = {}, Text logTag = {});
    // Static, as it uses no state of the object; events sent directly through it therefore lack
    // the timer and sessionId.
    static void SendBare(Text eventName, const AnalyticsParameters& parameters, Text logTag = {});
    void SendEvents(const std::vector<std::string>& names);
    // The default tag puts the event into the game log; pass another to tell a test apart there.
    void SendSplitTest(const AnalyticsParameters& parameters, Text logTag = "Appsflyer - SplitTest");
    void SendCurrencyEvent(Text currency, Text placement, int hasCurrency, int spend, Text progressType, Text progressName);

    Ref<AppsFlyerObjectScript> _appsFlyerObject;  // none before the consent
    // Written only by CreateNewSessionHash; an event carries the value of the moment it is sent.
    std::string _currentSessionHash;              // nor this
};
