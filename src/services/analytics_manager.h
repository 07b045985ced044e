#pragma once

#include <map>
#include <string>

#include "framework/shared/hotel_name.h"
#include "framework/shared/resource_type.h"

struct OnHashNeedRegeneration;

// The one place that everything goes through which the game reports to analytics services. None is connected yet:
// nothing is sent.
class AnalyticsManager {
public:
    using OnHashNeedRegeneration = ::OnHashNeedRegeneration;

    using Text = const std::string&;
    using Parameters = std::map<std::string, std::string>;

    // The player.
    static void SetUserProperty(Text key, Text value);
    static void TimerEvent(int time, int sessions, int days, int minutes, int sessionsSoFar);
    static void SendCustomEvent(Text eventName);
    static void SendCustomSplitTestEvent(Text eventName, const Parameters& eventParameters);
    static void DialogComplete();
    static void SendEventTutorialStepCompleted(Text stepName);
    static void SendEventDialogSpeed(Text id, Text readability);
    static void SendEventLocationReached(HotelName locationName);
    static void SendEventLevel30Reached();

    // Levels.
    static void SendEventLevelStarted(int levelNumber, Text boosters, Text goals, Text variant, bool firstAttempt);
    static void SendEventLevelCompleted(int levelNumber, Text boosters, Text goals, Text variant, bool firstAttempt);
    static void SendEventLevelFailed(int levelNumber, Text boosters, Text goals, Text variant, bool firstAttempt);
    static void SendEventLevelExited(int levelNumber, Text variant, bool firstAttempt);
    static void SendEventProgress(Text activeConfig, Text levelName, int levelNumber, Text status, Text firstStart, Text boosters,
                                  Text goalsRequired, Text goalsReached, Text progressType, Text progressName);
    static void SendEventGameEventStartInfo(Text status, Text hotel, int eventIndex);

    // Money, real and of the game.
    static void SendEventRealPurchase(Text productId, Text transactionId, Text currencyCode, double price, int levelNumber,
                                      Text productKey, Text activeConfig, Text progressType, Text progressName);
    static void SendEventOfferOpen(Text offerId, Text skuId, Text placement, Text rfmGroup, Text triggerToShow, Text msToBuy);
    static void SendEventOfferPurchase(Text offerId, Text skuId, Text placement, Text rfmGroup, Text triggerToShow, Text msToBuy);
    static void SendEventDecorationPurchase(Text hotelName, Text decorationId, Text skinId, Text resourceType, Text resourceCount,
                                            Text skuId);
    static void SendEventBubbleGumPurchase();
    static void SendEventPermanentHotel(Text placement, Text slotName, Text elementName, Text category);
    static void SendEventGemsUsed(Text item, int level, int hasGems, int spend, Text activeConfig, Text progressType,
                                  Text progressName);
    static void SendEventSpendCurrency(ResourceType currency, Text placement, int level, int hasCurrency, int spend,
                                       Text progressType, Text progressName);
    static void SendEventGetCurrency(ResourceType currency, Text placement, int level, int hasCurrency, int spend,
                                     Text progressType, Text progressName);
    static void SendEventHardSpendDuringTimer(Text eventName);

    // Videos.
    static void SendEventRewardedStart(Text placement, float delay);
    static void SendEventRewardedFinish(Text reward, int levelNumber, Text activeConfig, Text progressType, Text progressName);
    static void SendEventRewardedWatchedDay0(int rewardsCount);

    // Single split tests.
    static void SendEventGuestCurrency(Text variant, Text source, Text chanceCount, Text conversion);
    static void SendEventMechanicsUnlock(Text testName, Text variant, Text conversion, Text payer, Text metrics);
    static void SendEventOfferSkin(Text variant, Text source, Text buySource, Text productId, Text purchTimer);
    static void SendEventPetGumTest(Text testName, Text variant, Text payer, Text conversion, Text metrics);
    static void SendEventClock(Text testName, Text variant, Text payer, Text conversion, Text metrics);
};
