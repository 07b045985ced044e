#pragma once

#include "gameplay/requests/request.h"

// A guest wants a room, or pays and leaves.
class CheckInRequest : public GuestBehavioralRequest {
public:
    bool moveOut = false;  // it pays
};
