#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/core/dont_destroy_singleton.h"
#include "services/analytics_provider.h"

struct OnGdrpAccepted;

namespace analytics {

using Providers = std::vector<std::unique_ptr<IAnalyticsProvider>>;
const Providers& AllProviders();

// Called like a function, it passes the call on to each service as it is.
template <auto Operation>
struct Report;

template <class... Arguments, void (IAnalyticsProvider::*Operation)(Arguments...)>
struct Report<Operation> {
    void operator()(Arguments... arguments) const {
        for (const auto& provider : AllProviders()) (provider.get()->*Operation)(arguments...);
    }
};

}  // namespace analytics

// The one place that everything goes through which the game reports to analytics services:
// AnalyticsManager::SendCustomEvent("progress_simple"). Which services there are says AnalyticsConfig.
class AnalyticsManager : public DontDestroySingleton<AnalyticsManager> {
    using To = IAnalyticsProvider;
    template <auto Operation>
    using Report = analytics::Report<Operation>;

public:
    using Text = IAnalyticsProvider::Text;

    float hashRegenerationTime = 300;  // seconds without a touch, after which services count a new session

    // A service's .cpp says how it is made, for its flag of AnalyticsConfig. They are made, and told, in the order of the flags.
    static bool AddProvider(int flag, std::unique_ptr<IAnalyticsProvider> (*make)());
    void Init();  // makes them, instead of those that there were

    // The player and the application.
    static constexpr Report<&To::SetApplicationState> SetApplicationState{};
    static constexpr Report<&To::SetUserProperty> SetUserProperty{};
    static constexpr Report<&To::SendTrackingPermission> SendTrackingPermission{};
    static constexpr Report<&To::TimerEvent> TimerEvent{};
    static constexpr Report<&To::SendCustomEvent> SendCustomEvent{};
    static void SendOnce(Text eventName);     // a custom event that each device sends once
    static bool IsFirstTime(Text eventName);  // on this device; not any more after the question
    static void SendCustomSplitTestEvent(Text eventName, const AnalyticsParameters& eventParameters);

    // Levels. Their boosters and goals are added here.
    static void SendEventLevelStarted(int levelNumber, Text variant, bool firstAttempt);
    static void SendEventLevelCompleted(int levelNumber, Text variant, bool firstAttempt);
    static void SendEventLevelFailed(int levelNumber, Text variant, bool firstAttempt);
    static void SendEventProgress(Text activeConfig, Text levelName, int levelNumber, Text status, Text firstStart, Text progressType, Text progressName);
    static constexpr Report<&To::SendEventLevelExited> SendEventLevelExited{};
    static constexpr Report<&To::SendEventTutorialStepCompleted> SendEventTutorialStepCompleted{};
    static constexpr Report<&To::SendEventDialogSpeed> SendEventDialogSpeed{};
    static constexpr Report<&To::DialogComplete> DialogComplete{};
    static constexpr Report<&To::SendEventLocationReached> SendEventLocationReached{};
    static constexpr Report<&To::SendEventLevel30Reached> SendEventLevel30Reached{};
    static constexpr Report<&To::SendEventGameEventStartInfo> SendEventGameEventStartInfo{};

    // Money, real and of the game.
    static void SendEventRealPurchase(Text productId, Text transactionId, Text currencyCode, double price, int levelNumber, Text productKey,
                                      Text activeConfig, Text progressType, Text progressName);
    static constexpr Report<&To::SendEventOfferOpen> SendEventOfferOpen{};
    static constexpr Report<&To::SendEventOfferPurchase> SendEventOfferPurchase{};
    static constexpr Report<&To::SendEventDecorationPurchase> SendEventDecorationPurchase{};
    static constexpr Report<&To::SendEventBubbleGumPurchase> SendEventBubbleGumPurchase{};
    static constexpr Report<&To::SendEventPermanentHotel> SendEventPermanentHotel{};
    static void SendEventGemsUsed(Text item, int price, std::optional<int> levelNumber = {});  // usually after all levels passed so far
    static constexpr Report<&To::SendEventSpendCurrency> SendEventSpendCurrency{};
    static constexpr Report<&To::SendEventGetCurrency> SendEventGetCurrency{};
    static constexpr Report<&To::SendEventHardSpendDuringTimer> SendEventHardSpendDuringTimer{};

    // Videos.
    static constexpr Report<&To::SendEventInterstitialStart> SendEventInterstitialStart{};
    static constexpr Report<&To::SendEventInterstitialClicked> SendEventInterstitialClicked{};
    static constexpr Report<&To::SendEventInterstitialFinish> SendEventInterstitialFinish{};
    static constexpr Report<&To::SendEventRewardedStart> SendEventRewardedStart{};
    static constexpr Report<&To::SendEventRewardedClicked> SendEventRewardedClicked{};
    static void SendEventRewardedFinish(Text reward, int levelNumber, Text activeConfig, Text progressType, Text progressName);
    static constexpr Report<&To::SendEventRewardedWatchedDay0> SendEventRewardedWatchedDay0{};

    // Single split tests.
    static constexpr Report<&To::SendEventSplitTest> SendEventSplitTest{};
    static constexpr Report<&To::SendEventGuestCurrency> SendEventGuestCurrency{};
    static constexpr Report<&To::SendEventMechanicsUnlock> SendEventMechanicsUnlock{};
    static constexpr Report<&To::SendEventOfferSkin> SendEventOfferSkin{};
    static constexpr Report<&To::SendEventPaywallGum> SendEventPaywallGum{};
    static constexpr Report<&To::SendEventPetGumTest> SendEventPetGumTest{};
    static constexpr Report<&To::SendEventClock> SendEventClock{};
    static constexpr Report<&To::SendEventDecorationConversion> SendEventDecorationConversion{};
    static constexpr Report<&To::SendEventDecorationPriceConversion> SendEventDecorationPriceConversion{};
    static constexpr Report<&To::SendEventHotelComplex> SendEventHotelComplex{};
    static constexpr Report<&To::SendEventGameEvents> SendEventGameEvents{};
    static constexpr Report<&To::SendEventNarrative> SendEventNarrative{};
    static constexpr Report<&To::SendEventInstaClean> SendEventInstaClean{};
    static constexpr Report<&To::SendEventBankWheelLevelConversion> SendEventBankWheelLevelConversion{};
    static constexpr Report<&To::SendEventBankConversion> SendEventBankConversion{};
    static constexpr Report<&To::SendEventWheelConversion> SendEventWheelConversion{};
    static constexpr Report<&To::SendEventLocationComeBackConversion> SendEventLocationComeBackConversion{};
    static constexpr Report<&To::SendEventWhaleOfferShow> SendEventWhaleOfferShow{};
    static constexpr Report<&To::SendEventWhaleOfferPurchase> SendEventWhaleOfferPurchase{};
    static constexpr Report<&To::SendEventLevelTest> SendEventLevelTest{};
    static constexpr Report<&To::SendEventAdUnit> SendEventAdUnit{};

protected:
    void Wake() override;
    void Update() override;

private:
    friend const analytics::Providers& analytics::AllProviders();

    void OnConsent(const OnGdrpAccepted& event);

    analytics::Providers _providers;
    double _startTime = 0;  // of the current idleness, in real seconds
    bool _canObserveUserActivity = false;

    DESCRIBE(AnalyticsManager, (Component), (hashRegenerationTime))
};
