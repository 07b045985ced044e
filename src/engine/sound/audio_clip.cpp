/*
 * Turns Ogg files into clips that the mixer can play. The asset loader and the background path
 * both read through AudioSamples::Read and wrap the result in Make. Clips loaded in the background
 * stay in one map, keyed by lower-case path, until Unload or a frame reset removes them. Clips
 * share their samples with the voices, so a sound outlives its clip.
 */
#include "engine/sound/audio_clip.h"

#include <SDL_mixer.h>

#include <cstring>
#include <map>
#include <optional>

#include "engine/base/files.h"
#include "engine/base/jobs.h"
#include "engine/base/log.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/core/text.h"
#include "engine/sound/audio_mixer.h"
#include "engine/sound/audio_samples.h"

REGISTER(AudioClip);

namespace {

// The bytes are taken from the last to the first, so the machine's own byte order does not matter:
// 80 BB 00 00 gives 48000. The caller makes sure that sizeof(Number) bytes are there.
template <class Number>
Number LittleEndian(const char* bytes) {
    Number number = 0;
    for (std::size_t i = sizeof(Number); i > 0; i--) number = static_cast<Number>(number << 8 | static_cast<unsigned char>(bytes[i - 1]));
    return number;
}

// Seconds of an Ogg file: its last page says how many samples there are, its first one how many make a second. Opus
// always counts 48000, and some before the beginning.
float OggLength(const std::string& file) {
    const std::size_t lastPage = file.rfind("OggS");
    // The sample count takes 8 bytes from offset 6, so 14 must be left in the file.
    if (lastPage == std::string::npos || lastPage + 14 > file.size()) return 0;
    auto samples = static_cast<double>(LittleEndian<std::uint64_t>(&file[lastPage + 6]));
    std::uint32_t rate = 0;
    if (const std::size_t vorbis = file.find("\x01vorbis"); vorbis != std::string::npos && vorbis + 16 <= file.size()) {
        rate = LittleEndian<std::uint32_t>(&file[vorbis + 12]);
    } else if (const std::size_t opus = file.find("OpusHead"); opus != std::string::npos && opus + 12 <= file.size()) {
        rate = 48000;
        // With 96312 samples on the last page and 312 to skip, 96000 / 48000 makes 2 seconds.
        samples -= LittleEndian<std::uint16_t>(&file[opus + 10]);
    }
    // Where neither header was found the length is 0, which Read takes as no playable sound.
    return rate == 0 ? 0 : static_cast<float>(samples / rate);
}

}  // namespace

// The clips that were loaded in the background, by path.
struct AudioClips {
    static std::map<std::string, std::unique_ptr<AudioClip>>& All() {
        static std::map<std::string, std::unique_ptr<AudioClip>> all;
        return all;
    }

    static std::unique_ptr<AudioClip> Make(const std::string& file, std::shared_ptr<const AudioSamples> samples) {
        if (!samples) throw DataError(file + ": this is no sound that can be played");
        auto clip = std::make_unique<AudioClip>();
        // Without a slash, npos + 1 is 0 and the whole path is kept.
        clip->name = file.substr(file.rfind('/') + 1);
        clip->name.resize(clip->name.rfind('.'));
        clip->samples = std::move(samples);
        return clip;
    }

    static void Loaded(const std::string& path, const std::string& file, std::shared_ptr<const AudioSamples> samples, const Action<AudioClip*>& done) {
        std::unique_ptr<AudioClip>& clip = All()[path];
        try {
            // Two loads of one path may overlap. The later one keeps the clip that is there, so
            // pointers already given out stay valid. After a failure the empty entry remains, and
            // further requests get null without reading the file again.
            if (!clip) clip = Make(file, std::move(samples));
        } catch (const DataError& error) {
            LogError(error.what());
        }
        done(clip.get());
    }
};

namespace {
[[maybe_unused]] const bool registered = Frame::OnReset([] { AudioClips::All().clear(); }) && Assets::AddLoader(TypeOf<AudioClip>, [](const std::string& file) -> std::unique_ptr<Asset> {
    return AudioClips::Make(file, AudioSamples::Read(file, AudioMixer::IsAudible()));
});
}  // namespace

// The members go after this body, so the packed bytes are still there while the stream that reads
// them is freed.
AudioSamples::~AudioSamples() {
    if (chunk) Mix_FreeChunk(chunk);
    if (stream) Mix_FreeMusic(stream);
}

std::shared_ptr<const AudioSamples> AudioSamples::Read(const std::string& file, bool decode) {
    constexpr float LongestChunk = 10;  // seconds
    std::optional<std::string> bytes = Files::Read(file);
    if (!bytes) return nullptr;
    auto samples = std::make_shared<AudioSamples>();
    samples->length = OggLength(*bytes);
    if (samples->length <= 0) return nullptr;
    if (!decode) return samples;
    if (samples->length > LongestChunk) samples->packed = std::move(*bytes);
    // The reader does not copy, and a stream reads on while it plays. So it must point at the
    // string in its final place, not at one that is moved later.
    const std::string& source = samples->packed.empty() ? *bytes : samples->packed;
    SDL_RWops* const reader = SDL_RWFromConstMem(source.data(), static_cast<int>(source.size()));
    // The 1 hands the reader over to SDL_mixer, which closes it.
    if (samples->packed.empty()) samples->chunk = Mix_LoadWAV_RW(reader, 1);
    else samples->stream = Mix_LoadMUS_RW(reader, 1);
    return samples->chunk || samples->stream ? samples : nullptr;
}

float AudioClip::Length() const { return samples ? samples->length : 0; }

void AudioClip::LoadInBackground(const std::string& path, Action<AudioClip*> done) {
    const std::string key = ToLower(path);
    const std::optional<std::string> file = Resources::Find(path, ".ogg");
    if (!file || AudioClips::All().contains(key)) {
        // Even a known answer comes through a job, never inside this call. The clip is looked up
        // again there, since it may have been unloaded meanwhile.
        Jobs::OnMainThread([key, done = std::move(done)] {
            const auto found = AudioClips::All().find(key);
            done(found == AudioClips::All().end() ? nullptr : found->second.get());
        });
        return;
    }
    const auto samples = std::make_shared<std::shared_ptr<const AudioSamples>>();
    // Both functions hold the same outer pointer: the first fills it, the second reads it.
    // IsAudible is asked here, not on the worker, because its first call may open the sound card.
    Jobs::Run([samples, file = *file, decode = AudioMixer::IsAudible()] { *samples = AudioSamples::Read(file, decode); },
              Bind(nullptr, [=] { AudioClips::Loaded(key, *file, *samples, done); }));
}

void AudioClip::Unload(AudioClip* clip) {
    std::erase_if(AudioClips::All(), [&](const auto& entry) { return entry.second.get() == clip; });
}
