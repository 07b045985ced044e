/*
 * Decides, from a step and a snapshot of the situation, what the menu does next, and changes
 * nothing itself. The answer pairs an action with the step that follows it; Nothing with a further
 * step passes the turn on. Many steps hand over to the value after their own, so the order of
 * AfterLoadStep is part of the logic.
 */
#include "meta/menu/after_load_chain.h"

namespace {

// The first way is open only before any request. The second allows two in all: with one made, 1 <
// 2 still asks; with two it is silent.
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

    switch (step) {
        case News:
            // Stays at News, so the same question comes again after the delivery and moves on once
            // nothing is ready.
            if (now.isMainSession && now.isDeliveryReady) return {DeliverUpgrades, News};
            [[fallthrough]];
        case EventResult:
            if (!now.isEventOver) return {Nothing, End};
            return {now.isMainSession ? ShowEventResult : LeaveEvent, End};
        case ChapterGift:  // the chapter's bar gives it, and the menu waits for the bar
            return when(now.isUpdateRewardReady, GiveUpdateReward);
        case NewHotel:
            if (now.isMainSession && now.isNewHotelOpen) return {OpenHotel, next};
            return when(now.isMainSession && now.isEverythingPlayed, PromoteOthers);
        case Tutorial:
            return {StartTutorial, next};
        case Recommendation:
            return when(now.isRecommendationDue, RecommendUpgrade);
        case DailyGift:
            if (now.isMainSession && now.isDailyRewardReady) return {GiveDailyReward, End};
            // Names Rating outright, whatever value follows DailyGift.
            return {Nothing, Rating};
        case SaveInvitation:
            return when(now.isMainSession && now.isSaveInvitationDue, InviteToSave);
        case Rating:
            // Who praises the game is then left in peace. For the others the window goes on.
            if (now.isMainSession && IsTimeToAskForRating(now)) return {AskForRating, End};
            // After a daily reward the chain stops here, even if nothing was asked.
            return {Nothing, now.hasHadDailyReward ? End : next};
        case Delivery:
            if (now.isMainSession && now.isDeliveryReady) return {DeliverUpgrades, End};
            return {Nothing, next};
        case OneTimeOffer:
            return when(now.hasOneTimeOffer && now.isStoreReady && now.hasInternet, ShowOneTimeOffer);
        case TimedOffer:
            return when(now.hasTimedOffer && now.isStoreReady, ShowTimedOffer);
        case End:
            break;
    }
    return {Nothing, End};
}
