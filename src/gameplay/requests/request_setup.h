#pragma once

#include "engine/core/describe.h"

// A guest's patience, in seconds from the start of the request: served in time until perfectTime, late until
// normalTime, very late until badTime; then the guest gives up.
struct RequestSetup {
    float perfectTime = 0;
    float normalTime = 0;
    float badTime = 0;
    bool unlimited = false;

    DESCRIBE(RequestSetup, (), (perfectTime, normalTime, badTime, unlimited))
};

// Where a request's bubble hangs.
enum class RequestsBubbleAttachTarget { Guest, Service };
DESCRIBE_ENUM(RequestsBubbleAttachTarget, Guest, Service)

// Whose bubbles show a request, if not those of the role that serves it.
enum class RequestsBubbleOverride { None, Pellarin, Hostess };
DESCRIBE_ENUM(RequestsBubbleOverride, None, Pellarin, Hostess)
