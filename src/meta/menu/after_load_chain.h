#pragma once

#include "events/records/level_events.h"

// What the menu may show each time it comes to the front: after loading, after a level, after a move to another hotel.
// AfterSceneLoadedEvent carries the number of a step. Each step either shows one window or hands over to the next step;
// a window that was shown may go on with the chain when it closes.
enum class AfterLoadAction {
    Nothing,         // the chain ends here
    GoOn,            // with the next step
    OpenHotel,       // the next hotel is open: LocationOpenWindow
    PromoteOthers,   // everything is played: CrossPromoWindow
    StartTutorial,   // between two levels
    RecommendUpgrade,
    GiveDailyReward,
    AskForRating,
    DeliverUpgrades,
    ShowOneTimeOffer,
    ShowTimedOffer,
    LeaveEvent,      // back to the player's own hotel
    ShowEventResult,
};

// What the steps ask about.
struct AfterLoadSituation {
    bool isMainSession = true;  // not in a live event
    bool isAnyWindowActive = false;
    bool isMenuEnabled = true;      // the menu can be tapped
    bool isMenuIdle = true;         // no level has begun, no tutorial speaks

    bool isGiftBarShown = false;
    bool isNewHotelOpen = false;    // and the player hasn't been told
    bool isEverythingPlayed = false;
    bool isRecommendationDue = false;
    bool isDailyRewardReady = false;

    bool hasRated = false;
    int ratingRequests = 0;         // so far
    bool isWheelOffered = false;
    bool isRateLevelWithoutWheel = false, isRateLevelWithWheel = false;

    bool isDeliveryReady = false;
    bool isStoreReady = false;
    bool hasInternet = true;
    bool hasOneTimeOffer = false;
    bool hasTimedOffer = false;     // and its time runs
    bool isEventOver = false;       // and its result wasn't shown yet
};

struct AfterLoadDecision {
    AfterLoadAction action;
    AfterSceneLoadedEvent next;  // the step that follows if the action comes to nothing
};

AfterLoadDecision DecideAfterLoad(const AfterSceneLoadedEvent& step, const AfterLoadSituation& now);

bool IsTimeToAskForRating(const AfterLoadSituation& now);
