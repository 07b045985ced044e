#pragma once

#include "engine/core/describe.h"

// The colour of a room, and the one that a guest wishes. Colorless: no wish.
enum class GuestRoomType { Colorless, Blue, Red, Yellow, VIP = 10 };
DESCRIBE_ENUM(GuestRoomType, Colorless, Blue, Red, Yellow, VIP);

enum class GuestRoomCapacity { Single, Couple };
DESCRIBE_ENUM(GuestRoomCapacity, Single, Couple);
