/*
 * Answers whether the player has come to a level that a table names by hotel, difficulty and
 * number. The number is first turned into a position in the catalogue, which is then compared with
 * the progress saved for that hotel. No hotel, or one without saved data, gives false.
 */
#include "profile/at_level_data.h"

#include "engine/core/register.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/level_config_manager.h"
#include "profile/progress_node.h"

REGISTER(AtLevelData);

namespace {

GameProgressStats PositionOf(const AtLevelData& level) {
    const LevelConfigManager& catalogue = *LevelConfigManager::Instance();
    GameProgressStats position = catalogue.GetLevelByNumberInDifficulty(level._locationName, level._difficulty, level._levelInHardness);
    const DifficultyChapters* difficulty = catalogue.FindDifficultyInfo(position);
    // Numbers among the levels left out have no chapter. With LevelsLeftOut at 5, number 3 becomes
    // level 0, while number 8 stays as it is.
    if (difficulty && !catalogue.FindChapterInfo(position) && position.LevelInChapter <= difficulty->LevelsLeftOut) position.LevelInChapter = 0;
    return position;
}

// None for no hotel, and for one that the catalogue doesn't have.
const LocationsDataContainer* HotelOf(const AtLevelData& level) {
    return level.MayBeUnlocked() ? ProgressNode::GetLocationDataByName(level._locationName) : nullptr;
}

}  // namespace

bool AtLevelData::IsOpenByProgress(bool ignoreLocationUnlockCheck) const {
    const LocationsDataContainer* hotel = HotelOf(*this);
    // The flag waives only the unlocking; a hotel without data still fails.
    if (!hotel || !(hotel->LocationUnlocked || ignoreLocationUnlockCheck)) return false;
    // After the last level of a hotel the player stands at the end of its last chapter, and what opens then behind that.
    GameProgressStats progress = *hotel->LocationProgress;
    // Works on a copy, so asking doesn't move the saved progress.
    if (const LocationSettings* location = LevelConfigManager::Instance()->FindLocationInfo(progress)) progress.IncreaseProgress(*location, false);
    return progress >= PositionOf(*this);
}

bool AtLevelData::IsOpenByProgressSimple(const GameProgressStats* externalProgress) const {
    const LocationsDataContainer* hotel = HotelOf(*this);
    if (!hotel) return false;
    // A position passed in replaces the saved one, but the hotel must still have data.
    const GameProgressStats& progress = externalProgress ? *externalProgress : *hotel->LocationProgress;
    return progress.LocationTotalLevel >= PositionOf(*this).LevelInChapter;
}

bool AtLevelData::IsCurrentLevel() const {
    const LocationsDataContainer* hotel = HotelOf(*this);
    return hotel && hotel->LocationProgress->IsSameLevel(PositionOf(*this));
}
