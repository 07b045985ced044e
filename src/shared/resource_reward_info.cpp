/*
 * Registers ResourceRewardInfo, whose fields are described in its header, with the engine.
 */
#include "shared/resource_reward_info.h"

#include "engine/core/register.h"

REGISTER(ResourceRewardInfo);
