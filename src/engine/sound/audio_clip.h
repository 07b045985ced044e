#pragma once

#include <memory>
#include <string>

#include "engine/core/asset.h"
#include "engine/core/bind.h"

// A sound that any number of sources can play, such as data/sound/SimpleTap.ogg.
class AudioClip : public Asset {
public:
    float Length() const;  // seconds

    // Reads it on another thread. `done` gets the clip on a later frame, or none where there is no such sound.
    // It stays until it is unloaded.
    static void LoadInBackground(const std::string& path, Action<AudioClip*> done);
    // From now on the clip is gone; whoever plays it right now plays on.
    static void Unload(AudioClip* clip);

private:
    friend class AudioMixer;
    friend struct AudioClips;
    std::shared_ptr<const struct AudioSamples> samples;

    DESCRIBE(AudioClip, (Asset), ())
};
