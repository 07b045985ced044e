#include "framework/config/game_events_config.h"

#include "engine/core/register.h"

REGISTER(GameEventsConfig::EventConfig);
REGISTER(GameEventsConfig::EventRewardsSettings);
REGISTER(GameEventsConfig);
REGISTER(GameEventsConfigManager);
