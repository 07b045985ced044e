#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "profile/profile_node.h"
#include "shared/booster_type.h"

class Picture;
class TimerTask;

struct BoosterState {
    std::string Name;  // the type's
    int Count = 0;
    int UsedTimes = 0;
    std::shared_ptr<TimerTask> BoosterTimer;  // while it runs, using the booster takes none
    int Chosen = 0;  // taken from the count for a level that hasn't begun

    DESCRIBE(BoosterState, (), (Name, Count, UsedTimes, BoosterTimer, Chosen))
};

struct BoostersDataContainer {
    std::map<std::string, BoosterState> BoosterStates;

    DESCRIBE(BoostersDataContainer, (), (BoosterStates))
};

// The player's boosters, and those that act in the level being played.
class BoostersNode : public ProfileNode<BoostersDataContainer, BoostersNode> {
public:
    static BoostersDataContainer GetDefaultData() { return {}; }
    static void Join(BoostersDataContainer&, const BoostersDataContainer&) {}  // a stock
    static void Repair(BoostersDataContainer& data);

    static BoosterState& FindBoosterState(BoosterType type);  // a new one with the starting amount if missing
    static int GetBoosterCount(BoosterType type);
    static int GetCurrentLocationBoosterCount();
    static bool IsBoosterAvailable(BoosterType type);  // far enough in the game
    static bool IsBoosterForAds(BoosterType type);
    static bool IsBoosterTimer(BoosterType type);
    // "big", "iconDeactive", "iconActive" or "iconReward".
    static Picture* GetSprite(BoosterType booster, std::string_view type);

    // So many more, or fewer; and so many seconds during which it can be used without taking any.
    static void AddBooster(BoosterType type, int count, int timeInSeconds);

    // For the level being played, or about to begin. Whoever doesn't come to begin it has them again.
    static void ActivateBooster(BoosterType type);
    static void SpendActiveBoosters();  // it begins
    static void DeactivateBooster(BoosterType type);
    static void DeactivateAllBoosters(bool returnBooster);
    static bool IsBoosterActive(BoosterType type);
    static std::map<std::string, int> GetActivatedBoostersPerLevel();

    static void RemoveBoosterTimer();  // those that are due
    static void CheckAfterOffline();
    static void OnBoosterTimerHadChanged();

private:
    static void AddBoosterTimer(BoosterType type, int sec);
    static void GiveBack(BoosterType type);

    static std::vector<BoosterType> activeBoosters;  // one may stand there several times
};
