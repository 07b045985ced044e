#include "meta/menu/after_load_chain.h"

#include <gtest/gtest.h>

namespace {

using enum AfterLoadAction;

struct Case {
    const char* what;
    int step;
    bool afterTutor;
    AfterLoadSituation now;
    AfterLoadAction action;
    int next;  // step, unless the chain ends
    bool nextAfterTutor = false;
};

const Case Cases[] = {
    {"a gift bar goes on by itself", 0, false, {.isGiftBarShown = true}, Nothing, 1},
    {"a chapter without gifts doesn't stop the chain", 0, false, {}, GoOn, 1},

    {"nothing is new", 1, false, {}, GoOn, 2},
    {"the next hotel comes before all others", 1, false, {.isNewHotelOpen = true, .isEverythingPlayed = true}, OpenHotel, 2},
    {"everything is played", 1, false, {.isEverythingPlayed = true}, PromoteOthers, 2},
    {"hotels open only from the main game", 1, false, {.isMainSession = false, .isNewHotelOpen = true, .isEverythingPlayed = true}, GoOn, 2},

    {"a tutorial may wait", 2, true, {}, StartTutorial, 3},

    {"an upgrade is recommended after a won level", 3, true, {.isRecommendationDue = true}, RecommendUpgrade, 4},
    {"a finished tutorial is remembered", 3, true, {}, GoOn, 4, true},
    {"and daily rewards keep it", 4, true, {}, GoOn, 5, true},
    {"a daily reward", 4, false, {.isDailyRewardReady = true}, GiveDailyReward, 5},
    {"none in an event", 4, false, {.isMainSession = false, .isDailyRewardReady = true}, GoOn, 5},

    {"who has rated isn't asked", 5, true, {.hasRated = true, .isRateLevelWithoutWheel = true, .isRateLevelWithWheel = true}, GoOn, 6},
    {"nor is anybody in an event", 5, true, {.isMainSession = false, .isRateLevelWithWheel = true}, GoOn, 6},
    {"asked early where there is no wheel", 5, false, {.isRateLevelWithoutWheel = true}, AskForRating, 6},
    {"but only once", 5, true, {.ratingRequests = 1, .isRateLevelWithoutWheel = true}, GoOn, 6, true},
    {"and later where there is one", 5, false, {.isWheelOffered = true, .isRateLevelWithoutWheel = true}, GoOn, 6},
    {"asked again later", 5, false, {.ratingRequests = 1, .isRateLevelWithWheel = true}, AskForRating, 6},
    {"twice is enough", 5, false, {.ratingRequests = 2, .isRateLevelWithWheel = true}, GoOn, 6},

    {"upgrades have arrived", 6, true, {.isDeliveryReady = true}, DeliverUpgrades, 7},
    {"they wait while a level runs", 6, true, {.isMenuIdle = false, .isDeliveryReady = true}, GoOn, 7},
    {"and while there is an event", 6, false, {.isMainSession = false, .isDeliveryReady = true}, GoOn, 7},

    {"an offer that is made once", 7, false, {.isStoreReady = true, .hasOneTimeOffer = true}, ShowOneTimeOffer, 8},
    {"not without the internet", 7, false, {.isStoreReady = true, .hasInternet = false, .hasOneTimeOffer = true}, GoOn, 8},
    {"not over another window", 7, false, {.isAnyWindowActive = true, .isStoreReady = true, .hasOneTimeOffer = true}, GoOn, 8},
    {"not without the store", 7, false, {.hasOneTimeOffer = true}, GoOn, 8},
    {"an offer that runs for a while", 8, false, {.isStoreReady = true, .hasTimedOffer = true}, ShowTimedOffer, 9},
    {"not while the menu is away", 8, false, {.isMenuEnabled = false, .isStoreReady = true, .hasTimedOffer = true}, GoOn, 9},

    {"an event has ended", 9, false, {.isEventOver = true}, ShowEventResult, 0},
    {"while the player is in it", 9, false, {.isMainSession = false, .isEventOver = true}, LeaveEvent, 0},
    {"it waits for other windows", 9, false, {.isAnyWindowActive = true, .isEventOver = true}, Nothing, 0},
    {"the end", 9, false, {}, Nothing, 0},
    {"there are no more steps", 10, false, {.isEventOver = true}, Nothing, 0},
};

}  // namespace

TEST(AfterLoadChainTest, EachStepShowsOneThingOrHandsOver) {
    for (const Case& c : Cases) {
        SCOPED_TRACE(c.what);
        const AfterLoadDecision decision = DecideAfterLoad({static_cast<std::uint8_t>(c.step), c.afterTutor}, c.now);
        EXPECT_EQ(decision.action, c.action);
        EXPECT_EQ(decision.next.AfterLoadedOrder, c.next);
        EXPECT_EQ(decision.next.AfterTutor, c.nextAfterTutor);
    }
}
