/*
 * Defines the kinds of change that BuffData::Type chooses from.
 */
#pragma once

#include "engine/core/describe.h"

// What the buff of a skin changes.
enum class BuffType {
    WaitTime, WalkSpeed, ServiceGold, ServiceGoldCheckIn, ServiceGoldCheckOut, GeneratorProductionTime,
    GeneratorItemConsumingTime, ServicePatienceTime, ItemGold, ServiceOperationTime,
};
// The values are listed a second time here, so a new one has to be added in both places.
DESCRIBE_ENUM(BuffType, WaitTime, WalkSpeed, ServiceGold, ServiceGoldCheckIn, ServiceGoldCheckOut, GeneratorProductionTime,
              GeneratorItemConsumingTime, ServicePatienceTime, ItemGold, ServiceOperationTime);
