/*
 * Names the states of a skin's condition and the ways of obtaining a skin; each value is repeated
 * in its DESCRIBE_ENUM list.
 */
#pragma once

#include "engine/core/describe.h"

enum class SkinConditionType { Locked, CanBuy, Unlocked };
DESCRIBE_ENUM(SkinConditionType, Locked, CanBuy, Unlocked);

// How a character's skin is obtained.
enum class SkinObtainWayType {
    None, BuyForGold, BuyForGems, BuyForReal, BuyOffer, WinLevel, UnlockLocation, DailyLogin, LevelsCompleted, CompleteEvent,
};
DESCRIBE_ENUM(SkinObtainWayType, None, BuyForGold, BuyForGems, BuyForReal, BuyOffer, WinLevel, UnlockLocation, DailyLogin, LevelsCompleted,
              CompleteEvent);
