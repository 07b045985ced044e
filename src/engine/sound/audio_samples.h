#pragma once

#include <memory>
#include <string>

struct Mix_Chunk;
typedef struct _Mix_Music Mix_Music;

// What a sound file holds, ready to be mixed. Voices keep it while they play it.
struct AudioSamples {
    float length = 0;  // seconds
    // One of these, or none in a run without sound. A long piece is unpacked while it plays: whole, it takes 13 MB.
    Mix_Chunk* chunk = nullptr;
    Mix_Music* stream = nullptr;

    AudioSamples() = default;
    AudioSamples(const AudioSamples&) = delete;
    AudioSamples& operator=(const AudioSamples&) = delete;
    ~AudioSamples();

    // May run on any thread. None if the file is no sound that we can play.
    static std::shared_ptr<const AudioSamples> Read(const std::string& file, bool decode);

private:
    std::string packed;  // what is streamed
};
