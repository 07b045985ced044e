#include "meta/menu/after_load_chain.h"

namespace {

bool IsTimeToAskForRating(const AfterLoadSituation& now) {
    constexpr int MostRequests = 2;
    if (now.hasRated) return false;
    if (!now.isWheelOffered && now.ratingRequests == 0 && now.isRateLevelWithoutWheel) return true;
    return now.ratingRequests < MostRequests && now.isRateLevelWithWheel;
}

}  // namespace

AfterLoadDecision DecideAfterLoad(AfterLoadStep step, const AfterLoadSituation& now) {
    using enum AfterLoadAction;
    using enum AfterLoadStep;
    const auto next = static_cast<AfterLoadStep>(static_cast<int>(step) + 1);
    const auto when = [&](bool holds, AfterLoadAction action) { return AfterLoadDecision{holds ? action : Nothing, next}; };
    const bool isOfferWelcome = now.isStoreReady && !now.isEventOver;  // nobody buys between an event and what it has brought

    switch (step) {
        case News:
            if (now.isMainSession && now.isDeliveryReady) return {DeliverUpgrades, News};
            [[fallthrough]];
        case EventResult:
            if (!now.isEventOver) return {Nothing, End};
            return {now.isMainSession ? ShowEventResult : LeaveEvent, End};
        case WheelClosed:
            return {now.isMainSession && !now.hasRated && now.ratingRequests == 0 ? AskForRating : Nothing, End};
        case ChapterGift:  // the chapter's bar gives it, and the menu waits for the bar
            return when(now.isUpdateRewardReady, GiveUpdateReward);
        case NewHotel:
            if (now.isMainSession && now.isNewHotelOpen) return {OpenHotel, next};
            return when(now.isMainSession && now.isEverythingPlayed, PromoteOthers);
        case Tutorial:
            // Whoever leaves in the middle of a talk has had the day's gift. The first one has a lesson of its own.
            if (now.isMainSession && now.isDailyRewardReady && !(now.isFirstDailyReward && now.isLessonAhead)) return {GiveDailyReward, step};
            return {StartTutorial, next};
        case Recommendation:
            return when(now.isRecommendationDue, RecommendUpgrade);
        case DailyGift:
            return when(now.isMainSession && now.isDailyRewardReady, GiveDailyReward);
        case Rating:
            // Who praises the game is then left in peace. For the others the window goes on.
            if (now.isMainSession && IsTimeToAskForRating(now)) return {AskForRating, End};
            return {Nothing, next};
        case SaveInvitation:
            return when(now.isMainSession && now.isSaveInvitationDue, InviteToSave);
        case Delivery:
            if (now.isMainSession && now.isDeliveryReady) return {DeliverUpgrades, End};
            return {Nothing, next};
        case OneTimeOffer:
            return when(now.hasOneTimeOffer && isOfferWelcome && now.hasInternet, ShowOneTimeOffer);
        case TimedOffer:
            return when(now.hasTimedOffer && isOfferWelcome, ShowTimedOffer);
        case End:
            break;
    }
    return {Nothing, End};
}
