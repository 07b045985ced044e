#pragma once

#include "engine/core/open_enum.h"

// The live events by name.
enum class GameEventName { Error = -1, None, FirstEvent, SecondEvent };
DESCRIBE_OPEN_ENUM(GameEventName, Error, None, FirstEvent, SecondEvent);

// Whether a live event takes place in a hotel that the player knows.
enum class GameEventType { ReturnToOld, TravelToNew };
DESCRIBE_ENUM(GameEventType, ReturnToOld, TravelToNew);

// How far a live event has come.
enum class EventState { Inactive, Pending, Preparing, InProgress, Completed };
DESCRIBE_ENUM(EventState, Inactive, Pending, Preparing, InProgress, Completed);
