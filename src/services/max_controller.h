#pragma once

#include "services/ads_controller.h"

// The service that shows the videos, and the player's consent to it. It isn't connected yet: there is never a video.
class MaxController : public IAdsController {
public:
    static MaxController& Instance();

    bool IsRewardedVideoAvailable() const override { return false; }
    void TryShowRewardedVideo(const std::string&, Action<AdState> onVideoFinished) override { onVideoFinished(AdState::AdNotAvailable); }

    // Consent that was given earlier counts as given now; otherwise the player is asked.
    void CheckConsent();
    void OnGdprAgreed();
};
