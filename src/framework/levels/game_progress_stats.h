#pragma once

#include <compare>
#include <string>
#include <utility>

#include "engine/core/describe.h"
#include "shared/hotel_name.h"
#include "shared/level_difficulty.h"

struct LocationSettings;

// A place in the level catalogue. The player has one, so has each hotel and each live event.
// After the last level of a hotel it is (last difficulty, number of chapters, 0).
struct GameProgressStats {
    int LocationIndex = 0;  // in LevelConfig::Locations
    LevelDifficulty Difficulty = LevelDifficulty::Starting;
    int ChapterNumber = 0;   // from 0
    int LevelInChapter = 0;  // from 0
    int LocationTotalLevel = 0;  // levels won in this hotel, or in this live event
    bool LevelFirstAttempt = true;
    int CurrentLevelTries = 0;  // how often the current level was given up

    GameProgressStats() = default;
    GameProgressStats(int locationIndex, LevelDifficulty difficulty, int chapterNumber, int levelInChapter, int locationTotalLevel);
    GameProgressStats(HotelName hotel, LevelDifficulty difficulty, int chapterNumber, int levelInChapter, int locationTotalLevel);

    // By hotel, difficulty, chapter and level; the counters don't matter.
    std::strong_ordering operator<=>(const GameProgressStats& other) const;
    bool IsSameLevel(const GameProgressStats& other) const { return *this <=> other == 0; }

    // At the very first level of the game?
    bool IsFirstSession() const;

    // Goes on to the next chapter or difficulty where this one has ended; before that, with increaseLevel, to the next level.
    void IncreaseProgress(const LocationSettings& location, bool increaseLevel);

    std::string ToString() const;

    DESCRIBE(GameProgressStats, (), (LocationIndex, Difficulty, ChapterNumber, LevelInChapter, LocationTotalLevel, LevelFirstAttempt, CurrentLevelTries))
};

// Marks of a won level that are gone once they have been read.
class CompletionCheckStruct {
public:
    bool TakePlayButton() { return std::exchange(_playButton, false); }
    bool TakeChapterProgressBar() { return std::exchange(_giftProgressBar, false); }
    void Set(bool value) { _playButton = _giftProgressBar = value; }

private:
    bool _playButton = false, _giftProgressBar = false;
};
