#pragma once

#include "engine/core/describe.h"

// The roles of the staff: the waiter, whom players know as Veruvo; Wendy at the desk; the player's own figure.
// All: every role, in tables that hold something per role.
enum class HotelPosition { All = -1, Pellarin, Hostess, Player };
DESCRIBE_ENUM(HotelPosition, All, Pellarin, Hostess, Player);
