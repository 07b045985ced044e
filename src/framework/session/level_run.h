#pragma once

#include <functional>
#include <map>

#include "framework/session/level_rules.h"
#include "shared/level_goal_type.h"

struct RequestBonus;

// The level that is played in the hotel, or about to be. Guests, stations and windows ask here; the session controller,
// which leads it, is one.
class LevelRun {
public:
    static bool IsPlaying() { return run.isPlaying; }                    // guests act, and taps count
    static bool IsTutorActive() { return run.isTutorActive; }            // its tutorial part is running
    static bool IsLoaded() { return run.isLoaded && run.isLoaded(); }    // its file is there
    static bool IsEventLevelLoaded() { return run.isEventLevelLoaded; }  // it belongs to a live event
    static bool IsLevelStarted() { return run.isStarted; }               // from the way into the level to the way out of it
    static bool CanStart() { return !run.prepare || run.prepare(); }     // if not, the player was told, and may try again
    static void SetLevelStarted(bool started) { run.isStarted = started; }  // by the level's screen, which shows that way

    // What a guest brings, or a fine takes, for goal and purse at once. The level may end with it.
    static void Earn(const RequestBonus& bonus);
    static const LevelEarnings& Earned() { return run.earned; }

    static bool WasGoalActiveOnLevel(LevelGoalType type);  // of the level that has just ended

    static void Forget();  // the hotel is left

protected:
    struct State {
        std::function<bool()> prepare, isLoaded;
        bool isPlaying = false, isTutorActive = false, isEventLevelLoaded = false, isStarted = false;
        LevelEarnings earned;
        LevelGoals goals;
        std::map<LevelGoalType, bool> goalsAtEnd;  // whether each was active
    };
    static State run;

    static void PrepareGoals(int guests, int tutorGuests);
    static void StartGoals();
    static void RememberActiveGoals();
};
