/*
 * Starts a sound through SoundFXController, with the component itself as loop key; Stop therefore
 * ends its loop, not a one-shot.
 */
#include "framework/services/scene_sound.h"

#include "engine/core/register.h"
#include "framework/services/sound_fx_controller.h"

REGISTER(SceneSound);

void SceneSound::Play() {
    if (isLooped) SoundFXController::StartLoop(sound, this);
    else SoundFXController::Play(sound);
}

void SceneSound::Enabled() {
    if (playsWhenEnabled) Play();
}

void SceneSound::Stop() { SoundFXController::StopLoop(this); }
