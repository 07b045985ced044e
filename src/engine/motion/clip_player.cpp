/*
 * Plays clips of an AnimatorController on its own object through a single ClipRun, with a queue of
 * names to follow. `playing` decides whether Advance does anything; it is cleared when an unlooped
 * clip ends, and the queue then supplies the next one. Queued names are looked up when their turn
 * comes, and those not found are passed over.
 */
#include "engine/motion/clip_player.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/motion/animator_controller.h"

REGISTER(ClipPlayer);

const Clip* ClipPlayer::Find(std::string_view name) const {
    if (!clips) return nullptr;
    if (name.empty()) return clips->clips.empty() ? nullptr : &clips->clips[0];
    return clips->FindClip(name);
}

float ClipPlayer::Length(std::string_view name) const {
    const Clip* found = Find(name);
    return found ? found->length : 0;
}

void ClipPlayer::StartClip(const Clip& next) {
    playing = true;
    run.Start(&next, Object(), wrap == Wrap::AsClip ? next.loop : wrap == Wrap::Loop);
}

void ClipPlayer::PlayNow(const Clip* next) {
    if (!next || !IsActiveAndEnabled()) return;
    queue.clear();
    StartClip(*next);
}

void ClipPlayer::Queue(const std::string& name) {
    if (playing) queue.push_back(name);
    else Play(name);
}

void ClipPlayer::Stop() {
    playing = false;
    queue.clear();
}

void ClipPlayer::Sample(const std::string& name, float time) {
    const Clip* found = Find(name);
    if (!found) return;
    Stop();
    run.Start(found, Object());
    run.JumpTo(time);
}

void ClipPlayer::Enabled() {
    Animated::Enabled();
    if (playsWhenEnabled) Play();
}

void ClipPlayer::Disabled() {
    Animated::Disabled();
    Stop();
}

void ClipPlayer::Advance(float seconds) {
    if (!playing) return;
    const Clip* mine = run.GetClip();
    const bool looped = wrap == Wrap::AsClip ? mine->loop : wrap == Wrap::Loop;
    run.Advance(seconds * speed);
    // A call made during the step may have stopped the player or started another clip; the queue
    // must then be left alone. A looped clip doesn't end, so what is queued behind it waits.
    if (!playing || run.GetClip() != mine || looped || run.Time() < run.Length()) return;
    playing = false;
    while (!playing && !queue.empty()) {
        const Clip* next = Find(queue.front());
        queue.pop_front();
        if (next) StartClip(*next);
    }
}
