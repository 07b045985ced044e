/*
 * Runs one timed piece of work with an optional clip beside it, then puts the clip back to its
 * first frame. Run() ends in Stop(), which can also be called from outside to break the work off.
 */
#include "stations/items/clip_production.h"

#include "engine/core/scene_object.h"
#include "engine/motion/clip_player.h"
#include "gameplay/operation/perform_timer.h"

Routine ClipProduction::Run(Ref<ClipPlayer> newClip, Ref<PerformTimer> ring, float seconds) {
    clip = newClip;
    wasHidden = clip && !clip->Object().IsActiveSelf();
    if (clip) {
        clip->Object().SetActive(true);
        // The clip is stretched to fill the time: 3 seconds of clip over 6 seconds of work play at
        // speed 0.5.
        if (clip->wrap == ClipPlayer::Wrap::AsClip && seconds > 0) clip->speed = clip->Length() / seconds;
        clip->Play();
    }
    if (clip && clip->wrap == ClipPlayer::Wrap::Once && seconds < 0) {
        co_await Until([this] { return !clip || !clip->IsPlaying(); });
    } else {
        co_await countdown.Run(ring, seconds);
    }
    Stop();
}

void ClipProduction::Stop() {
    countdown.Stop();
    if (!clip) return;
    clip->Stop();
    // Rewound before it may be hidden, so that it shows its first frame when it next appears.
    clip->Sample(clip->clip, 0);
    if (wasHidden) clip->Object().SetActive(false);
    clip = nullptr;
}
