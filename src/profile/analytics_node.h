/*
 * Declares the saved statistics about a player and the static methods that read and change them.
 * The data is one plain container held by the profile; changes go through methods that save, and
 * timers in it mark how long a player counts as new. Groups for offers aren't stored but worked
 * out from the purchase fields on each call.
 */
#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/base/date_time.h"
#include "profile/profile_node.h"
#include "shared/resource_type.h"

class TimerTask;

// Groups of players that offers are made for: by the last purchase, and by money spent.
enum class RGroup { R_0_LastPurchaseMore72Hrs, R_1_LastPurchaseLess72Hrs };
DESCRIBE_ENUM(RGroup, R_0_LastPurchaseMore72Hrs, R_1_LastPurchaseLess72Hrs);
// Exactly 50 dollars belongs to the last group, and a sum of 0 or less to the first.
enum class MGroup { M_0_NotPayed, M_1_PayedLess50Dollars, M_2_PayedMore50Dollars };
DESCRIBE_ENUM(MGroup, M_0_NotPayed, M_1_PayedLess50Dollars, M_2_PayedMore50Dollars);

// The defaults are those of a fresh profile, as GetDefaultData returns them unchanged. A new field
// has to be named in DESCRIBE below as well, like the present ones.
struct AnalyticsDataContainer {
    bool EnablePush = true;
    int RewardedVideoWatched = 0;                 // counted up to 61
    std::map<std::string, int> EventsCollection;  // 1: sent, and never again
    int RateUpCounter = 0;                        // how often the player put off rating the game
    bool IsRated = false;
    int PurchasedBoosters = 0, PurchasedGold = 0, PurchasedGems = 0;
    // Each grows by one for a lost level of its kind, until ClearFailedLevelCounter sets it back
    // to 0.
    int CurrentLevelLostTimes = 0, CurrentEventLevelLostTimes = 0;
    // FirstLaunchTime is set when a new player's windows start. DateTime::MinValue() there means
    // that it isn't known.
    DateTime LastPurchaseTime, FirstLaunchTime;
    // Only grows by what UpdateRFMAnalytics is given; GetMGroup compares it with 0 and 50.
    float AllPurchasesValue = 0;                                 // dollars
    std::shared_ptr<TimerTask> RewardsWatchedEventAvailableTime;  // a new player's first day
    // Null when the window hasn't started or is over. Users have to check for that before asking
    // how much time has passed.
    std::shared_ptr<TimerTask> NewUserPlayCounter;                // a new player's first two days
    // Goes up with each call of CheckAfterOffline.
    int SessionsCounter = 0;
    int GameplaySeconds = 0;
    int DaysPassedFromFirst = 0;
    // True from the start of RewardsWatchedEventAvailableTime until its callback clears both.
    bool IsFirstDayRewardsEventAvailable = false;
    int TimeInGame = 0;  // seconds
    int CleanIsShown = 0, CleanIsUsed = 0;

    DESCRIBE(AnalyticsDataContainer, (), (EnablePush, RewardedVideoWatched, EventsCollection, RateUpCounter, IsRated, PurchasedBoosters,
                                          PurchasedGold, PurchasedGems, CurrentLevelLostTimes, CurrentEventLevelLostTimes, LastPurchaseTime,
                                          FirstLaunchTime, AllPurchasesValue, RewardsWatchedEventAvailableTime, NewUserPlayCounter, SessionsCounter,
                                          GameplaySeconds, DaysPassedFromFirst, IsFirstDayRewardsEventAvailable, TimeInGame, CleanIsShown,
                                          CleanIsUsed))
};

// Has no state of its own: everything lies in the container that Data() returns.
class AnalyticsNode : public ProfileNode<AnalyticsDataContainer, AnalyticsNode> {
public:
    static AnalyticsDataContainer GetDefaultData() { return {}; }
    static void Join(AnalyticsDataContainer& ours, const AnalyticsDataContainer& theirs);

    static bool PushEnabled() { return Data().EnablePush; }
    static void SetPushEnabled(bool on);

    // Rating the game.
    static bool PlayerRatedGamePref();
    static void SetPlayerRatedGamePref(bool rated);
    // Not a mere read: the first call may move an old setting into the profile and save it.
    // PlayerRatedGamePref works the same way.
    static int PlayerRateShowCounterPref();
    static void SetPlayerRateShowCounterPref(int count);
    static void PlayerRatedGame();
    static void PlayerBadRate();

    static bool CheckForEvent(const std::string& eventKey);  // was it sent before? From now on it was

    static void UpdateRFMAnalytics(float fixedDollarPrice);
    static RGroup GetRGroup();
    static MGroup GetMGroup();

    static void AddPurcasedBoostersStat(int value);
    // Counts only gems and gold.
    static void AddPurcasedResourseStat(int value, ResourceType type);
    static void IncreaseFailedLevelCounter(bool isEventLevel);
    static void ClearFailedLevelCounter(bool isEventLevel);
    static void AddCleanIsShownStat();
    static void AddCleanIsUsedStat();

    // Negative if the first launch isn't known.
    static TimeSpan TimePassedFromFirstStart();

    // After a won level.
    static void CheckForLevel30Event();
    // Reacts to exact totals of won levels, so a call left out after a win can lose a milestone.
    static void CheckForUniqProgressEvent();

    // Call it once per session, because each call counts as one.
    static void CheckAfterOffline();
    static void DisableRewardsWatchedInFirstDayEventSending();
    static void EndNewUserPlayCounter();
};
