#pragma once

#include "framework/core/dont_destroy_singleton.h"
#include "platform/ad_service.h"
#include "services/ads_controller.h"
#include "services/device_funnel.h"

struct BehaviorsInitializedEvent;

// Rewarded videos, and the player's consent to what they need. One video is always kept ready.
class MaxController : public DontDestroySingleton<MaxController>, public IAdsController, public AdListener {
public:
    // Made here where a scene runs without the boot scene before it.
    static MaxController& Instance();

    bool IsRewardedVideoAvailable() const override;
    void TryShowRewardedVideo(const std::string& videoId, Action<AdState> onVideoFinished) override;

    // Consent that was given earlier counts as given now; otherwise the player is asked.
    void CheckConsent();
    void OnGdprAgreed();

    void SetDefaultMaxSettings();

protected:
    void Start() override;

private:
    void OnBehaviorsInitialized(const BehaviorsInitializedEvent& event);
    void LoadVideo();
    void InitializeSegmentation();
    void SetNewRewardedUnitId(const std::string& newRewardedId);
    void SetAdUnitsWithMediationScript();
    Routine TryToLoadVideo();
    void Answer(AdState state);
    static void SendRewardFinishedEvent(const std::string& videoId);

    void OnSdkInitialized() override;
    void OnRewardedLoaded() override {}
    void OnRewardedLoadFailed(int errorCode) override;
    void OnRewardedAdDisplayed() override;
    void OnRewardedAdFailed(int errorCode) override;
    void OnRewardedAdRewarded(const std::string& reward) override;
    void OnRewardedAdDismissed() override;

    std::string _rewardedAdUnitId;  // none until the service is ready
    std::unique_ptr<Segmentation> _segmentation;
    bool _newAdUnit = false;  // the service has chosen one for this device
    RoutineHandle _retry;

    // The video that the player has asked for.
    std::string _videoId;
    Action<AdState> _onRewardedAdFinished;  // none once it was answered
    double _requested = 0;                  // in seconds of game time

    DESCRIBE(MaxController, (Component), ())
};
