/*
 * Answers questions about live events from their table: an event's row, its chapters and levels,
 * and how far a position has got. The lookups start from GetEventConfig, and its null becomes
 * null, zero or a default position further on, so an unknown event leaves only a log line.
 * GetVisitedEvent and FindLevelInfo take the event from the save, the others from the caller.
 */
#include "framework/config/game_events_config.h"

#include "engine/base/log.h"
#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "framework/config/rows.h"
#include "profile/game_events_node.h"

REGISTER(GameEventsConfig::EventConfig);
REGISTER(GameEventsConfig::EventRewardsSettings);
REGISTER(GameEventsConfig);
REGISTER(GameEventsConfigManager);

GameEventsConfig::EventConfig* GameEventsConfigManager::GetEventConfig(GameEventName name) const {
    GameEventsConfig::EventConfig* event = FindRow(_localInstance->EventsConfig, &GameEventsConfig::EventConfig::EventName, name);
    if (!event) LogInfo("No config for event with name " + EnumName(name));
    return event;
}

GameEventsConfig::EventConfig* GameEventsConfigManager::GetVisitedEvent() const {
    // The saved name alone doesn't tell whether the player is inside an event, so that is asked
    // first.
    return GameEventsNode::IsInsideEvent() ? GetEventConfig(GameEventsNode::Data().lastActiveEventName) : nullptr;
}

LevelSettings* GameEventsConfigManager::FindLevelInfo(const GameProgressStats& level) const {
    ChapterSettings* chapter = FindChapterInfo(GameEventsNode::Data().lastActiveEventName, level);
    return chapter ? At(chapter->Levels, level.LevelInChapter) : nullptr;
}

ChapterSettings* GameEventsConfigManager::FindChapterInfo(GameEventName name, const GameProgressStats& level) const {
    GameEventsConfig::EventConfig* event = GetEventConfig(name);
    return event ? At(event->EventChapters, level.ChapterNumber) : nullptr;
}

int GameEventsConfigManager::GetLevelCountInEvent(GameEventName name) const {
    const GameEventsConfig::EventConfig* event = GetEventConfig(name);
    return event ? LevelCount(event->EventChapters) : 0;
}

int GameEventsConfigManager::GetAmountOfLevelInEvent(GameEventName name, const GameProgressStats& progress) const {
    const GameEventsConfig::EventConfig* event = GetEventConfig(name);
    // With 10 levels in chapter 0 and 12 in chapter 1, level 3 of chapter 2 gives 3 + 22 = 25. For
    // an unknown event only the level's own index is left.
    return progress.LevelInChapter + (event ? LevelCount(event->EventChapters, progress.ChapterNumber) : 0);
}

GameProgressStats GameEventsConfigManager::GetLastLevelInEvent(GameEventName name) const {
    const GameEventsConfig::EventConfig* event = GetEventConfig(name);
    // An unknown event and one without chapters both give the default position.
    if (!event || event->EventChapters.empty()) return {};
    // Positions count from 0: with three chapters, the last of 8 levels, the result is chapter 2,
    // level 7.
    const int chapter = static_cast<int>(event->EventChapters.size()) - 1;
    return {0, LevelDifficulty::Starting, chapter, static_cast<int>(event->EventChapters.back().Levels.size()) - 1, 0};
}
