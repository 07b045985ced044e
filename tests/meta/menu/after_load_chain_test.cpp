/*
 * Checks which one thing the menu shows at each step after a scene has loaded, if anything, and
 * which step follows. A table pairs a step and a situation with the expected action and next step,
 * and a single test feeds every row to DecideAfterLoad. No scene or window is built for it: a step
 * and a plain record of the situation are all that is passed in. The rows roughly follow the chain
 * from ChapterGift to EventResult, and end with News, which has rows of its own.
 */
#include "meta/menu/after_load_chain.h"

#include <gtest/gtest.h>

namespace {

using enum AfterLoadAction;
using enum AfterLoadStep;

struct Case {
    const char* what;
    AfterLoadStep step;
    // A row names only the fields that differ from their defaults, in the order the struct
    // declares them, as designated initializers demand. Main session and internet are on by
    // default, as the rows that switch them off show.
    AfterLoadSituation now;
    AfterLoadAction action;
    // End stops the chain. News may name itself: after a delivery it comes round again, so that an
    // event that ended meanwhile still gets its turn.
    AfterLoadStep next;
};

// Some rows set several flags to fix which one wins: a new hotel goes before promoting others, a
// delivery before the result of an event. The rating rows follow a count: with 0 requests the
// level without a wheel asks, unless a wheel is offered; with 1 only the level with a wheel asks;
// with 2 neither does.
const Case Cases[] = {
    {"the chapter's bar gives its gift by itself", ChapterGift, {}, Nothing, NewHotel},
    {"a new version brings one, too", ChapterGift, {.isUpdateRewardReady = true}, GiveUpdateReward, NewHotel},

    {"nothing is new", NewHotel, {}, Nothing, Tutorial},
    {"the next hotel comes before all others", NewHotel, {.isNewHotelOpen = true, .isEverythingPlayed = true}, OpenHotel, Tutorial},
    {"everything is played", NewHotel, {.isEverythingPlayed = true}, PromoteOthers, Tutorial},
    {"hotels open only from the main game", NewHotel, {.isMainSession = false, .isNewHotelOpen = true, .isEverythingPlayed = true}, Nothing, Tutorial},

    {"a tutorial may wait", Tutorial, {}, StartTutorial, Recommendation},
    {"an upgrade is recommended after a won level", Recommendation, {.isRecommendationDue = true}, RecommendUpgrade, DailyGift},
    {"a daily reward is enough for one visit", DailyGift, {.isDailyRewardReady = true}, GiveDailyReward, End},
    {"also after a won level", Rating, {.hasHadDailyReward = true}, Nothing, End},
    {"none in an event", DailyGift, {.isMainSession = false, .isDailyRewardReady = true}, Nothing, Rating},
    {"the cloud keeps hotels safe", SaveInvitation, {.isSaveInvitationDue = true}, InviteToSave, Rating},

    {"who has rated isn't asked", Rating, {.hasRated = true, .isRateLevelWithoutWheel = true, .isRateLevelWithWheel = true}, Nothing, Delivery},
    {"nor is anybody in an event", Rating, {.isMainSession = false, .isRateLevelWithWheel = true}, Nothing, Delivery},
    {"asked early where there is no wheel", Rating, {.isRateLevelWithoutWheel = true}, AskForRating, End},
    {"but only once", Rating, {.ratingRequests = 1, .isRateLevelWithoutWheel = true}, Nothing, Delivery},
    {"and later where there is one", Rating, {.isWheelOffered = true, .isRateLevelWithoutWheel = true}, Nothing, Delivery},
    {"asked again later", Rating, {.ratingRequests = 1, .isRateLevelWithWheel = true}, AskForRating, End},
    {"twice is enough", Rating, {.ratingRequests = 2, .isRateLevelWithWheel = true}, Nothing, Delivery},

    {"upgrades have arrived", Delivery, {.isDeliveryReady = true}, DeliverUpgrades, End},
    {"they wait while there is an event", Delivery, {.isMainSession = false, .isDeliveryReady = true}, Nothing, OneTimeOffer},

    {"an offer that is made once", OneTimeOffer, {.isStoreReady = true, .hasOneTimeOffer = true}, ShowOneTimeOffer, TimedOffer},
    {"not without the internet", OneTimeOffer, {.isStoreReady = true, .hasInternet = false, .hasOneTimeOffer = true}, Nothing, TimedOffer},
    {"not without the store", OneTimeOffer, {.hasOneTimeOffer = true}, Nothing, TimedOffer},
    {"an offer that runs for a while", TimedOffer, {.isStoreReady = true, .hasTimedOffer = true}, ShowTimedOffer, EventResult},

    {"an event has ended", EventResult, {.isEventOver = true}, ShowEventResult, End},
    {"while the player is in it", EventResult, {.isMainSession = false, .isEventOver = true}, LeaveEvent, End},
    {"the end", EventResult, {}, Nothing, End},

    {"a delivery is news at once", News, {.isDeliveryReady = true, .isEventOver = true}, DeliverUpgrades, News},
    {"and so is the end of an event", News, {.isEventOver = true}, ShowEventResult, End},
    {"an offer isn't", News, {.isStoreReady = true, .hasOneTimeOffer = true}, Nothing, End},
};

}  // namespace

TEST(AfterLoadChainTest, EachStepShowsOneThingOrHandsOver) {
    for (const Case& c : Cases) {
        // All rows share the same two expectations, so only this trace tells which one failed.
        SCOPED_TRACE(c.what);
        const AfterLoadDecision decision = DecideAfterLoad(c.step, c.now);
        EXPECT_EQ(decision.action, c.action);
        EXPECT_EQ(decision.next, c.next);
    }
}
