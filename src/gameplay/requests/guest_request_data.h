#pragma once

#include <vector>

#include "engine/core/describe.h"
#include "engine/core/ref.h"

class RequestConfig;

// One request that the level deals to a guest, and the kinds that may come on top of it.
struct GuestRequestData {
    Ref<RequestConfig> Request;
    std::vector<Ref<RequestConfig>> AdditionalRequests;

    bool operator==(const GuestRequestData&) const = default;

    DESCRIBE(GuestRequestData, (), (Request, AdditionalRequests))
};

using GuestRequests = std::vector<GuestRequestData>;
