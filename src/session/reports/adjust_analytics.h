/*
 * Declares the analytics provider for an attribution service whose events are addressed by tokens.
 * The game reaches it through the IAnalyticsProvider interface, whose overrides here cover set-up,
 * purchases, videos, tutorials, levels, gems and split tests. Apart from that interface it has one
 * private handler for the consent event and one flag that belongs to the object.
 */
#pragma once

#include "engine/core/ref.h"
#include "services/analytics_provider.h"

// A forward declaration is enough, because the event is only taken by reference; code that reads
// its fields needs the full definition.
struct OnGdrpAccepted;

// The attribution service that knows events by tokens, which it has given us.
class AdjustAnalytics : public IAnalyticsProvider, public Tracked {
public:
    void Init() override;
    void SendEventRealPurchase(Text productId, Text transactionId, Text currencyCode, double price, int levelNumber, Text productKey,
                               Text activeConfig, Text progressType, Text progressName) override;
    void SendEventInterstitialStart() override;
    void SendEventInterstitialClicked() override;
    void SendEventInterstitialFinish() override;
    void SendEventRewardedStart(Text placement, float delay) override;
    void SendEventRewardedClicked() override;
    void SendEventRewardedFinish(Text reward, int levelNumber, Text activeConfig, Text progressType, Text progressName) override;
    void SendEventTutorialStepCompleted(Text stepName) override;
    void SendEventLevelStarted(int levelNumber, Text boosters, Text goals, Text variant, bool firstAttempt) override;
    void SendEventLevelCompleted(int levelNumber, Text boosters, Text goals, Text variant, bool firstAttempt) override;
    void SendEventLevelFailed(int levelNumber, Text boosters, Text goals, Text variant, bool firstAttempt) override;
    void SendEventLevelExited(int levelNumber, Text variant, bool firstAttempt) override;
    void SendEventSplitTest(const AnalyticsParameters& tests, Text source) override;
    void SendEventGuestCurrency(Text variant, Text source, Text chanceCount, Text conversion) override;
    void SendEventMechanicsUnlock(Text testName, Text variant, Text conversion, Text payer, Text metrics) override;
    void SendEventOfferSkin(Text variant, Text source, Text buySource, Text productId, Text purchTimer) override;
    void SendEventPaywallGum(Text testName, Text variant, Text payer, Text conversion, Text metrics) override;
    void SendEventPetGumTest(Text testName, Text variant, Text payer, Text conversion, Text metrics) override;
    void SendEventHotelComplex(Text testName, Text variant, Text payer, Text conversion, Text rvViews, Text productId, Text productValue,
                               Text currency) override;
    void DialogComplete() override;
    void SendEventGemsUsed(Text item, int level, int hasGems, int spend, Text activeConfig, Text progressType, Text progressName) override;

private:
    // Private, since it answers an event and is no part of the provider interface. The const
    // reference keeps it from altering the event.
    void OnConsent(const OnGdrpAccepted& event);

    // Set in the class itself, so a new provider starts with false and needs no constructor for
    // it.
    bool _initialized = false;
};
