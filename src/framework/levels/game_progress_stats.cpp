/*
 * Orders places in the catalogue and moves a place forward as levels are won. Comparison and
 * progress use the same four fields, from hotel down to level, so a place that has moved on
 * compares greater than before. IncreaseProgress needs the settings of the hotel that the place is
 * in, as it reads the chapter sizes from them.
 */
#include "framework/levels/game_progress_stats.h"

#include "engine/core/register.h"
#include "framework/levels/level_config_manager.h"

REGISTER(GameProgressStats);

GameProgressStats::GameProgressStats(int locationIndex, LevelDifficulty difficulty, int chapterNumber, int levelInChapter, int locationTotalLevel)
    : LocationIndex(locationIndex), Difficulty(difficulty), ChapterNumber(chapterNumber), LevelInChapter(levelInChapter), LocationTotalLevel(locationTotalLevel) {}

// A hotel that the catalogue lacks gives location index -1, which sorts before every real place.
GameProgressStats::GameProgressStats(HotelName hotel, LevelDifficulty difficulty, int chapterNumber, int levelInChapter, int locationTotalLevel)
    : GameProgressStats(LevelConfigManager::Instance()->GetLocationIndex(hotel), difficulty, chapterNumber, levelInChapter, locationTotalLevel) {}

std::strong_ordering GameProgressStats::operator<=>(const GameProgressStats& other) const {
    return std::tie(LocationIndex, Difficulty, ChapterNumber, LevelInChapter) <=>
           std::tie(other.LocationIndex, other.Difficulty, other.ChapterNumber, other.LevelInChapter);
}

bool GameProgressStats::IsFirstSession() const { return IsSameLevel(GameProgressStats()); }

void GameProgressStats::IncreaseProgress(const LocationSettings& location, bool increaseLevel) {
    if (increaseLevel) LevelInChapter++;

    const auto difficulty = static_cast<std::size_t>(Difficulty);
    if (difficulty >= location.Difficulties.size()) return;  // a hotel that isn't open yet
    const std::vector<ChapterSettings>& chapters = location.Difficulties[difficulty].Chapters;
    const int chapterCount = static_cast<int>(chapters.size());
    // With 5 levels, winning the one at index 4 makes 5, so the next chapter starts at 0. A place
    // already beyond the end, as after a chapter got shorter, moves on too.
    if (ChapterNumber < chapterCount && LevelInChapter >= static_cast<int>(chapters[static_cast<std::size_t>(ChapterNumber)].Levels.size())) {
        ChapterNumber++;
        LevelInChapter = 0;
    }
    // Sees the chapter number just raised, so one call can end both chapter and difficulty.
    // Without increaseLevel it also moves on a place that waited at the end until a difficulty was
    // added.
    if (ChapterNumber >= chapterCount && difficulty + 1 < location.Difficulties.size()) {
        Difficulty = static_cast<LevelDifficulty>(difficulty + 1);
        ChapterNumber = LevelInChapter = 0;
    }
}

std::string GameProgressStats::ToString() const {
    return "Location - " + std::to_string(LocationIndex) + ", Difficulty - " + EnumName(Difficulty) + ", Chapter - " + std::to_string(ChapterNumber) +
           ", level - " + std::to_string(LevelInChapter) + ", inner - " + std::to_string(LocationTotalLevel);
}
