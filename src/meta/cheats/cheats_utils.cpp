/*
 * Rewrites the saved progress of hotels and of the live event. SetLevel opens the hotel, looks the
 * level up, ties the profile's current progress to the hotel's record and moves that record. Only
 * then does it complete the earlier hotels and count the won levels, since the counts are taken
 * from the records. The two later steps save on their own, so each can also be called alone.
 */
#include "meta/cheats/cheats_utils.h"

#include <algorithm>

#include "engine/base/log.h"
#include "framework/config/game_events_config.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/level_config_manager.h"
#include "profile/analytics_node.h"
#include "profile/game_events_node.h"
#include "profile/profile_manager.h"
#include "profile/progress_node.h"

namespace {

LevelConfigManager& Catalogue() { return *LevelConfigManager::Instance(); }

// Adds the full size of every easier difficulty to the count within the position's own. With
// easier ones of 40 and 30 levels and a count of 5, the result is 75. This relies on the enum's
// values rising from 0 with the difficulty.
int LevelsBefore(const GameProgressStats& position) {
    int count = Catalogue().GetAmountOfLevelInLocationWithCurrendDifficulty(position);
    for (int easier = 0; easier < static_cast<int>(position.Difficulty); easier++)
        count += Catalogue().GetMaxAmountOfLevelInLocationWithCurrendDifficulty({position.LocationIndex, static_cast<LevelDifficulty>(easier), 0, 0, 0});
    return count;
}

// Others may hold the record of a position, so it is changed in place.
void Stand(LocationsDataContainer& hotel, GameProgressStats position) {
    // The parameter is a copy, so filling in the total leaves the caller's position as it was.
    position.LocationTotalLevel = LevelsBefore(position);
    *hotel.LocationProgress = position;
    hotel.LocationUnlocked = true;
}

}  // namespace

bool CheatsUtils::SetLevel(HotelName hotel, LevelDifficulty difficulty, int levelNumber) {
    AnalyticsNode::ClearFailedLevelCounter(false);
    LocationsDataContainer* record = ProgressNode::GetLocationDataByName(hotel);
    if (!record) return false;
    // Opened and saved before the level is looked up, so this stays even when the method returns
    // false below.
    record->LocationUnlocked = true;
    ProgressNode::Save();
    const GameProgressStats position = Catalogue().GetLevelByNumberInDifficulty(hotel, difficulty, levelNumber);
    if (!Catalogue().FindLevelInfo(position)) return false;

    ProgressNode::SilentlyChangeLocation(hotel);
    // From here both point to one record, so what Stand writes into the hotel's progress is the
    // current progress as well.
    ProgressNode::Data().gameProgressStats = record->LocationProgress;  // two in a new profile
    Stand(*record, position);
    AdjustWholeProgressDependingOnCheat(hotel);
    UpdateCountersInfo();
    GameEventsNode::CheckForEventsUnlocked();
    ProfileManager::Save(false);
    return true;
}

void CheatsUtils::SetEventProgress(GameEventName name, int won) {
    GameEventSaveToken* event = GameEventsNode::GetDataForEvent(name);
    const GameEventsConfig::EventConfig* config = GameEventsConfigManager::Instance()->GetEventConfig(name);
    if (!event || !config) return;
    won = std::clamp(won, 0, LevelCount(config->EventChapters));
    // Takes whole chapters off the number until the rest fits. With chapters of 10, 12 and 8
    // levels, 15 gives chapter 1 and 5 within it. The last chapter is never passed: 30 gives
    // chapter 2 and 8, which is the end of the event.
    int chapter = 0, inChapter = won;
    for (; chapter + 1 < static_cast<int>(config->EventChapters.size()); chapter++) {
        const int count = static_cast<int>(config->EventChapters[static_cast<std::size_t>(chapter)].Levels.size());
        if (inChapter < count) break;
        inChapter -= count;
    }
    *event->eventProgress = {0, LevelDifficulty::Starting, chapter, inChapter, won};
    GameEventsNode::Save();
    AnalyticsNode::ClearFailedLevelCounter(true);
}

void CheatsUtils::AdjustWholeProgressDependingOnCheat(HotelName hotel) {
    for (const LocationSettings& earlier : Catalogue().GetLocations()) {
        if (earlier.Name == hotel) break;
        if (earlier.IsComingSoon) continue;
        const int levels = LevelCount(earlier.Difficulties.front().Chapters);
        // One past the last level: with 30 levels it asks for number 31, where a player stands who
        // has won them all.
        const GameProgressStats end = Catalogue().GetLevelByNumberInDifficulty(earlier.Name, LevelDifficulty::Starting, levels + 1);
        LocationsDataContainer& record = *ProgressNode::GetLocationDataByName(earlier.Name);
        // Progress only moves forward here; a hotel that is already this far or further keeps its
        // record.
        if (*record.LocationProgress >= end) continue;
        Stand(record, end);
        ProgressNode::CompleteTutorialEvent(EnumName(earlier.Name) + "Open");
        LogInfo("[CheatsUtils] Progress of " + EnumName(earlier.Name) + ", difficulty " + EnumName(LevelDifficulty::Starting) + "_ was updated!");
    }
    ProgressNode::Save();
}

void CheatsUtils::UpdateCountersInfo() {
    ProgressDataContainer& data = ProgressNode::Data();
    std::map<LevelDifficulty, int> won = ProgressNode::CountWonLevels(data.LocationsData);
    data.TotalLevelsPassed = 0;
    for (auto& [difficulty, count] : data.LevelsPassedOfDifficulty) {
        // A difficulty without wins is missing from the result, and the lookup then yields 0.
        count = won[difficulty];
        data.TotalLevelsPassed += count;
    }
    ProgressNode::Save();
}
