#pragma once

#include "engine/core/describe.h"

// Each hotel is played through once in each.
enum class LevelDifficulty { Starting, Normal, Hard };
DESCRIBE_ENUM(LevelDifficulty, Starting, Normal, Hard);
