#pragma once

#include "engine/core/describe.h"

// Things that help just by standing in the hotel.
enum class PassivesType { None, Clock };
DESCRIBE_ENUM(PassivesType, None, Clock);
