#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/bind.h"
#include "profile/profile_node.h"
#include "shared/hotel_name.h"
#include "shared/level_difficulty.h"
#include "shared/level_goal_type.h"

class CompletionCheckStruct;
class TimerTask;
struct GameProgressStats;
struct LocationSettings;

// One hotel.
struct LocationsDataContainer {
    HotelName LocationName = HotelName::None;
    std::shared_ptr<GameProgressStats> LocationProgress;  // while the player is there, the same object as the current position
    std::shared_ptr<TimerTask> IncomeTimer;
    bool LocationUnlocked = false;
    bool IncomeReady = false;  // its gold can be collected

    DESCRIBE(LocationsDataContainer, (), (LocationName, LocationProgress, IncomeTimer, LocationUnlocked, IncomeReady))
};

struct ProgressDataContainer {
    std::shared_ptr<GameProgressStats> gameProgressStats;  // in the current hotel
    int TotalLevelsPassed = 0;
    std::map<LevelDifficulty, int> LevelsPassedOfDifficulty;
    int TotalPayersNotHardLevelsPassed = 0;
    HotelName CurrentLocation = HotelName::WestRoad;
    HotelName MaxLocation = HotelName::WestRoad;  // the highest that was ever current
    std::vector<LocationsDataContainer> LocationsData;
    std::map<std::string, int> TutorialEvents;  // 1: done
    std::map<LevelGoalType, int> GoalsOpened;   // 1: introduced to the player
    bool hardnessTutorUnlocked = false;

    DESCRIBE(ProgressDataContainer, (), (gameProgressStats, TotalLevelsPassed, LevelsPassedOfDifficulty, TotalPayersNotHardLevelsPassed,
                                         CurrentLocation, MaxLocation, LocationsData, TutorialEvents, GoalsOpened, hardnessTutorUnlocked))
};

// Where the player stands: the hotel, the level in it, and the state of every hotel.
class ProgressNode : public ProfileNode<ProgressDataContainer, ProgressNode> {
public:
    static ProgressDataContainer GetDefaultData();
    static void Repair(ProgressDataContainer& data);
    static void Join(ProgressDataContainer& ours, const ProgressDataContainer& theirs);
    static std::map<LevelDifficulty, int> CountWonLevels(const std::vector<LocationsDataContainer>& hotels);

    static ::GameProgressStats& GameProgressStats();
    static int TotalLevelsPassed() { return Data().TotalLevelsPassed; }
    static HotelName CurrentSelectedLocation() { return Data().CurrentLocation; }
    static LevelDifficulty CurrentDifficultyOnLocation();
    static HotelName GetLastOpenedLocation();
    static int GetCurrentAmountOfStarsOnLocation();
    static bool AutoLevelStart();  // the first levels start without their window

    // A new record if the catalogue has the hotel and the save hasn't; none if neither has.
    static LocationsDataContainer* GetLocationDataByName(HotelName hotel);
    static LocationsDataContainer CreateNewLocationData(const LocationSettings& location);

    // After the last level?
    static bool IsLevelsEndedInCurrentLocation();
    static bool IsLevelEndedInLocation(const LocationsDataContainer& location);
    static bool IsStartingLevelsEndedInLocation();
    static bool CheckAllLevelsEnded();
    static void SetLastLevelStats(HotelName hotel);

    // A level has ended.
    static void CompleteLevel();
    static void LoseLevel() { Save(); }
    static void FailLevel();
    static void PushLevel();
    static void SetLevel(const ::GameProgressStats& level);
    static void CompletePayersNotHardLevel() { Data().TotalPayersNotHardLevelsPassed++; }
    static void ResetPayersNotHardLevelsCount() { Data().TotalPayersNotHardLevelsPassed = 0; }

    // Hotels.
    static void ChangeLocation(HotelName hotel, bool forceShow, Action<> onComplete = {});
    static void SilentlyChangeLocation(HotelName hotel);  // without loading its scene
    static void CheckLocationsForUnlock();
    static void UnlockLocation(const LocationSettings& location);
    static void StartIncomeTimer(HotelName hotel);
    static bool TakeIncome(HotelName hotel);  // what it has earned, once that is ready
    static void OnIncomeReady(HotelName hotel);

    // At the start: what a new version of the catalogue changed.
    static void CheckTimersAfterOffline();
    static void CheckForProgressUpdates();
    static bool CheckForConfigUpdates();
    static void FixLocationDupes();

    // What the player has learnt.
    static bool IsTutorialEventCompleted(const std::string& id);
    static void CompleteTutorialEvent(const std::string& id);
    static void ClearTutorEvents();
    static bool IsGoalOpen(LevelGoalType goal);
    static void OpenGoal(LevelGoalType goal);
    static void ResetGoal(LevelGoalType goal);

    // Of this run only.
    static CompletionCheckStruct completionCheckStruct;
    static bool IsLastSessionWon;
    static bool tutorSkipInProcess;
};
