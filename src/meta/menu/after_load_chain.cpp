#include "meta/menu/after_load_chain.h"

bool IsTimeToAskForRating(const AfterLoadSituation& now) {
    constexpr int MostRequests = 2;
    if (now.hasRated) return false;
    if (!now.isWheelOffered && now.ratingRequests == 0 && now.isRateLevelWithoutWheel) return true;
    return now.ratingRequests < MostRequests && now.isRateLevelWithWheel;
}

AfterLoadDecision DecideAfterLoad(const AfterSceneLoadedEvent& step, const AfterLoadSituation& now) {
    using enum AfterLoadAction;
    const AfterSceneLoadedEvent next{static_cast<std::uint8_t>(step.AfterLoadedOrder + 1)};
    const AfterSceneLoadedEvent nextAfterTutor{next.AfterLoadedOrder, step.AfterTutor};
    const auto when = [&](bool holds, AfterLoadAction action) { return AfterLoadDecision{holds ? action : GoOn, next}; };

    switch (step.AfterLoadedOrder) {
        case 0:  // the bar of the chapter's gifts goes on when it has given what is due
            return when(now.isGiftBarShown, Nothing);
        case 1:
            if (now.isMainSession && now.isNewHotelOpen) return {OpenHotel, next};
            return when(now.isMainSession && now.isEverythingPlayed, PromoteOthers);
        case 2:
            return {StartTutorial, next};
        case 3:
            if (now.isRecommendationDue) return {RecommendUpgrade, next};
            return {GoOn, nextAfterTutor};
        case 4:
            return {now.isMainSession && now.isDailyRewardReady ? GiveDailyReward : GoOn, nextAfterTutor};
        case 5:
            if (!now.isMainSession || now.hasRated) return {GoOn, next};
            return {IsTimeToAskForRating(now) ? AskForRating : GoOn, nextAfterTutor};
        case 6:
            return when(now.isMainSession && now.isMenuIdle && now.isDeliveryReady, DeliverUpgrades);
        case 7:
            return when(now.hasOneTimeOffer && now.isStoreReady && now.hasInternet && !now.isAnyWindowActive, ShowOneTimeOffer);
        case 8:
            return when(now.hasTimedOffer && now.isStoreReady && now.isMenuEnabled && !now.isAnyWindowActive, ShowTimedOffer);
        case 9:
            if (!now.isEventOver || now.isAnyWindowActive) return {Nothing, {}};
            return {now.isMainSession ? ShowEventResult : LeaveEvent, {}};
        default:
            return {Nothing, {}};
    }
}
