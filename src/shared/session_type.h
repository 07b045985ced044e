#pragma once

#include "engine/core/describe.h"

// What is being played: the hotels' own levels or a live event's.
enum class SessionType { Main, Event };
DESCRIBE_ENUM(SessionType, Main, Event);
