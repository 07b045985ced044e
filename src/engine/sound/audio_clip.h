#pragma once

#include <memory>
#include <string>

#include "engine/core/asset.h"
#include "engine/core/bind.h"

// A sound, read once and played by any number of sources: data/sound/NAME.ogg.
class AudioClip : public Asset {
public:
    float Length() const;  // seconds

    // Reads it in the background. `done` gets the clip, or none where there is no such sound, on a later frame.
    static void LoadInBackground(const std::string& path, Action<AudioClip*> done);
    // Forgets the clip; whoever plays it right now plays on.
    static void Unload(AudioClip* clip);

private:
    friend class AudioMixer;
    friend class AudioSource;
    std::shared_ptr<const struct AudioSamples> samples;

    DESCRIBE(AudioClip, (Asset), ())
};
