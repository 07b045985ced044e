/*
 * Decides whether a parsed catalogue may be used. CloseHotelsWithoutScenes has to run before
 * CheckLevelCatalogue, since the check judges by IsComingSoon: the first hotel must be open, and
 * only a closed one may lack difficulties. The check goes down from hotels to difficulties,
 * chapters and levels, and each step adds to the text that names the place. The first rule broken
 * ends it with a DataError.
 */
#include "framework/levels/level_catalogue_check.h"

#include <algorithm>
#include <set>

#include "engine/core/enums.h"
#include "engine/core/json.h"
#include "engine/core/scenes.h"
#include "framework/levels/level_config.h"

namespace {

// A message reads like "the level catalogue: Locations[0].Difficulties[1].Chapters[2]: it has no
// levels".
void Require(bool holds, const std::string& place, const std::string& what) {
    if (!holds) throw DataError("the level catalogue: " + place + ": " + what);
}

void CheckLevel(const LevelSettings& level, const std::string& place) {
    // Empty names pass here because tutorials are optional; the two that a level can't do without
    // are required below.
    for (const std::string& name : {level.LevelScene, level.LevelBehavior, level.TutorBehavior, level.BetweenLevelTutorBehavior})
        Require(name.empty() || IsPlainName(name), place, "\"" + name + "\" can't be part of a file's name");
    Require(!level.LevelScene.empty() && !level.LevelBehavior.empty(), place, "it needs a LevelScene and a LevelBehavior");
    Require(level.GoalTargetValue >= 0, place, "GoalTargetValue is below 0");
}

void CheckChapter(const ChapterSettings& chapter, const std::string& place) {
    Require(!chapter.Levels.empty(), place, "it has no levels");
    for (std::size_t i = 0; i < chapter.Levels.size(); i++) CheckLevel(chapter.Levels[i], place + ".Levels[" + std::to_string(i) + "]");
    // Gifts count levels from 1, so a chapter of 5 takes 1 to 5. The field's default of 0 is
    // refused.
    for (const GiftSettings& gift : chapter.Gifts)
        Require(gift.Level >= 1 && gift.Level <= static_cast<int>(chapter.Levels.size()), place, "no level " + std::to_string(gift.Level) + " for a gift");
}

void CheckLocation(const LocationSettings& location, const std::string& place) {
    Require(IsPlainName(location.LocationMainScene), place, "LocationMainScene names no scene");
    for (const int percent : {location.PerfectTimePercentBaseGold, location.NormalTimePercentBaseGold, location.BadTimePercentBaseGold})
        Require(percent >= 0 && percent <= 100, place, std::to_string(percent) + " percent of the gold can't be lost");
    // Without them the offer would never leave the room.
    Require(!location.InstantCleaning.IsEnabled || !location.InstantCleaning.ShowBubbleSettings.empty(), place, "InstantCleaning needs ShowBubbleSettings");
    // Blocks that a closed hotel does have are still checked below.
    Require(!location.Difficulties.empty() || location.IsComingSoon, place, "it has no Difficulties");
    for (std::size_t i = 0; i < location.Difficulties.size(); i++) {
        const DifficultyChapters& difficulty = location.Difficulties[i];
        const std::string inside = place + ".Difficulties[" + std::to_string(i) + "]";
        // Difficulties are looked up by using their number as the index, so a block in the wrong
        // place would be taken for another one. A hotel can leave out difficulties only at the end
        // of the list.
        Require(static_cast<std::size_t>(difficulty.Difficulty) == i, inside, "expected " + EnumName(static_cast<LevelDifficulty>(i)));
        Require(!difficulty.Chapters.empty(), inside, "it has no Chapters");
        for (std::size_t j = 0; j < difficulty.Chapters.size(); j++) CheckChapter(difficulty.Chapters[j], inside + ".Chapters[" + std::to_string(j) + "]");
    }
}

// One missing scene is enough to close the whole hotel. A hotel without difficulties needs just
// its main scene.
bool HasAllScenes(const LocationSettings& location) {
    if (!Scenes::Exists(location.LocationMainScene)) return false;
    for (const DifficultyChapters& difficulty : location.Difficulties)
        for (const ChapterSettings& chapter : difficulty.Chapters)
            for (const LevelSettings& level : chapter.Levels)
                if (!Scenes::Exists(level.LevelScene)) return false;
    return true;
}

}  // namespace

void CloseHotelsWithoutScenes(LevelConfig& catalogue) {
    // The mark is only set, never cleared, so a hotel that the file itself announces stays closed
    // even if its scenes are there.
    for (LocationSettings& location : catalogue.Locations)
        if (!HasAllScenes(location)) location.IsComingSoon = true;
}

void CheckLevelCatalogue(const LevelConfig& catalogue) {
    Require(!catalogue.Locations.empty(), "Locations", "there are none");
    // The emptiness check above must come first, as front() on an empty list is undefined. If the
    // first hotel lacks a scene, this refuses the whole catalogue.
    Require(!catalogue.Locations.front().IsComingSoon, "Locations[0]", "nobody could play");
    std::set<HotelName> hotels;
    for (std::size_t i = 0; i < catalogue.Locations.size(); i++) {
        const std::string place = "Locations[" + std::to_string(i) + "]";
        // insert reports false for a name already seen. Lookups by name stop at the first match,
        // so a second entry could never be found that way.
        Require(hotels.insert(catalogue.Locations[i].Name).second, place, EnumName(catalogue.Locations[i].Name) + " stands there twice");
        CheckLocation(catalogue.Locations[i], place);
    }
}

bool IsPlainName(const std::string& name) {
    // Dots and slashes are refused, so a name stays a single part of a path. The unsigned char
    // matters: isalnum is undefined for negative values, which plain char can have.
    return !name.empty() && std::ranges::all_of(name, [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-' || c == ' '; });
}
