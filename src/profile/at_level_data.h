#pragma once

#include "engine/core/describe.h"
#include "shared/hotel_name.h"
#include "shared/level_difficulty.h"

struct GameProgressStats;

// The level at which something opens, as tables name it. In no hotel: never.
struct AtLevelData {
    HotelName _locationName = HotelName::WestRoad;
    LevelDifficulty _difficulty = LevelDifficulty::Starting;
    int _levelInHardness = 1;  // counted through all chapters of that difficulty

    bool MayBeUnlocked() const { return _locationName != HotelName::None; }
    int LevelInHardness() const { return _levelInHardness; }
    void OverrideLevelInHardness(int newLevel) { _levelInHardness = newLevel; }

    // Has the player reached it, in a hotel that is open?
    bool IsOpenByProgress(bool ignoreLocationUnlockCheck) const;
    // Have so many levels been won there, or up to that position?
    bool IsOpenByProgressSimple(const GameProgressStats* externalProgress = nullptr) const;
    bool IsCurrentLevel() const;

    bool operator==(const AtLevelData&) const = default;

    DESCRIBE(AtLevelData, (), (_locationName, _difficulty, _levelInHardness))
};
