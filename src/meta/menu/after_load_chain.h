#pragma once

#include "events/records/level_events.h"

// The one place that decides what the menu shows unasked: windows, lessons and stories, one at a time. Each step either
// has something to show or hands over to the next one. Whoever has something new asks again, with AfterSceneLoadedEvent.
enum class AfterLoadAction {
    Nothing,
    GiveUpdateReward,  // for the newest version
    OpenHotel,         // the next hotel is open: LocationOpenWindow
    PromoteOthers,     // everything here is played: ShowWhatComesNext
    StartTutorial,     // between two levels
    RecommendUpgrade,
    GiveDailyReward,
    AskForRating,
    InviteToSave,      // in the cloud
    DeliverUpgrades,
    ShowOneTimeOffer,
    ShowTimedOffer,
    LeaveEvent,        // back to the player's own hotel
    ShowEventResult,
};

// What the steps ask about.
struct AfterLoadSituation {
    bool isMainSession = true;  // not in a live event

    bool isUpdateRewardReady = false;
    bool isNewHotelOpen = false;  // and the player hasn't been told
    bool isEverythingPlayed = false;
    bool isRecommendationDue = false;
    bool isDailyRewardReady = false;
    bool hasHadDailyReward = false;  // since the menu came to the front

    bool hasRated = false;
    int ratingRequests = 0;  // so far
    bool isWheelOffered = false;
    bool isRateLevelWithoutWheel = false, isRateLevelWithWheel = false;
    bool isSaveInvitationDue = false;

    bool isDeliveryReady = false;
    bool isStoreReady = false;
    bool hasInternet = true;
    bool hasOneTimeOffer = false;
    bool hasTimedOffer = false;  // and its time runs
    bool isEventOver = false;    // and its result wasn't shown yet
};

struct AfterLoadDecision {
    AfterLoadAction action;
    AfterLoadStep next;  // whose turn it is when that is done
};

AfterLoadDecision DecideAfterLoad(AfterLoadStep step, const AfterLoadSituation& now);
