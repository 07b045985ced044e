#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/base/date_time.h"
#include "profile/profile_node.h"
#include "profile/upgrade_save_token.h"
#include "shared/booster_type.h"
#include "shared/game_event_type.h"

class HotelUpgradesAsset;
struct GameProgressStats;
struct GiftSettings;

struct EventCollectedRewards {
    std::map<BoosterType, int> collectedBoosters;
    int collectedGems = 0;
    int collectedInfLives = 0, collectedInfEventLives = 0;  // seconds

    DESCRIBE(EventCollectedRewards, (), (collectedBoosters, collectedGems, collectedInfLives, collectedInfEventLives))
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

    DESCRIBE(GameEventSaveToken, (), (eventName, eventProgress, upgradesData, eventCounter, eventState, isEventUnlocked, needToShowCompleteWindow,
                                      isUserVisitedEventLocation, collectedRewards))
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

// Live events at the weekend. None takes place yet: the player is never inside one, and nothing is scheduled.
class GameEventsNode : public ProfileNode<GameEventsDataContainer, GameEventsNode> {
public:
    static GameEventsDataContainer GetDefaultData() { return {}; }

    static bool IsInsideEvent() { return false; }
    static bool IsEventRewardTime() { return false; }
    static bool IsLevelsEndedInEvent() { return false; }
    static bool CanShowEventCompleteWindow() { return false; }
    static GameEventSaveToken* CurrentGameEventData();
    static GameEventSaveToken* LastGameEventData();
    static GameEventSaveToken* GetDataForEvent(GameEventName event);
    static DateTime GetEventStartDate() { return {}; }

    static void CheckAfterOffline() {}
    static void CheckForConfigUpdates() {}
    static void CheckForEventsUnlocked() {}
    static void CheckForEventUpgradesConfigUpdate(HotelName, const HotelUpgradesAsset&) {}
    static void CompleteLevel() {}
    static void ClearCameFromLocation() { Data().cameFromLocation = HotelName::None; }
    static void ReturnToMainLocation() {}
    static void LevelUpEventUpgrade(GameEventName, HotelUpgradeType, int /*number*/) {}
};
