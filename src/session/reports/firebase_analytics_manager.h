/*
 * Declares the provider that AnalyticsManager can create for Firebase and then drive through
 * IAnalyticsProvider. Init subscribes OnConsent, and only OnConsent starts the reporting, so
 * creating the object starts nothing.
 */
#pragma once

#include "engine/core/ref.h"
#include "services/analytics_provider.h"

struct OnGdrpAccepted;

// The analytics back end, which takes events by their names and knows texts from numbers.
class FirebaseAnalyticsManager : public IAnalyticsProvider, public Tracked {
public:
    void Init() override;
    void SetUserProperty(Text key, Text value) override;
    void SendEventRealPurchase(Text productId, Text transactionId, Text currencyCode, double price, int levelNumber, Text productKey,
                               Text activeConfig, Text progressType, Text progressName) override;
    void SendEventOfferOpen(Text offerId, Text skuId, Text placement, Text rfmGroup, Text triggerToShow, Text msToBuy) override;
    void SendEventOfferPurchase(Text offerId, Text skuId, Text placement, Text rfmGroup, Text triggerToShow, Text msToBuy) override;
    void SendEventRewardedStart(Text placement, float delay) override;
    void SendEventRewardedClicked() override;
    // Only the reward is used; the other parameters are there to match the interface.
    void SendEventRewardedFinish(Text reward, int levelNumber, Text activeConfig, Text progressType, Text progressName) override;
    // The count comes from the caller here, while SendEventRewardedFinish reads its own from
    // AnalyticsNode.
    void SendEventRewardedWatchedDay0(int rewardsCount) override;
    void SendEventGemsUsed(Text item, int level, int hasGems, int spend, Text activeConfig, Text progressType, Text progressName) override;

private:
    // Reached through the subscription made in Init, so it can stay private.
    void OnConsent(const OnGdrpAccepted& event);
};
