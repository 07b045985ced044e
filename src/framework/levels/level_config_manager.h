#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/callbacks.h"
#include "framework/config/sheet_singleton.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/level_config.h"

// Answers questions about the level catalogue. What is returned belongs to the catalogue and stays as it was when a
// downloaded catalogue takes its place: ask again after that.
class LevelConfigManager : public SheetSingleton<LevelConfig, LevelConfigManager> {
public:
    std::vector<LocationSettings>& GetLocations() const { return _localInstance->Locations; }

    // None, or -1, if the catalogue doesn't have it.
    LocationSettings* GetLocationInfoByName(HotelName name) const;
    LocationSettings* GetLocationAfter(HotelName name) const;  // the next hotel, or none
    LocationSettings* GetLocationInfoBySceneName(const std::string& name) const;
    int GetLocationIndex(HotelName name) const;
    LocationSettings* FindLocationInfo(const GameProgressStats& level) const;
    DifficultyChapters* FindDifficultyInfo(const GameProgressStats& level) const;
    ChapterSettings* FindChapterInfo(const GameProgressStats& level) const;
    LevelSettings* FindLevelInfo(const GameProgressStats& level) const;

    // How many levels the position's difficulty has, and how many of them come before the position.
    int GetMaxAmountOfLevelInLocationWithCurrendDifficulty(const GameProgressStats& level) const;
    int GetAmountOfLevelInLocationWithCurrendDifficulty(const GameProgressStats& level) const;

    // The position of the number-th level of a difficulty, from 1.
    GameProgressStats GetLevelByNumberInDifficulty(HotelName hotel, LevelDifficulty difficulty, int number) const;

    // One past the last level, to compare with. Nobody reaches the end of a hotel that the catalogue lacks.
    GameProgressStats GetLastLevel(HotelName hotel) const;
    GameProgressStats GetLastLevelForDifficulty(HotelName hotel, LevelDifficulty difficulty) const;

    // Is there no playable hotel after the current one?
    bool IsContentEnded() const;

    // Changes the catalogue, now and whenever another one takes its place.
    void Patch(Action<LevelConfig&> patch);
    // Puts the tutorials of a story into their levels.
    void ApplyStorylineData(StorylineGroup group);

    // Replaces the catalogue by another one. False, with the reason in the log, if that isn't sound: then nothing changes.
    bool ParseLevelConfig(const std::string& json);

private:
    GameProgressStats NeverReached() const;
    void TellStory(LevelConfig& catalogue) const;

    Callbacks<LevelConfig&> patches;
    StorylineGroup storyline = StorylineGroup::A_no_story;
    std::vector<std::shared_ptr<LevelConfig>> replaced;  // kept for those who still refer to their records

    DESCRIBE(LevelConfigManager, (SheetParserContainer), (_localInstance))
};
