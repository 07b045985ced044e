#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/base/date_time.h"
#include "framework/levels/level_config.h"
#include "profile/profile_node.h"
#include "profile/upgrade_save_token.h"
#include "shared/booster_type.h"
#include "shared/game_event_type.h"

class HotelUpgradesAsset;
struct GameProgressStats;

struct EventCollectedRewards {
    std::map<BoosterType, int> collectedBoosters;
    int collectedGems = 0;
    int collectedInfLives = 0, collectedInfEventLives = 0;  // seconds
    std::vector<SkinGiftSettings> collectedSkins;  // no longer used. Version 1.1.0 writes it, also into a save that it has taken over from this one

    DESCRIBE(EventCollectedRewards, (), (collectedBoosters, collectedGems, collectedInfLives, collectedInfEventLives, collectedSkins))
};

struct GameEventSaveToken {
    GameEventName eventName = GameEventName::None;
    std::shared_ptr<GameProgressStats> eventProgress;
    std::vector<UpgradeSaveToken> upgradesData;
    int eventCounter = 0;  // runs in which the player took part
    EventState eventState = EventState::Inactive;
    bool isEventUnlocked = false;
    bool needToShowCompleteWindow = false;
    bool isUserVisitedEventLocation = false;
    std::shared_ptr<EventCollectedRewards> collectedRewards;
    DateTime runEnd;  // of the run in which all this was won. On two devices, runs of the same end are the same one
    DateTime lastRunEnd;  // of the last one that was over for the player. Who has won all its levels is done with it early

    DESCRIBE(GameEventSaveToken, (), (eventName, eventProgress, upgradesData, eventCounter, eventState, isEventUnlocked, needToShowCompleteWindow,
                                      isUserVisitedEventLocation, collectedRewards, runEnd, lastRunEnd))
};

struct GameEventsDataContainer {
    GameEventName currentActiveEventName = GameEventName::None;
    GameEventName lastActiveEventName = GameEventName::None;
    std::shared_ptr<GiftSettings> currentEventRewardSettings;
    bool canStartEventInCurrentWeekend = false;
    std::shared_ptr<GameEventSaveToken> lastGameEventSavedData;
    int currentEventIndex = 0;
    std::shared_ptr<TimerTask> eventStatesTimer;
    HotelName cameFromLocation = HotelName::None;
    std::vector<std::shared_ptr<GameEventSaveToken>> eventsData;

    DESCRIBE(GameEventsDataContainer, (), (currentActiveEventName, lastActiveEventName, currentEventRewardSettings, canStartEventInCurrentWeekend,
                                           lastGameEventSavedData, currentEventIndex, eventStatesTimer, cameFromLocation, eventsData))
};

// Live events: one after another, each week. A run of an event waits, is announced, takes place and ends; then the next one
// of the table's order is chosen. Its code lies in two files: the schedule, and what the player does there.
class GameEventsNode : public ProfileNode<GameEventsDataContainer, GameEventsNode> {
public:
    static GameEventsDataContainer GetDefaultData();
    static void Repair(GameEventsDataContainer& data);
    // Of the same run the further one counts, else the later run. Whether an event is on, the calendar says.
    static void Join(GameEventsDataContainer& ours, const GameEventsDataContainer& theirs);
    static bool IsBehind(const GameEventsDataContainer& ours, const GameEventsDataContainer& theirs);  // their run goes on

    // None where there is no such record.
    static GameEventSaveToken* GetDataForEvent(GameEventName event);
    static GameEventSaveToken* CurrentGameEventData();  // waits, is announced or takes place
    // What the screens show and the player plays: the same one, or the last one while its results wait to be seen.
    static GameEventSaveToken* LastGameEventData();
    // Whoever is still inside when the event ends keeps what he has there, though the next run begins with nothing.
    static GameEventSaveToken* GetRunOfEvent(GameEventName event);

    // The schedule.
    static void CheckForConfigUpdates();   // records for events that are new in the table
    static void CheckAfterOffline();
    static void CheckForEventsUnlocked();  // by the progress in the main game
    static GameEventName GetNextAvailableEvent();
    static void OnEventStateEnded(GameEventName event);
    static void ForceCompleteCurrentTimer();
    static DateTime GetEventStartDate();
    // For testers: puts the event into that state now.
    static void SetGameEventStateWithCheats(GameEventName event, EventState state);

    // Entering and leaving.
    static bool IsInsideEvent();
    static void GoToEventLocation();  // nothing if none takes place
    static void ReturnToMainLocation();
    static void BeginOutsideEvent();  // the game starts: a run never begins inside a live event's hotel
    static void ClearCameFromLocation();

    // Levels.
    static void CompleteLevel();
    static bool HasLevelsLeft(const GameEventSaveToken& run);
    static bool IsLevelsEndedInEvent();
    static bool IsLevelsEndedInEventChapter();
    static bool IsLastEventFullyCompleted();      // its last level is reached
    static void CheckCurrentEventLevelsPassed();  // an event without further levels ends at once

    // The gift of a won level waits until it is taken.
    static bool IsEventRewardTime();
    static const GiftSettings* GetEventRewardInfo() { return Data().currentEventRewardSettings.get(); }
    static void GainReward();
    static int GetGoldCoefficientForReward();

    // The results of the last event, and what is left of its gold in gold.
    static bool CanShowEventCompleteWindow();
    static int GetConvertedAmountFromEvent();
    static void SetLastEventUserCompleted();

    // An event has its own levels of the hotel's upgrades.
    static std::vector<UpgradeSaveToken>* GetEventUpgradesData(GameEventName event);       // or none
    static std::vector<UpgradeSaveToken>* GetUpgradesOfRun(GameEventName event, int run);  // by its eventCounter; none once it is gone
    static void CheckForEventUpgradesConfigUpdate(HotelName hotel, const HotelUpgradesAsset& upgrades);
    static void LevelUpEventUpgrade(GameEventName event, HotelUpgradeType type, int number);

private:
    static void ResumeRun();
    static void TryProcessNextEvent();
    static void StartEventPending(GameEventName event);
    static void StartEventPreparation(GameEventName event);
    static void StartEventInProgress(GameEventName event);
    static void EnterState(GameEventName event, EventState state, DateTime end);
    static void CompleteEvent(GameEventName event);
    static void PushLevel();
};
