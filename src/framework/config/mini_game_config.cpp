/*
 * Registers the mini game's config, its nested types and the base it is described with.
 */
#include "framework/config/mini_game_config.h"

#include "engine/core/register.h"

REGISTER(AbstractGameConfig);
REGISTER(MiniGameConfig::GameRewardInfo);
REGISTER(MiniGameConfig::LocationGameRewardInfo);
REGISTER(MiniGameConfig::SpecialRewardSetup);
REGISTER(MiniGameConfig);
