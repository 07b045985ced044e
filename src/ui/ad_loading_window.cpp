/*
 * Polls for a rewarded video on each timer update. Once one is available, it is started with the
 * id and callback from InitAdAction, and the window closes. InitAdAction therefore has to be
 * called before the first update that finds a video.
 */
#include "ui/ad_loading_window.h"

#include "engine/core/register.h"
#include "engine/ui/button.h"
#include "framework/time/timers_manager.h"
#include "framework/windows/window_state_controller.h"
#include "services/max_controller.h"

REGISTER(AdLoadingWindow);

void AdLoadingWindow::InitAdAction(std::string videoId, Action<AdState> onVideoFinished) {
    _videoId = std::move(videoId);
    _onAdReady = std::move(onVideoFinished);
}

void AdLoadingWindow::Start() {
    if (TimersManager* timers = TimersManager::Instance()) timers->OnTimerUpdated.Add(Bind<&AdLoadingWindow::OnTimerUpdated>(this));
}

void AdLoadingWindow::Destroyed() {
    if (TimersManager* timers = TimersManager::Instance()) timers->OnTimerUpdated.Remove(Bind<&AdLoadingWindow::OnTimerUpdated>(this));
}

void AdLoadingWindow::OnTimerUpdated() {
    // While the window is leaving, updates still arrive; without this check a second video could
    // be started.
    if (IsLeaving() || !MaxController::Instance().IsRewardedVideoAvailable()) return;
    MaxController::Instance().TryShowRewardedVideo(_videoId, _onAdReady);
    GetComponent<WindowStateController>()->ForcedHide();
}
