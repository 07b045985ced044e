#pragma once

#include "engine/core/describe.h"

// How a rewarded video ended. Only RewardReceived grants anything.
enum class AdState { AdNotAvailable, RewardReceived, RewardDeclined };
DESCRIBE_ENUM(AdState, AdNotAvailable, RewardReceived, RewardDeclined);
