/*
 * A window that holds a video request until it can be met. It listens to the timers from Start to
 * Destroyed.
 */
#pragma once

#include <string>

#include "engine/core/bind.h"
#include "framework/windows/base_window.h"
#include "services/ad_state.h"

// Waits until there is a video, and shows it.
class AdLoadingWindow : public BaseWindow {
public:
    void InitAdAction(std::string videoId, Action<AdState> onVideoFinished);

protected:
    void Start() override;
    void Destroyed() override;

private:
    void OnTimerUpdated();

    std::string _videoId;
    // Handed on with the video; this window never calls it itself.
    Action<AdState> _onAdReady;

    DESCRIBE(AdLoadingWindow, (BaseWindow), ())
};
