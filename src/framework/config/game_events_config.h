#pragma once

#include <vector>

#include "framework/config/config.h"
#include "framework/config/sheet_singleton.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/level_config.h"
#include "framework/services/sound_type.h"
#include "shared/game_event_type.h"

// The live events: when they take place and what is played in them.
struct GameEventsConfig : Config {
    struct EventConfig {
        GameEventName EventName = GameEventName::None;
        HotelName EventLocation = HotelName::WestRoad;
        GameEventType EventType = GameEventType::ReturnToOld;
        SoundType Music = SoundType::Unknown;  // in place of the hotel's own
        AtLevelData minLevelToStart, maxLevelToStart;  // of the main game
        bool IsRepeatable = false;
        float EventGoldConvertCoeff = 0;  // gold for each event gold when the event ends
        int AdditionalCoinsPerGoal = 20;
        int PerfectTimePercentBaseGold = 0, NormalTimePercentBaseGold = 10, BadTimePercentBaseGold = 20;
        int LikeGoldMultiply = 1, StarGoldMultiply = 4, ColorRoomMultiply = 4;
        std::vector<ChapterSettings> EventChapters;
        std::vector<BoosterType> PreboostersSet, LevelBoosters;

        DESCRIBE(EventConfig, (), (EventName, EventLocation, EventType, Music, minLevelToStart, maxLevelToStart, IsRepeatable, EventGoldConvertCoeff,
                                   AdditionalCoinsPerGoal, PerfectTimePercentBaseGold, NormalTimePercentBaseGold, BadTimePercentBaseGold, LikeGoldMultiply,
                                   StarGoldMultiply, ColorRoomMultiply, EventChapters, PreboostersSet, LevelBoosters))
    };

    struct EventRewardsSettings : GiftSettings {
        int rewardImageIndex = 0, boxOpenImageIndex = 0;
        DESCRIBE(EventRewardsSettings, (GiftSettings), (rewardImageIndex, boxOpenImageIndex))
    };

    int EventMaxLives = 0;
    int EventLiveRestoreSeconds = 0;
    int LivePrice = 300;  // gems for one event life
    int LiveRestoreAmount = 1;
    std::vector<GameEventName> EventsOrderPool;
    int eventPreparationTimeHours = 0;
    int eventStartDay = 0, eventStartHours = 0;  // the day of the week, from Sunday 0
    int eventEndDay = 0, eventEndHours = 0;
    std::vector<EventConfig> EventsConfig;

    DESCRIBE(GameEventsConfig, (Config), (EventMaxLives, EventLiveRestoreSeconds, LivePrice, LiveRestoreAmount, EventsOrderPool, eventPreparationTimeHours,
                                          eventStartDay, eventStartHours, eventEndDay, eventEndHours, EventsConfig))
};

class GameEventsConfigManager : public SheetSingleton<GameEventsConfig, GameEventsConfigManager> {
public:
    GameEventsConfig::EventConfig* GetEventConfig(GameEventName name) const;
    GameEventsConfig::EventConfig* GetVisitedEvent() const;  // in which the player is now, or none

    // A level of the event that was played last; none where the position names no level.
    LevelSettings* FindLevelInfo(const GameProgressStats& level) const;
    ChapterSettings* FindChapterInfo(GameEventName event, const GameProgressStats& level) const;

    int GetLevelCountInEvent(GameEventName event) const;
    // How many levels come before the position.
    int GetAmountOfLevelInEvent(GameEventName event, const GameProgressStats& progress) const;
    // The last level itself, not the place after it.
    GameProgressStats GetLastLevelInEvent(GameEventName event) const;

private:
    DESCRIBE(GameEventsConfigManager, (SheetParserContainer), (_localInstance))
};
