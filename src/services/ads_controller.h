#pragma once

#include <string>

#include "engine/core/bind.h"
#include "services/ad_state.h"

// Rewarded videos.
class IAdsController {
public:
    virtual ~IAdsController() = default;

    virtual bool IsRewardedVideoAvailable() const = 0;
    // Calls back once, whatever happens. The placement names the screen that asks.
    virtual void TryShowRewardedVideo(const std::string& placement, Action<AdState> onVideoFinished) = 0;
};
