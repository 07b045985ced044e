#pragma once

#include "engine/core/describe.h"
#include "shared/game_event_type.h"
#include "shared/hotel_name.h"

// A level of a live event, counted through all its chapters, as offers name it.
struct AtEventLevelData {
    GameEventName _eventName = GameEventName::None;
    HotelName _locationName = HotelName::WestRoad;
    int _levelInHardness = 1;

    int LevelInHardness() const { return _levelInHardness; }
    bool IsOpenByProgress() const;  // the player has come so far
    bool IsCurrentLevel() const;

    DESCRIBE(AtEventLevelData, (), (_eventName, _locationName, _levelInHardness))
};
