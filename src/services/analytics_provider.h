/*
 * Declares the interface through which the game reports its events to an analytics service. The
 * methods are virtual with empty bodies, so a provider overrides what it wants to forward and the
 * other calls do nothing. No state is kept and no argument is checked here: what the caller passes
 * reaches the override as it is. The warning for unused parameters is switched off around the
 * class because the empty bodies name parameters they don't read, and the pop at the end restores
 * it for whoever includes this.
 */
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "shared/hotel_name.h"
#include "shared/resource_type.h"

// What an event says, in the order in which it is sent.
using AnalyticsParameters = std::vector<std::pair<std::string, std::string>>;

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-parameter"

// An analytics service, and all that the game can tell it. A service overrides what it wants to hear.
class IAnalyticsProvider {
public:
    using Text = const std::string&;

    // Virtual, so that deleting a provider through a pointer to this interface runs the destructor
    // of the derived class as well.
    virtual ~IAnalyticsProvider() = default;

    // The player.
    virtual void Init() {}  // right after it was made
    // An override must repeat the signature exactly. With another parameter type it would only
    // hide this method, and calls through the interface would still end in the empty body; the
    // word override makes the compiler catch that.
    virtual void SetApplicationState(bool pauseStatus) {}
    // Text is a reference, so a provider that sends later has to copy key and value: a temporary
    // made by the caller is gone once the call is over.
    virtual void SetUserProperty(Text key, Text value) {}
    // Five ints in a row compile in any order, so check the order at each call. An override that
    // adds up or groups these values has to set -1 apart, or it would count as a real number.
    virtual void TimerEvent(int time, int session_n, int count_24h, int time_24h, int sessions_24h) {}  // -1: doesn't apply
    virtual void SendCustomEvent(Text eventName) {}
    // The list is a vector of pairs and not a map: it keeps the order of insertion, and a key may
    // occur twice. A provider that copies it into a map loses both.
    virtual void SendCustomSplitTestEvent(Text eventName, const AnalyticsParameters& eventParameters) {}

    // Money, real and of the game.
    virtual void SendEventRealPurchase(Text productId, Text transactionId, Text currencyCode, double price, int levelNumber, Text productKey,
                                       Text activeConfig, Text progressType, Text progressName) {}
    // Takes the same six texts in the same order as SendEventOfferPurchase, so one helper can
    // build the parameters of both.
    virtual void SendEventOfferOpen(Text offerId, Text skuId, Text placement, Text rfmGroup, Text triggerToShow, Text msToBuy) {}
    virtual void SendEventOfferPurchase(Text offerId, Text skuId, Text placement, Text rfmGroup, Text triggerToShow, Text msToBuy) {}
    // The count comes as text here, while SendEventSpendCurrency passes ints. A provider that
    // needs a number has to parse it.
    virtual void SendEventDecorationPurchase(Text hotelName, Text decorationId, Text skinId, Text resourceType, Text resourceCount, Text skuId) {}
    virtual void SendEventBubbleGumPurchase() {}

    // Videos.
    virtual void SendEventInterstitialStart() {}
    virtual void SendEventInterstitialClicked() {}
    virtual void SendEventInterstitialFinish() {}
    virtual void SendEventRewardedStart(Text placement, float delay) {}
    virtual void SendEventRewardedClicked() {}
    virtual void SendEventRewardedFinish(Text reward, int levelNumber, Text activeConfig, Text progressType, Text progressName) {}
    virtual void SendEventRewardedWatchedDay0(int rewardsCount) {}

    // Levels and tutorials.
    virtual void SendEventTutorialStepCompleted(Text stepName) {}
    virtual void SendEventDialogSpeed(Text id, Text readability) {}
    // SendEventLevelCompleted and SendEventLevelFailed share this signature; SendEventLevelExited
    // leaves out boosters and goals.
    virtual void SendEventLevelStarted(int levelNumber, Text boosters, Text goals, Text variant, bool firstAttempt) {}
    virtual void SendEventLevelCompleted(int levelNumber, Text boosters, Text goals, Text variant, bool firstAttempt) {}
    // Nine of the ten parameters are Text, so two swapped arguments still compile. first_start is
    // text as well, where the level events pass firstAttempt as a bool.
    virtual void SendEventProgress(Text activeConfig, Text levelName, int levelNumber, Text status, Text first_start, Text boosters, Text goals_req,
                                   Text goals_arc, Text progressType, Text progressName) {}
    virtual void SendEventLevelFailed(int levelNumber, Text boosters, Text goals, Text variant, bool firstAttempt) {}
    virtual void SendEventLevelExited(int levelNumber, Text variant, bool firstAttempt) {}

    // Single split tests.
    virtual void SendEventSplitTest(const AnalyticsParameters& tests, Text source) {}
    virtual void SendEventGuestCurrency(Text variant, Text source, Text chanceCount, Text conversion) {}
    // Here conversion stands before payer, while SendEventPaywallGum and SendEventPetGumTest take
    // payer first. All five are Text, so a call copied from one to the other compiles and sends
    // the two values swapped.
    virtual void SendEventMechanicsUnlock(Text testName, Text variant, Text conversion, Text payer, Text metrics) {}
    virtual void SendEventOfferSkin(Text variant, Text source, Text buySource, Text productId, Text purchTimer) {}
    virtual void SendEventPaywallGum(Text testName, Text variant, Text payer, Text conversion, Text metrics) {}
    virtual void SendEventPetGumTest(Text testName, Text variant, Text payer, Text conversion, Text metrics) {}
    // The six ints come in pairs, Decor before All, for ads, gems and gold in turn.
    virtual void SendEventDecorationConversion(Text testName, Text variant, Text payer, Text conversion, int adsDecor, int adsAll, int gemsDecor,
                                               int gemsAll, int goldDecor, int goldAll) {}
    virtual void SendEventHotelComplex(Text testName, Text variant, Text payer, Text conversion, Text rvViews, Text productId, Text productValue,
                                       Text currency) {}
    virtual void SendEventGameEvents(Text testName, Text variant, Text userSource, Text payer, Text conversion) {}
    virtual void SendEventNarrative(Text testName, Text variant, Text userSource, Text locale, Text payer, Text conversion) {}
    virtual void SendEventInstaClean(Text testName, Text variant, Text userSource, Text payer, Text metrics) {}
    // Carries both conversion and conversionWheel; SendEventBankConversion takes only the first of
    // them and SendEventWheelConversion only the second.
    virtual void SendEventBankWheelLevelConversion(Text testName, Text variant, Text userSource, Text payer, Text conversion, Text conversionWheel,
                                                   Text metrics) {}
    virtual void SendEventBankConversion(Text testName, Text variant, Text userSource, Text payer, Text conversion, Text gems, Text bankNumber) {}
    virtual void SendEventWheelConversion(Text testName, Text variant, Text userSource, Text payer, Text conversionWheel, Text spin) {}
    // Fourteen texts in a row, with source before variant, where the neighbouring events put
    // userSource after it.
    virtual void SendEventLocationComeBackConversion(Text testName, Text source, Text variant, Text payer, Text conversion, Text metrics, Text rv_views,
                                                     Text level, Text value, Text currency, Text timer_h, Text timedOutLevel, Text event_N, Text lives) {}
    virtual void SendEventWhaleOfferShow(Text testName, Text variant, Text userSource, Text payer, Text rfm) {}
    // Begins with the five parameters of SendEventWhaleOfferShow and adds level and timer.
    virtual void SendEventWhaleOfferPurchase(Text testName, Text variant, Text userSource, Text payer, Text rfm, Text level, Text timer) {}
    virtual void SendEventDecorationPriceConversion(Text testName, Text variant, Text payer, Text conversion, Text conversionType, int decorAvailable,
                                                    int inappDecor, int gemsDecor, int goldDecor) {}
    virtual void SendEventLevelTest(Text testName, Text variant) {}

    // Progress, and everything later.
    virtual void SendEventLocationReached(HotelName locationName) {}
    virtual void SendEventLevel30Reached() {}
    // The hotel is passed as text here, whereas SendEventLocationReached takes a HotelName.
    virtual void SendEventGameEventStartInfo(Text status, Text hotel, int event_index) {}
    virtual void SendEventPermanentHotel(Text placement, Text slotName, Text elementName, Text category) {}
    virtual void SendEventClock(Text testName, Text variant, Text payer, Text conversion, Text metrics) {}
    virtual void SendEventAdUnit(Text testName, Text variant) {}
    virtual void SendEventHardSpendDuringTimer(Text eventName) {}
    virtual void DialogComplete() {}
    virtual void SendEventGemsUsed(Text item, int level, int hasGems, int spend, Text activeConfig, Text progressType, Text progressName) {}
    // SendEventGetCurrency has the same parameters, and there too the amount is called spend. A
    // provider that merges both into one event has to add the direction itself, since the
    // arguments don't tell it.
    virtual void SendEventSpendCurrency(ResourceType currency, Text placement, int level, int hasCurrency, int spend, Text progressType,
                                        Text progressName) {}
    virtual void SendEventGetCurrency(ResourceType currency, Text placement, int level, int hasCurrency, int spend, Text progressType,
                                      Text progressName) {}
    virtual void SendTrackingPermission(Text status) {}
};

#pragma GCC diagnostic pop
