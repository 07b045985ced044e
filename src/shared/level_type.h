/*
 * Tells normal, tutorial and event levels apart, with described names.
 */
#pragma once

#include "engine/core/describe.h"

enum class LevelType { Normal, Tutor, Event };
DESCRIBE_ENUM(LevelType, Normal, Tutor, Event);
