#pragma once

#include <string>
#include <vector>

#include "engine/core/callbacks.h"
#include "engine/core/ref.h"

class AudioClip;
class AudioSource;

// One sound that is being played.
struct Voice {
    std::string clip;
    Ref<AudioSource> source;
    bool looped = false;
    float volume = 1;  // 0 while its source is muted or its group silent
};

// Mixes everything that sounds. Without a sound card, and in headless runs, voices last as long as they would.
class AudioMixer {
public:
    // The volume of all sources of a group in decibels: 0 is full, -80 silence.
    static void SetVolume(const std::string& group, float decibels);
    static float GetVolume(const std::string& group);

    static std::vector<Voice> Voices();
    static Callbacks<const Voice&>& Starting();  // with each sound that begins

    // Is there anything that can be heard? Opens the sound card when it is asked for the first time.
    static bool IsAudible();

private:
    friend class AudioSource;
    static void Play(AudioSource& source, const AudioClip& clip, bool loop);
    static void Stop(const AudioSource& source);
    static bool IsPlaying(const AudioSource& source);
    static void UpdateVolumes();
    static void Pause(const AudioSource& source, bool paused);  // while the device has put the game aside
};
