/*
 * Owns the catalogue in force, finds records and places in it, and replaces it when a new text
 * arrives. Lookups go from hotel to difficulty, chapter and level, each building on the one before
 * and giving null once a step is missing. A new catalogue is prepared and checked apart, then
 * swapped in. After that the registered patches, such as the storyline's tutorials, are applied to
 * it again, so they outlast a replacement.
 */
#include "framework/levels/level_config_manager.h"

#include <nlohmann/json.hpp>

#include "engine/base/log.h"
#include "engine/core/register.h"
#include "framework/config/rows.h"
#include "framework/levels/level_catalogue_check.h"
#include "profile/progress_node.h"

REGISTER(LevelConfigManager);

LocationSettings* LevelConfigManager::GetLocationInfoByName(HotelName name) const { return At(GetLocations(), GetLocationIndex(name)); }

LocationSettings* LevelConfigManager::GetLocationAfter(HotelName name) const {
    const int index = GetLocationIndex(name);
    // Without the test an unknown hotel, -1, would give index 0 and so the first hotel as its
    // successor.
    return index < 0 ? nullptr : At(GetLocations(), index + 1);
}

LocationSettings* LevelConfigManager::GetLocationInfoBySceneName(const std::string& name) const {
    for (LocationSettings& location : GetLocations())
        if (location.LocationMainScene == name) return &location;
    return nullptr;
}

int LevelConfigManager::GetLocationIndex(HotelName name) const {
    const std::vector<LocationSettings>& locations = GetLocations();
    const auto found = std::ranges::find(locations, name, &LocationSettings::Name);
    return found == locations.end() ? -1 : static_cast<int>(found - locations.begin());
}

LocationSettings* LevelConfigManager::FindLocationInfo(const GameProgressStats& level) const { return At(GetLocations(), level.LocationIndex); }

DifficultyChapters* LevelConfigManager::FindDifficultyInfo(const GameProgressStats& level) const {
    LocationSettings* location = FindLocationInfo(level);
    return location ? At(location->Difficulties, static_cast<int>(level.Difficulty)) : nullptr;
}

ChapterSettings* LevelConfigManager::FindChapterInfo(const GameProgressStats& level) const {
    DifficultyChapters* difficulty = FindDifficultyInfo(level);
    return difficulty ? At(difficulty->Chapters, level.ChapterNumber) : nullptr;
}

LevelSettings* LevelConfigManager::FindLevelInfo(const GameProgressStats& level) const {
    ChapterSettings* chapter = FindChapterInfo(level);
    return chapter ? At(chapter->Levels, level.LevelInChapter) : nullptr;
}

int LevelConfigManager::GetMaxAmountOfLevelInLocationWithCurrendDifficulty(const GameProgressStats& level) const {
    const DifficultyChapters* difficulty = FindDifficultyInfo(level);
    return difficulty ? LevelCount(difficulty->Chapters) : 0;
}

int LevelConfigManager::GetAmountOfLevelInLocationWithCurrendDifficulty(const GameProgressStats& level) const {
    const DifficultyChapters* difficulty = FindDifficultyInfo(level);
    // Counts the levels before this place within its difficulty. With chapters of 5 and 6 levels,
    // chapter 1 and level 2 give 5 + 2 = 7.
    return level.LevelInChapter + (difficulty ? LevelCount(difficulty->Chapters, level.ChapterNumber) : 0);
}

GameProgressStats LevelConfigManager::GetLevelByNumberInDifficulty(HotelName hotel, LevelDifficulty difficulty, int number) const {
    const int location = GetLocationIndex(hotel);
    const DifficultyChapters* block = FindDifficultyInfo({location, difficulty, 0, 0, 0});
    if (!block) return NeverReached();

    // The number counts from 1, places from 0. With chapters of 5 and 6 levels, number 8 starts as
    // 7, loses 5 and ends at chapter 1, level 2. Number 12 passes both chapters and gives chapter
    // 2, level 0, the place after the last level.
    int level = number - 1, chapter = 0;
    for (const ChapterSettings& settings : block->Chapters) {
        const int count = static_cast<int>(settings.Levels.size());
        if (level >= 0 && level < count) break;
        level -= count;
        chapter++;
    }
    return {location, difficulty, chapter, level, 0};
}

GameProgressStats LevelConfigManager::GetLastLevel(HotelName hotel) const {
    const LocationSettings* location = GetLocationInfoByName(hotel);
    // The test for an empty list keeps size() - 1 below from wrapping around.
    if (!location || location->Difficulties.empty()) return NeverReached();
    return GetLastLevelForDifficulty(hotel, static_cast<LevelDifficulty>(location->Difficulties.size() - 1));
}

GameProgressStats LevelConfigManager::GetLastLevelForDifficulty(HotelName hotel, LevelDifficulty difficulty) const {
    const int location = GetLocationIndex(hotel);
    const DifficultyChapters* block = FindDifficultyInfo({location, difficulty, 0, 0, 0});
    if (!block || block->Chapters.empty()) return NeverReached();
    // This is one past the last level's index: (1, 6) for chapters of 5 and 6 levels. A player who
    // has won everything there has moved on to (2, 0) or to the next difficulty, and both compare
    // greater.
    return {location, difficulty, static_cast<int>(block->Chapters.size()) - 1, static_cast<int>(block->Chapters.back().Levels.size()), 0};
}

// With 4 hotels the index is 4, beyond every place in the catalogue, so a comparison with a
// player's place in it says "not reached". Don't store the result: in a longer catalogue the same
// index is a real hotel.
GameProgressStats LevelConfigManager::NeverReached() const { return {static_cast<int>(GetLocations().size()), LevelDifficulty::Starting, 0, 0, 0}; }

bool LevelConfigManager::IsContentEnded() const {
    const LocationSettings* location = GetLocationAfter(ProgressNode::CurrentSelectedLocation());
    // No hotel after the selected one counts as the end, and so does a selected hotel that the
    // catalogue lacks.
    return !location || location->IsComingSoon;
}

void LevelConfigManager::ApplyStorylineData(StorylineGroup group) {
    // Must be set before Patch, which calls TellStory at once.
    storyline = group;
    Patch(Bind<&LevelConfigManager::TellStory>(this));
}

void LevelConfigManager::TellStory(LevelConfig& catalogue) const {
    const auto replace = [&](std::string& behavior, const std::vector<StorylineBehaviorInfo>& story) {
        const auto found = std::ranges::find(story, storyline, &StorylineBehaviorInfo::storylineGroup);
        // A level without an entry for this group keeps the tutorial it has.
        if (found != story.end()) behavior = found->behaviorName;
    };
    for (LocationSettings& location : catalogue.Locations)
        for (DifficultyChapters& difficulty : location.Difficulties)
            for (ChapterSettings& chapter : difficulty.Chapters)
                for (LevelSettings& level : chapter.Levels) {
                    replace(level.TutorBehavior, level.StorylineInfo.TutorBehaviorStory);
                    replace(level.BetweenLevelTutorBehavior, level.StorylineInfo.BetweenLevelTutorBehaviorStory);
                }
}

void LevelConfigManager::Patch(Action<LevelConfig&> patch) {
    // Removed first so that a patch asked for again, as when the storyline group changes, doesn't
    // run twice on each later catalogue.
    patches.Remove(patch);
    patches.Add(patch);
    patch(*_localInstance);
}

bool LevelConfigManager::ParseLevelConfig(const std::string& text) {
    // Works on a copy, so a failure halfway leaves the catalogue in force as it was.
    auto next = std::make_shared<LevelConfig>(*_localInstance);
    try {
        const Json json = ParseJson(text, "the level catalogue");
        if (!json.is_object() || !json.contains("_localInstance")) throw DataError("the level catalogue: there is none in the file");
        Overwrite(*next, json["_localInstance"], "the level catalogue", true);
        CloseHotelsWithoutScenes(*next);
        CheckLevelCatalogue(*next);
    } catch (const DataError& error) {
        // Only a DataError becomes false; any other exception passes on to the caller.
        LogWarning(error.what());
        return false;
    }
    // The old catalogue is kept because lookups hand out plain pointers into it, which would
    // dangle if it were destroyed here.
    replaced.push_back(std::exchange(_localInstance, std::move(next)));
    // Patches run after the swap and the check, so what they change isn't checked again. A patch
    // has to keep the catalogue's rules itself.
    patches(*_localInstance);
    return true;
}
