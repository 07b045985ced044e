#pragma once

#include <memory>
#include <string>

struct Mix_Chunk;

// What a sound file holds, ready to be mixed. Voices keep it while they play it.
struct AudioSamples {
    float length = 0;            // seconds
    Mix_Chunk* chunk = nullptr;  // none in a run without sound

    AudioSamples() = default;
    AudioSamples(const AudioSamples&) = delete;
    AudioSamples& operator=(const AudioSamples&) = delete;
    ~AudioSamples();

    // May run on any thread. None if the file is no sound that we can play.
    static std::shared_ptr<const AudioSamples> Read(const std::string& file, bool decode);
};
