/*
 * Passes a component's sounds on to AudioMixer, which keeps the voices; the source itself holds
 * only settings and whether its loop should begin again.
 */
#include "engine/sound/audio_source.h"

#include "engine/core/register.h"
#include "engine/sound/audio_mixer.h"

REGISTER(AudioSource);

void AudioSource::Play() {
    Stop();
    if (clip && IsActiveAndEnabled()) AudioMixer::Play(*this, *clip, loop);
}

void AudioSource::PlayOnce(const AudioClip* one) {
    if (one && IsActiveAndEnabled()) AudioMixer::Play(*this, *one, false);
}

void AudioSource::Stop() { AudioMixer::Stop(*this); }
bool AudioSource::IsPlaying() const { return AudioMixer::IsPlaying(*this); }

void AudioSource::SetMuted(bool on) {
    muted = on;
    AudioMixer::UpdateVolumes();
}

void AudioSource::SetVolume(float share) {
    volume = share;
    AudioMixer::UpdateVolumes();
}

void AudioSource::Enabled() {
    if (playsWhenEnabled || goesOn) Play();
}

void AudioSource::Disabled() {
    // Must be asked before Stop, after which nothing plays any more. Enabled reads it to start the
    // loop anew.
    goesOn = loop && IsPlaying();
    Stop();
}

void AudioSource::ApplicationPaused(bool paused) { AudioMixer::Pause(*this, paused); }
