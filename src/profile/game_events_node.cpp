#include "profile/game_events_node.h"

#include "engine/core/register.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/level_config.h"
#include "framework/time/timer_task.h"

REGISTER(EventCollectedRewards);
REGISTER(GameEventSaveToken);
REGISTER(GameEventsDataContainer);

GameEventSaveToken* GameEventsNode::CurrentGameEventData() { return nullptr; }
GameEventSaveToken* GameEventsNode::LastGameEventData() { return nullptr; }
GameEventSaveToken* GameEventsNode::GetDataForEvent(GameEventName) { return nullptr; }
