#pragma once

#include "engine/core/describe.h"
#include "shared/resource_type.h"

// So much of one resource: a price, or a reward.
struct ResourceRewardInfo {
    ResourceType Type = ResourceType::Gold;
    int Value = 0;

    bool operator==(const ResourceRewardInfo&) const = default;

    DESCRIBE(ResourceRewardInfo, (), (Type, Value))
};
