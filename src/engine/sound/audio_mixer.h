#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/ref.h"

class AudioClip;
class AudioSource;

// One sound that is being played.
struct Voice {
    std::string clip;
    Ref<AudioSource> source;
    bool looped = false;
    float volume = 1;  // of its group, 0 while its source is muted
};

// Mixes everything that sounds. Without a sound card, or in a headless run, voices last as long as they would.
class AudioMixer {
public:
    // A group's volume in decibels: 0 is full, -80 silence.
    static void SetVolume(const std::string& group, float decibels);
    static float Volume(const std::string& group);

    static std::vector<Voice> Voices();

private:
    friend class AudioSource;
    static void Play(AudioSource& source, AudioClip& clip, bool loop);
    static void Stop(const AudioSource& source);
    static bool IsPlaying(const AudioSource& source);
    static void UpdateVolumes();
};
