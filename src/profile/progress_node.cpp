/*
 * Keeps the player's way through the hotels: the current position, each hotel's own one, counters
 * of won levels, unlocks, income timers, and the marks of tutorials and goals. The current
 * position and the current hotel's LocationProgress are normally one shared object, which Repair,
 * MakeCurrent and PushLevel link together, so a change through either is seen in both.
 * CompleteLevel is the main path: it counts the win, moves the position on, and then checks what
 * that opens. The level catalogue sets the limits, and several checks bring a save into line after
 * hotels or levels were added.
 */
#include "profile/progress_node.h"

#include <algorithm>

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "framework/config/global_config.h"
#include "framework/config/rows.h"
#include "framework/core/log.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/level_config_manager.h"
#include "framework/services/scenes_manager.h"
#include "framework/time/time_helper.h"
#include "profile/analytics_node.h"
#include "profile/balance_node.h"
#include "profile/chapter_rewards_node.h"
#include "profile/cloud_save_controller.h"
#include "profile/game_events_node.h"
#include "profile/join.h"
#include "profile/lives_node.h"
#include "profile/node_timers.h"
#include "profile/passives_node.h"
#include "profile/skins_manager.h"
#include "services/analytics_manager.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

REGISTER(LocationsDataContainer);
REGISTER(ProgressDataContainer);

CompletionCheckStruct ProgressNode::completionCheckStruct;
bool ProgressNode::IsLastSessionWon = false;
bool ProgressNode::tutorSkipInProcess = false;

namespace {

[[maybe_unused]] const bool resets = Frame::OnReset([] {
    ProgressNode::completionCheckStruct = {};
    ProgressNode::IsLastSessionWon = ProgressNode::tutorSkipInProcess = false;
});

using Position = ::GameProgressStats;

LevelConfigManager& Catalogue() { return *LevelConfigManager::Instance(); }

// For new profiles, and for old saves that have no counters yet.
const std::map<LevelDifficulty, int> noLevels{{LevelDifficulty::Starting, 0}, {LevelDifficulty::Normal, 0}, {LevelDifficulty::Hard, 0}};

// Looks a hotel up without creating its row, unlike GetLocationDataByName.
LocationsDataContainer* Find(HotelName hotel) { return FindRow(ProgressNode::Data().LocationsData, &LocationsDataContainer::LocationName, hotel); }

// The position that the player leaves stays with its hotel; the one of the new hotel becomes the current one.
void MakeCurrent(HotelName hotel) {
    ProgressDataContainer& data = ProgressNode::Data();
    // Null if the hotel being left has neither a row nor a place in the catalogue.
    if (LocationsDataContainer* left = ProgressNode::GetLocationDataByName(data.CurrentLocation)) left->LocationProgress = data.gameProgressStats;
    data.CurrentLocation = hotel;
    // Grows only: going back to an earlier hotel doesn't lower it.
    data.MaxLocation = std::max(data.MaxLocation, hotel);
    // Shares the pointer and copies nothing, so levels won from now on count in the hotel's row
    // too. The hotel must be in the catalogue, or there is no row to read; both callers check that
    // first.
    data.gameProgressStats = ProgressNode::GetLocationDataByName(hotel)->LocationProgress;
    ProgressNode::Save();
}

std::string SceneOfCurrentLevel(const LocationSettings& hotel) {
    const LevelSettings* level = Catalogue().FindLevelInfo(ProgressNode::GameProgressStats());
    const std::string scene = level ? level->LevelScene : hotel.LocationMainScene;
    const auto* test = BehaviorsManager::RunningTest<AlternativeHotelBehavior>();
    // The split test replaces the scene of the first hotel alone, and only if the build contains
    // the other scene.
    return scene == "Hotel_01" && test && Scenes::Exists(test->GetSceneName()) ? test->GetSceneName() : scene;
}

bool IsPlayable(HotelName hotel) {
    const LocationSettings* location = Catalogue().GetLocationInfoByName(hotel);
    return location && !location->IsComingSoon;
}

HotelName LastPlayableHotel() {
    // The fallback if no unlocked hotel can be played; the catalogue must not be empty. Otherwise
    // the last match in the order of the rows counts.
    HotelName last = Catalogue().GetLocations().front().Name;
    for (const LocationsDataContainer& hotel : ProgressNode::Data().LocationsData)
        if (hotel.LocationUnlocked && IsPlayable(hotel.LocationName)) last = hotel.LocationName;
    return last;
}

// Of the position's hotel. Without a connection they can be fewer than the player has won there.
int CountLevels(const Position& position) {
    int count = 0;
    if (const LocationSettings* hotel = Catalogue().FindLocationInfo(position))
        for (const DifficultyChapters& difficulty : hotel->Difficulties) count += LevelCount(difficulty.Chapters);
    return count;
}

// Older versions left whoever had won all levels of a hotel one or more steps behind its last level, and levels that
// were added there were skipped. Who stands there has won as many as the hotel counts.
void StepBack(Position& position, const LocationSettings& location) {
    const Position end = Catalogue().GetLastLevel(location.Name);
    // A hotel's position is touched only in its final difficulty, at or beyond its last chapter.
    if (position.Difficulty != end.Difficulty || position.ChapterNumber < end.ChapterNumber) return;
    // If the catalogue counts 30 levels and ends with chapter 2, level 10, a player with 26 wins
    // has won 26 - 30 + 10 = 6 of the last chapter. Whether he stands in chapter 3 or at level 7
    // of chapter 2, he is put back to level 6.
    const int won = position.LocationTotalLevel - CountLevels(position) + end.LevelInChapter;  // of the last chapter
    const bool isBehind = position.ChapterNumber > end.ChapterNumber || position.LevelInChapter == won + 1;
    // Outside 1 to the last level the counts don't fit this case, and the position stays as it is.
    if (!isBehind || won <= 0 || won > end.LevelInChapter) return;
    position.ChapterNumber = end.ChapterNumber;
    position.LevelInChapter = won;
}

void OnLocationLoaded(const Action<>& onComplete) {
    // Runs before the events, so that their listeners find the caller's work done.
    onComplete();
    EventsController::Fire(LocationLoadedForEvent{});
    EventsController::Fire(LocationChangeEvent{});
    EventsController::Fire(AfterSceneLoadedEvent{});
}

// Older versions kept marks apart from the profile. They move into it when somebody asks for them.
template <class Key>
bool IsMarked(std::map<Key, int>& marks, const Key& key, const std::string& oldMark) {
    if (!oldMark.empty() && StoredSettings::Has(oldMark)) {
        // An old mark overrides what the profile holds for the key. This happens once, as the mark
        // is then deleted.
        marks[key] = StoredSettings::GetInt(oldMark);
        ProgressNode::Save();
        StoredSettings::Delete(oldMark);
        StoredSettings::Flush();
    }
    const auto mark = marks.find(key);
    // A mark of 0 counts as none: ResetGoal writes it instead of removing the entry.
    return mark != marks.end() && mark->second > 0;
}

std::string OldMarkOf(LevelGoalType goal) {
    switch (goal) {
        // The letter must stay as it is: with a Latin c the key would differ, and marks stored
        // under it wouldn't be found.
        case LevelGoalType::CheckInColor: return "сheckInColorlevelGoalKey";  // with a Cyrillic с
        case LevelGoalType::GetStars: return "starlevelGoalKey";
        case LevelGoalType::GetLikes: return "likeLevelGoalKey";
        default: return "";
    }
}

void LogHotels(const std::vector<LocationsDataContainer>& hotels) {
    for (const LocationsDataContainer& hotel : hotels)
        LogInfo(EnumName(hotel.LocationName) + ", Unlocked = " + (hotel.LocationUnlocked ? "True" : "False") +
                ", Total Levels = " + std::to_string(hotel.LocationProgress->LocationTotalLevel));
}

}  // namespace

ProgressDataContainer ProgressNode::GetDefaultData() {
    ProgressDataContainer data;
    data.gameProgressStats = std::make_shared<Position>();
    data.LevelsPassedOfDifficulty = noLevels;
    // Built directly and not through GetLocationDataByName, which asks for Data. The record
    // doesn't exist yet at this point, so that would call GetDefaultData again without end.
    for (const LocationSettings& location : Catalogue().GetLocations()) data.LocationsData.push_back(CreateNewLocationData(location));
    Repair(data);  // the first hotel's position is the current one
    return data;
}

// Nothing in a save can name a place outside the catalogue's lists: look-ups answer "none" there.
void ProgressNode::Repair(ProgressDataContainer& data) {
    const auto repair = [](std::shared_ptr<Position>& position, HotelName hotel) {
        if (!position) position = std::make_shared<Position>(hotel, LevelDifficulty::Starting, 0, 0, 0);
        position->ChapterNumber = std::max(position->ChapterNumber, 0);
        position->LevelInChapter = std::max(position->LevelInChapter, 0);
        position->LocationTotalLevel = std::max(position->LocationTotalLevel, 0);
        const int index = Catalogue().GetLocationIndex(hotel);
        // The catalogue's index wins over the saved one, in case hotels have moved. A hotel that
        // the catalogue lacks keeps its number, but not below 0.
        position->LocationIndex = index >= 0 ? index : std::max(position->LocationIndex, 0);
    };
    if (data.CurrentLocation == HotelName::None) data.CurrentLocation = HotelName::WestRoad;

    // The save holds the current position twice. The hotel's own one counts if the other is missing or of another hotel.
    const LocationsDataContainer* current = FindRow(data.LocationsData, &LocationsDataContainer::LocationName, data.CurrentLocation);
    // Compared by index, as a position doesn't carry the hotel's name into this check.
    const bool isOfHotel = data.gameProgressStats && data.gameProgressStats->LocationIndex == Catalogue().GetLocationIndex(data.CurrentLocation);
    if (!isOfHotel && current && current->LocationProgress) data.gameProgressStats = current->LocationProgress;

    repair(data.gameProgressStats, data.CurrentLocation);
    for (LocationsDataContainer& location : data.LocationsData) {
        // Reading the save made two separate objects. From here on the row and the current
        // position share one again.
        if (location.LocationName == data.CurrentLocation) location.LocationProgress = data.gameProgressStats;
        else repair(location.LocationProgress, location.LocationName);
    }
}

namespace {

// In each hotel the player stands where he came farthest. That may be the current position, too.
void JoinHotel(LocationsDataContainer& hotel, const LocationsDataContainer& other) {
    const auto rank = [](const Position& position) {
        // Compared from left to right: 12 levels won beat 11 whatever the difficulty, and the
        // later fields decide only between equal totals.
        return std::tie(position.LocationTotalLevel, position.Difficulty, position.ChapterNumber, position.LevelInChapter);
    };
    // Copies the values into the existing object. Replacing the pointer would part the current
    // hotel's row from gameProgressStats.
    if (rank(*hotel.LocationProgress) < rank(*other.LocationProgress)) *hotel.LocationProgress = *other.LocationProgress;
    if (hotel.LocationUnlocked || !other.LocationUnlocked) return;
    hotel.LocationUnlocked = true;
    // The other device's income comes along only with a hotel that it opens here. A hotel already
    // open keeps its own timer and waiting gold.
    hotel.IncomeTimer = other.IncomeTimer;
    hotel.IncomeReady = other.IncomeReady;
}

}  // namespace

std::map<LevelDifficulty, int> ProgressNode::CountWonLevels(const std::vector<LocationsDataContainer>& hotels) {
    std::map<LevelDifficulty, int> won;
    for (const LocationsDataContainer& hotel : hotels) {
        // A copy, as the loop below lowers its difficulty.
        Position level = *hotel.LocationProgress;
        // The position may already stand on a level that isn't won yet, so the hotel's total
        // limits it: standing on level 1 with no wins adds min(1, 0) = 0.
        won[level.Difficulty] += std::min(Catalogue().GetAmountOfLevelInLocationWithCurrendDifficulty(level), level.LocationTotalLevel);
        while (level.Difficulty > LevelDifficulty::Starting) {
            level.Difficulty = static_cast<LevelDifficulty>(static_cast<int>(level.Difficulty) - 1);
            // Reaching a difficulty means that all levels of those below it were won. A hotel in
            // Normal with 7 levels passed and 20 in Starting adds 7 and 20.
            won[level.Difficulty] += Catalogue().GetMaxAmountOfLevelInLocationWithCurrendDifficulty(level);
        }
    }
    return won;
}

void ProgressNode::Join(ProgressDataContainer& ours, const ProgressDataContainer& theirs) {
    // The hotels come first, because both the total and the counts by difficulty below are taken
    // from the joined rows.
    join::Rows(ours.LocationsData, theirs.LocationsData, &LocationsDataContainer::LocationName, JoinHotel);
    join::Greater(ours.MaxLocation, theirs.MaxLocation);
    join::Marks(ours.TutorialEvents, theirs.TutorialEvents);
    join::Marks(ours.GoalsOpened, theirs.GoalsOpened);
    join::Any(ours.hardnessTutorUnlocked, theirs.hardnessTutorUnlocked);

    // All hotels together have more levels than either device has counted, if each has won some alone.
    int total = 0;
    for (const LocationsDataContainer& hotel : ours.LocationsData) total += hotel.LocationProgress->LocationTotalLevel;
    // If one device won 20 levels in one hotel and the other 15 in another, the joined rows add up
    // to 35, more than either counter.
    ours.TotalLevelsPassed = std::max({ours.TotalLevelsPassed, theirs.TotalLevelsPassed, total});
    join::Marks(ours.LevelsPassedOfDifficulty, theirs.LevelsPassedOfDifficulty);
    join::Marks(ours.LevelsPassedOfDifficulty, CountWonLevels(ours.LocationsData));
}

Position& ProgressNode::GameProgressStats() { return *Data().gameProgressStats; }
// A live event is the same for everybody, also in a hotel that the player has taken further.
LevelDifficulty ProgressNode::CurrentDifficultyOnLocation() {
    return GameEventsNode::IsInsideEvent() ? LevelDifficulty::Starting : GameProgressStats().Difficulty;
}

HotelName ProgressNode::GetLastOpenedLocation() {
    HotelName last = HotelName::WestRoad;
    for (const LocationsDataContainer& hotel : Data().LocationsData)
        if (hotel.LocationUnlocked) last = hotel.LocationName;
    return last;
}

// One for each difficulty reached, and one more once the current one is complete.
int ProgressNode::GetCurrentAmountOfStarsOnLocation() {
    const Position& position = GameProgressStats();
    const int all = Catalogue().GetMaxAmountOfLevelInLocationWithCurrendDifficulty(position);
    const int passed = Catalogue().GetAmountOfLevelInLocationWithCurrendDifficulty(position);
    return static_cast<int>(position.Difficulty) + 1 + (passed >= all ? 1 : 0);
}

bool ProgressNode::AutoLevelStart() { return !GlobalConfigManager::Main().PlayWindowUnlockLevel.IsOpenByProgress(false); }

// Adds the missing row of a hotel that the catalogue knows and gives null for one that neither
// knows. Adding can move all rows in memory, so pointers and references to rows taken earlier must
// not be used after a call that may add one.
LocationsDataContainer* ProgressNode::GetLocationDataByName(HotelName hotel) {
    if (LocationsDataContainer* known = Find(hotel)) return known;
    const LocationSettings* location = Catalogue().GetLocationInfoByName(hotel);
    if (!location) return nullptr;
    Data().LocationsData.push_back(CreateNewLocationData(*location));
    Save();
    return &Data().LocationsData.back();
}

LocationsDataContainer ProgressNode::CreateNewLocationData(const LocationSettings& location) {
    return {location.Name, std::make_shared<Position>(location.Name, LevelDifficulty::Starting, 0, 0, 0), nullptr, false, false};
}

bool ProgressNode::IsLevelsEndedInCurrentLocation() { return GameProgressStats() >= Catalogue().GetLastLevel(CurrentSelectedLocation()); }

bool ProgressNode::IsLevelEndedInLocation(const LocationsDataContainer& location) {
    return *location.LocationProgress >= Catalogue().GetLastLevel(location.LocationName);
}

bool ProgressNode::IsStartingLevelsEndedInLocation() {
    return GameProgressStats() >= Catalogue().GetLastLevelForDifficulty(CurrentSelectedLocation(), LevelDifficulty::Starting);
}

bool ProgressNode::CheckAllLevelsEnded() {
    if (!IsLevelsEndedInCurrentLocation()) return false;
    // If more levels were won than the catalogue now counts, say 34 against 30, the list is
    // incomplete and the position stays where it is. Otherwise it is set to the last level
    // exactly.
    if (GameProgressStats().LocationTotalLevel <= CountLevels(GameProgressStats())) SetLastLevelStats(CurrentSelectedLocation());
    return true;
}

// The first level that an update adds to the last chapter is then the next one.
void ProgressNode::SetLastLevelStats(HotelName hotel) {
    const Position last = Catalogue().GetLastLevel(hotel);
    // The current position is what changes, so the hotel passed in has to be the current one.
    GameProgressStats().LevelInChapter = last.LevelInChapter;
    GameProgressStats().ChapterNumber = last.ChapterNumber;
    Save();
}

// Gifts and counters go by the level that was won, unlocks by the next one.
void ProgressNode::CompleteLevel() {
    ProgressDataContainer& data = Data();
    // Comes before anything moves, as the reward belongs to the level just won.
    ChapterRewardsNode::CheckReward(GameProgressStats());
    GameProgressStats().LocationTotalLevel++;
    GameProgressStats().LevelFirstAttempt = true;
    data.TotalLevelsPassed++;
    // Counted before PushLevel moves the position, which may change the difficulty. Inside a live
    // event the win counts as Starting.
    data.LevelsPassedOfDifficulty[CurrentDifficultyOnLocation()]++;

    AnalyticsManager::SendCustomEvent("progress_simple");
    // Equality makes this the win that brings the total to 40, and none after it.
    if (data.TotalLevelsPassed == 40 && AnalyticsNode::Data().IsFirstDayRewardsEventAvailable) AnalyticsManager::SendCustomEvent("hotel_2_d0");
    AnalyticsNode::CheckForLevel30Event();
    AnalyticsNode::CheckForUniqProgressEvent();

    SkinsManager::CheckSkinUnlock();
    PushLevel();
    // Needs the position that PushLevel has just set, as well as the raised totals.
    CheckLocationsForUnlock();
    PassivesNode::CheckForConfigUpdates();
    completionCheckStruct.Set(true);
    GameEventsNode::CheckForEventsUnlocked();
    EventsController::Fire(LevelCompletedEvent{});
    LivesNode::RestoreDroppedLive();
    CloudSaveController::ForceNextSaveToUpload();
    // Puts the record into the profile in memory. The disk, and the upload requested above, wait
    // for the next ProfileManager::Save.
    Save();
}

void ProgressNode::FailLevel() {
    // Stays false over further tries until CompleteLevel sets it for the next level.
    GameProgressStats().LevelFirstAttempt = false;
    Save();
}

void ProgressNode::PushLevel() {
    const LocationSettings* location = Catalogue().FindLocationInfo(GameProgressStats());
    // At the end of the hotel the position doesn't move on; CheckAllLevelsEnded then holds it at
    // the last level.
    if (location && !IsLevelsEndedInCurrentLocation()) GameProgressStats().IncreaseProgress(*location, true);
    CheckAllLevelsEnded();
    // Links the row with the current position again, should they have become separate objects.
    if (LocationsDataContainer* hotel = GetLocationDataByName(CurrentSelectedLocation())) hotel->LocationProgress = Data().gameProgressStats;
}

void ProgressNode::SetLevel(const Position& level) {
    // Overwrites the shared object, so the hotel's row follows. LevelFirstAttempt isn't taken over
    // from the given level, and CurrentLocation doesn't change.
    GameProgressStats() = {level.LocationIndex, level.Difficulty, level.ChapterNumber, level.LevelInChapter, level.LocationTotalLevel};
    Save();
}

void ProgressNode::ChangeLocation(HotelName hotel, bool forceShow, Action<> onComplete) {
    // onComplete belongs to the loading of the scene, so it isn't called when this method returns
    // early, here or below.
    if (!forceShow && hotel == CurrentSelectedLocation()) return;
    if (!IsPlayable(hotel)) {
        Log::Error<ProgressNode>("Cant find location");
        return;
    }
    // Comes before the scene is chosen, since SceneOfCurrentLevel goes by the current position.
    MakeCurrent(hotel);
    if (!GameEventsNode::IsInsideEvent()) GameEventsNode::ClearCameFromLocation();  // or the next start would lead back there
    ScenesManager::GoToScene(SceneOfCurrentLevel(*Catalogue().GetLocationInfoByName(hotel)), Bind<&OnLocationLoaded>(std::move(onComplete)));
    EventsController::Fire(HotelLeft{});
}

void ProgressNode::SilentlyChangeLocation(HotelName hotel) {
    // Changes the profile without loading a scene or firing events. A hotel that is still to come
    // is accepted here, unlike in ChangeLocation.
    if (hotel != CurrentSelectedLocation() && Catalogue().GetLocationInfoByName(hotel)) MakeCurrent(hotel);
}

void ProgressNode::CheckLocationsForUnlock() {
    for (const LocationSettings& location : Catalogue().GetLocations()) {
        // Not null, as the hotel comes from the catalogue itself. The reference outlives
        // UnlockLocation, because the row exists by then and no new one is added.
        LocationsDataContainer& hotel = *GetLocationDataByName(location.Name);
        // Closes a hotel again that was open in the save but is now marked as still to come.
        if (location.IsComingSoon) hotel.LocationUnlocked = hotel.IncomeReady = false;
        else if (!hotel.LocationUnlocked && location.LocationUnlockProgress.IsOpenByProgress(false)) UnlockLocation(location);
    }
}

void ProgressNode::UnlockLocation(const LocationSettings& location) {
    GetLocationDataByName(location.Name)->LocationUnlocked = true;
    AnalyticsManager::SendEventLocationReached(location.Name);
    SkinsManager::OnLocationUnlocked(location.Name);
    // Also saves the record, and with it the unlock.
    StartIncomeTimer(location.Name);
}

void ProgressNode::StartIncomeTimer(HotelName hotel) {
    LocationsDataContainer* data = GetLocationDataByName(hotel);
    const LocationSettings* location = Catalogue().GetLocationInfoByName(hotel);
    if (data && location) {
        node_timers::Cancel(data->IncomeTimer);  // one that ran while the hotel was closed would pay as well
        const DateTime due = TimeHelper::Now() + TimeSpan::FromMinutes(location->GoldIncomeTimeMinutes);
        data->IncomeTimer = node_timers::Start(due, Bind<&OnIncomeReady>(hotel));
    }
    Save();
}

bool ProgressNode::TakeIncome(HotelName hotel) {
    LocationsDataContainer* data = Find(hotel);
    // The flag is read and cleared in one step, so a second call pays nothing. It is tested last:
    // a locked hotel keeps its waiting income.
    if (!data || !data->LocationUnlocked || !std::exchange(data->IncomeReady, false)) return false;
    BalanceNode::AddResource(Catalogue().GetLocationInfoByName(hotel)->GoldIncome, ResourceType::Gold);
    StartIncomeTimer(hotel);
    return true;
}

void ProgressNode::OnIncomeReady(HotelName hotel) {
    // Looks the row up without creating one, so a late timer can't add a hotel. The event is fired
    // in either case.
    if (LocationsDataContainer* data = Find(hotel)) {
        data->IncomeTimer = nullptr;
        data->IncomeReady = true;
        Save();
    }
    EventsController::Fire(LocationGoldIncomeReadyEvent{hotel});
}

void ProgressNode::CheckTimersAfterOffline() {
    // Has to come first, or each duplicate of a hotel would get a timer of its own.
    FixLocationDupes();
    for (LocationsDataContainer& hotel : Data().LocationsData) {
        if (node_timers::Restart(hotel.IncomeTimer, Bind<&OnIncomeReady>(hotel.LocationName))) continue;
        // No timer could be restarted and no income waits, so a new period begins. This includes
        // locked hotels, whose income TakeIncome refuses. The row exists, so the call can't grow
        // the list under this loop.
        if (!hotel.IncomeReady) StartIncomeTimer(hotel.LocationName);
    }
}

void ProgressNode::CheckForProgressUpdates() {
    // A newer version may have left the player in a hotel that this one doesn't have.
    if (!IsPlayable(CurrentSelectedLocation())) SilentlyChangeLocation(LastPlayableHotel());

    std::map<LevelDifficulty, int>& passed = Data().LevelsPassedOfDifficulty;
    // A save without any counters dates from before they were kept; they are then rebuilt from the
    // hotels below.
    const bool isOldSave = passed.empty();
    if (isOldSave) passed = noLevels;
    for (LocationsDataContainer& hotel : Data().LocationsData) {
        Position& position = *hotel.LocationProgress;
        const LocationSettings* location = Catalogue().GetLocationInfoByName(hotel.LocationName);
        if (!location) continue;
        StepBack(position, *location);
        // StepBack has to come first: if levels were added, it has put the player back before the
        // hotel's end, and he goes on from there.
        if (!IsLevelEndedInLocation(hotel)) position.IncreaseProgress(*location, false);
        if (!isOldSave) continue;
        const int all = Catalogue().GetMaxAmountOfLevelInLocationWithCurrendDifficulty(position);
        const int before = Catalogue().GetAmountOfLevelInLocationWithCurrendDifficulty(position);
        passed[LevelDifficulty::Starting] += position.Difficulty == LevelDifficulty::Starting ? std::min(all, before) : all;
    }
    Save();
}

bool ProgressNode::CheckForConfigUpdates() {
    // Called for its side effect: each hotel that is new in the catalogue gets its row.
    for (const LocationSettings& location : Catalogue().GetLocations()) GetLocationDataByName(location.Name);
    return false;
}

void ProgressNode::FixLocationDupes() {
    std::vector<LocationsDataContainer>& hotels = Data().LocationsData;
    // Compares numbers, not names: duplicates go unnoticed while there are no more rows than
    // hotels in the catalogue.
    if (hotels.size() <= Catalogue().GetLocations().size()) {
        LogInfo("<color=green>No location dupes in profile</color>");
        return;
    }
    LogInfo("<color=red>*** Progress node contains more locations data then config have!!!</color> ");
    LogHotels(hotels);
    std::vector<LocationsDataContainer> kept;
    for (const LocationsDataContainer& hotel : hotels) {
        // The first row of a hotel wins: of rows for A, B and A again, the last is dropped with
        // its progress. Rows of hotels that the catalogue lacks are kept.
        if (!FindRow(kept, &LocationsDataContainer::LocationName, hotel.LocationName)) kept.push_back(hotel);
    }
    hotels = std::move(kept);
    LogInfo(" ==== Distincted data");
    LogHotels(hotels);
    Save();
}

// The id serves both as the key in the profile and as the name of the old mark.
bool ProgressNode::IsTutorialEventCompleted(const std::string& id) { return IsMarked(Data().TutorialEvents, id, id); }

void ProgressNode::CompleteTutorialEvent(const std::string& id) {
    Data().TutorialEvents[id] = 1;
    Save();
    // Fired on each call, even if the tutorial was completed before.
    EventsController::Fire(TutorCompleteEvent{id});
}

void ProgressNode::ClearTutorEvents() {
    Data().TutorialEvents.clear();
    Save();
}

bool ProgressNode::IsGoalOpen(LevelGoalType goal) { return IsMarked(Data().GoalsOpened, goal, OldMarkOf(goal)); }

void ProgressNode::OpenGoal(LevelGoalType goal) {
    Data().GoalsOpened[goal] = 1;
    Save();
}

void ProgressNode::ResetGoal(LevelGoalType goal) {
    Data().GoalsOpened[goal] = 0;
    Save();
}
