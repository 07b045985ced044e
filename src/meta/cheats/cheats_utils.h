#pragma once

#include "shared/game_event_type.h"
#include "shared/hotel_name.h"
#include "shared/level_difficulty.h"

// For testers: moves the profile to a level as if all before it had been won. The scene has to be loaded anew.
struct CheatsUtils {
    // Counted from 1 through all chapters of the difficulty. False if there is no such level: then only the hotel opens.
    static bool SetLevel(HotelName hotel, LevelDifficulty difficulty, int levelNumber);
    // The player has won so many levels of the live event.
    static void SetEventProgress(GameEventName event, int won);
    // Completes the hotels before that one, at their first difficulty.
    static void AdjustWholeProgressDependingOnCheat(HotelName hotel);
    // Counts the won levels anew.
    static void UpdateCountersInfo();
};
