#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/sound/audio_clip.h"

// Where sounds come from. It falls silent with its object, or when it is disabled; enabled again, its own clip
// begins anew if it was playing.
class AudioSource : public Component {
public:
    Ref<AudioClip> clip;
    bool loop = false;
    std::string group;  // of the mixer, whose volume counts for all its sources
    bool playsWhenEnabled = false;

    void Play();                   // its own clip, from the beginning
    void PlayOnce(AudioClip* one);  // over whatever else it plays
    void Stop();                   // everything
    bool IsPlaying() const;        // the clip or any other sound

    bool IsMuted() const { return muted; }
    void SetMuted(bool on);        // plays on, unheard

protected:
    void Enabled() override;
    void Disabled() override;
    void Destroyed() override;

private:
    bool muted = false;
    bool wasPlaying = false;

    DESCRIBE(AudioSource, (Component), (clip, loop, group, playsWhenEnabled, muted, Play, Stop, SetMuted))
};
