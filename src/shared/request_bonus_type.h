#pragma once

#include "engine/core/describe.h"

// What a finished request brings for the level's goals.
enum class RequestBonusType { Gold, Likes, Stars, CheckedIn, CheckedInColor };
DESCRIBE_ENUM(RequestBonusType, Gold, Likes, Stars, CheckedIn, CheckedInColor);
