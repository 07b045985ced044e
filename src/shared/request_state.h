#pragma once

#include "engine/core/describe.h"

enum class RequestState { Unavailable, Available, InProgress, Expired, Finished, Rewarded, Failed };
DESCRIBE_ENUM(RequestState, Unavailable, Available, InProgress, Expired, Finished, Rewarded, Failed);

// How fast a guest was served, which decides the reward.
enum class RequestSpeed { Perfect, Normal, Bad, Unknown, Custom };
DESCRIBE_ENUM(RequestSpeed, Perfect, Normal, Bad, Unknown, Custom);
