#pragma once

#include "engine/core/json.h"

// What the recommendation service and the tracker hear of the player. What this device can't say is null.
class MyTrackerStats {
public:
    static Json GetStats();
};
