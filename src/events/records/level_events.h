#pragma once

#include <cstdint>
#include <string>

#include "shared/booster_type.h"
#include "shared/level_goal_type.h"
#include "shared/level_type.h"
#include "shared/session_type.h"

// The way into a level, through it and back to the menu.

struct SceneLoadedEvent {};        // a hotel is on the screen, or the menu is back after a level
struct LocationLoadedForEvent {};
struct HotelLeft {};               // another one is being loaded
struct LocationChangeEvent {};     // the player is in another hotel now
struct LocationInited {};          // a hotel has woken, and its first level is loading

// What comes unasked in the menu, in the order in which it takes turns.
enum class AfterLoadStep : std::uint8_t {
    News,  // what can't wait for the menu to come to the front again: a delivery, the end of a live event
    ChapterGift,  // from here on: each time the menu comes to the front
    NewHotel,
    Tutorial,
    Recommendation,
    DailyGift,
    SaveInvitation,  // only after a won level
    Rating,
    Delivery,
    OneTimeOffer,
    TimedOffer,
    EventResult,
    End,
};

// Asks whose turn it is, from that step on. The menu lets the next one speak as soon as nobody else does.
struct AfterSceneLoadedEvent {
    AfterLoadStep AfterLoadedOrder = AfterLoadStep::ChapterGift;
};

struct HotelChangesHands {};   // the open one belongs to a live event now, or to the player again
struct SessionLevelWanted {};  // the hotel may still hold the level of the other kind of session

// A level begins with these three, one after the other.
struct PreGameStartEvent {};
struct GameStartEvent {
    SessionType sessionType = SessionType::Main;
};
struct UpdateEntities {};  // stations take over their upgrades

struct LevelReached {};  // the way into the level has been shown

struct GameLevelLoaded {
    LevelType loadedLevelType = LevelType::Normal;
};
struct GameTutorBehaviorEvent {
    bool Active = false;  // a tutorial directs the level
};
struct SessionStartedEvent {};  // play begins
struct LevelGoalUpdateEvent {
    LevelGoalType Type = LevelGoalType::None;
};
struct GoalTimeTickEvent {};

// The second chance was taken.
struct GameContinue {
    int AddTime = 0;
    int AddGuest = 0;
    int AddRequests = 0;
    BoosterType AddBooster = BoosterType::None;
};
struct GameGiveup {};          // a lost level is given up
struct GameForceQuitEvent {};  // the player leaves a running level
struct GameFinishedEvent {
    bool Win = false;
};
struct LevelCompletedEvent {};  // the won level has been recorded

// The level is over, and everything goes back to its place.
struct Game_Clear {
    bool win = false;
};

struct TutorActionStart {};
struct TutorSetInteractions {};  // the tutorial's step has faded in
struct TutorActionComplete {};
struct TutorCompleteEvent {
    std::string Name;  // of the tutorial that has just been recorded as done
};
