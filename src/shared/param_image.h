#pragma once

#include "engine/core/describe.h"

// What a row of numbers in the upgrades window stands for: its picture, and part of its text's key.
enum class ParamImage {
    Gold, Production, Consuming, GoldCheckIn, GoldCheckOut, Patience, Capacity, Storage, GoldBonus, Production_2, ReloadTime, EventGold,
    EventGoldCheckIn, EventGoldCheckOut, EventGoldBonus, Silver, SilverCheckIn, SilverCheckOut, SilverBonus,
};
DESCRIBE_ENUM(ParamImage, Gold, Production, Consuming, GoldCheckIn, GoldCheckOut, Patience, Capacity, Storage, GoldBonus, Production_2, ReloadTime,
              EventGold, EventGoldCheckIn, EventGoldCheckOut, EventGoldBonus, Silver, SilverCheckIn, SilverCheckOut, SilverBonus);
