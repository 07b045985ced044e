#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/sound/audio_clip.h"

// Where sounds come from. It falls silent with its object and when it is disabled; when it is enabled again, a looped
// clip that was playing begins anew.
class AudioSource : public Component {
public:
    Ref<AudioClip> clip;
    bool loop = false;
    std::string group;  // whose volume the mixer applies
    bool playsWhenEnabled = false;

    void Play();                          // its own clip, from the beginning, instead of all that it played
    void PlayOnce(const AudioClip* one);  // over whatever else it plays
    void Stop();
    bool IsPlaying() const;               // its clip or any other sound

    bool IsMuted() const { return muted; }
    void SetMuted(bool on);  // it plays on, unheard
    float Volume() const { return volume; }
    void SetVolume(float share);  // of all that it plays, from 0 to 1

protected:
    void Enabled() override;
    void Disabled() override;
    void ApplicationPaused(bool paused) override;

private:
    float volume = 1;
    bool muted = false;
    bool goesOn = false;  // once it is enabled again

    DESCRIBE(AudioSource, (Component), (clip, loop, volume, group, playsWhenEnabled, muted, Play, Stop, SetMuted))
};
