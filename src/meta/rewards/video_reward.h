#pragma once

#include <string>
#include <type_traits>

#include "services/max_controller.h"

// Asks for a video for which a window gives something. The player may have closed the window before the video began: what
// was earned is given all the same, without it.
template <class Window>
void WatchForReward(Window& window, const std::string& placement, std::type_identity_t<void (*)(Window&)> give, void (*giveWithout)()) {
    MaxController& videos = MaxController::Instance();
    if (!videos.IsRewardedVideoAvailable()) return;
    videos.TryShowRewardedVideo(placement, Bind(nullptr, [window = Ref(&window), give, giveWithout](AdState state) {
        if (state != AdState::RewardReceived) return;
        if (window && !window->IsLeaving()) give(*window);
        else giveWithout();
    }));
}
