#pragma once

#include "engine/core/describe.h"

// Where a character can wear an item.
enum class ClothPointType { EarLeft, EarRight, Backpack, Gun, AddGun };
DESCRIBE_ENUM(ClothPointType, EarLeft, EarRight, Backpack, Gun, AddGun);
