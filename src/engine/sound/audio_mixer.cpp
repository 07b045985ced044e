/*
 * Keeps one list of voices for everything that sounds and gives them SDL_mixer channels. Play adds
 * a voice, Stop and DropEnded take voices out, and UpdateVolumes works out their loudness anew
 * from share, source and group. Without a sound card the samples hold neither chunk nor stream;
 * such a voice has no open channel and ends by the clock.
 */
#include "engine/sound/audio_mixer.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/sound/audio_clip.h"
#include "engine/sound/audio_samples.h"
#include "engine/sound/audio_source.h"

namespace {

constexpr int MostVoices = 48;
constexpr float Silence = -80;  // decibels

// Where a voice is mixed. There is one place for what is unpacked while it plays: the next such piece takes it over.
class Channel {
public:
    bool IsOpen() const { return number != None; }
    bool IsStream() const { return number == Stream; }
    bool IsPlaying() const { return IsStream() ? Mix_PlayingMusic() : Mix_Playing(number); }

    void Play(const AudioSamples& samples, bool loop) {
        // The two calls count differently: music plays once with 1, a chunk with 0. With -1 both
        // go on for ever.
        if (samples.stream) number = Mix_PlayMusic(samples.stream, loop ? -1 : 1) == 0 ? Stream : None;
        else number = Mix_PlayChannel(-1, samples.chunk, loop ? -1 : 0);
    }
    // This, Pause and Stop need an open channel: SDL_mixer takes -1, the value of None, for all
    // channels at once.
    void SetVolume(int volume) const {
        if (IsStream()) Mix_VolumeMusic(volume);
        else Mix_Volume(number, volume);
    }
    void Pause(bool paused) const {
        if (IsStream()) paused ? Mix_PauseMusic() : Mix_ResumeMusic();
        else paused ? Mix_Pause(number) : Mix_Resume(number);
    }
    void Stop() const {
        constexpr int Release = 40;  // milliseconds: a wave that is cut off clicks
        // A paused channel is not mixed, so a fade on it would never finish; it is halted at once.
        if (IsStream()) Mix_HaltMusic();
        else if (Mix_Paused(number) || !Mix_FadeOutChannel(number, Release)) Mix_HaltChannel(number);  // nobody hears it
    }

private:
    // Real channels count from 0. None equals what Mix_PlayChannel returns when it fails, so a
    // failed start leaves the channel closed.
    static constexpr int None = -1, Stream = -2;
    int number = None;
};

struct Sounding : Voice {
    std::shared_ptr<const AudioSamples> samples;
    double begin = 0, end = 0;  // by the real clock
    float share = 1;
    Channel channel;

    // An open channel is asked itself. Otherwise a clip of 2.5 seconds begun at 10 is over at
    // 12.5, and a looped one lasts until it is stopped.
    bool IsOver() const { return channel.IsOpen() ? !channel.IsPlaying() : !looped && Clock::Real() >= end; }
};

std::vector<Sounding>& AllVoices() {
    static std::vector<Sounding> voices;
    return voices;
}
std::map<std::string, float>& Volumes() {
    static std::map<std::string, float> decibels;
    return decibels;
}

void Silently(Sounding& voice) {
    if (voice.channel.IsOpen()) voice.channel.Stop();
}

// Equal sounds that begin together are one to the ear, only louder. So the later ones are softer.
float ShareOf(const std::string& clip) {
    constexpr double Together = 0.025;  // seconds
    const auto isEqual = [&](const Sounding& other) { return other.clip == clip && Clock::Real() - other.begin < Together; };
    // The new voice is not in the list yet, hence the 1. The first gets 1, the second 1/4, the
    // third 1/9, so three together reach about 1.36 instead of 3.
    const auto place = static_cast<float>(1 + std::ranges::count_if(AllVoices(), isEqual));
    return 1 / (place * place);
}

void DropEnded() {
    std::erase_if(AllVoices(), [](const Sounding& voice) { return voice.IsOver(); });
}

bool OpenSoundCard() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 || Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) != 0) {
        LogInfo(std::string("No sound: ") + SDL_GetError());
        return false;
    }
    Mix_Init(MIX_INIT_OGG | MIX_INIT_OPUS);  // before workers need it
    Mix_AllocateChannels(MostVoices);
    return true;
}

[[maybe_unused]] const bool registered = Frame::At(Phase::Answers, DropEnded) && Frame::OnReset([] {
    // Clearing the list does not stop the channels by itself, so they are silenced first.
    for (Sounding& voice : AllVoices()) Silently(voice);
    AllVoices().clear();
    Volumes().clear();
});

}  // namespace

bool AudioMixer::IsAudible() {
    if (Application::IsHeadless()) return false;
    // Tried once only: after a failure the answer stays false for the whole run.
    static const bool open = OpenSoundCard();
    return open;
}

void AudioMixer::SetVolume(const std::string& group, float decibels) {
    Volumes()[group] = decibels;
    UpdateVolumes();
}

float AudioMixer::GetVolume(const std::string& group) {
    const auto found = Volumes().find(group);
    return found == Volumes().end() ? 0 : found->second;
}

std::vector<Voice> AudioMixer::Voices() {
    DropEnded();
    // Cuts each entry down to its Voice part. The caller gets copies, which later changes to the
    // list do not touch.
    return {AllVoices().begin(), AllVoices().end()};
}

Callbacks<const Voice&>& AudioMixer::Starting() {
    static Callbacks<const Voice&> callbacks;
    [[maybe_unused]] static const bool resets = Frame::OnReset([] { callbacks.RemoveAll(); });
    return callbacks;
}

// The clip must have samples, as those built by Make do.
void AudioMixer::Play(AudioSource& source, const AudioClip& clip, bool loop) {
    DropEnded();
    Sounding voice;
    voice.clip = clip.Name();
    voice.source = &source;
    voice.looped = loop;
    voice.samples = clip.samples;
    voice.begin = Clock::Real();
    voice.end = voice.begin + clip.Length();
    voice.share = ShareOf(voice.clip);
    // New music replaces the old in SDL_mixer. The old voice has to go too, or it would take the
    // new piece for its own and seem to play on.
    if (clip.samples->stream) std::erase_if(AllVoices(), [](const Sounding& other) { return other.channel.IsStream(); });
    if (clip.samples->stream || clip.samples->chunk) {
        voice.channel.Play(*clip.samples, loop);
        // No channel was free: the voice is not listed and Starting is not called.
        if (!voice.channel.IsOpen()) return;  // more sounds at once than anybody can tell apart
    }
    AllVoices().push_back(std::move(voice));
    UpdateVolumes();
    // Listeners get a copy, with its volume already set, because they may start or stop sounds and
    // so move the list's entries.
    Starting()(Voice(AllVoices().back()));
}

void AudioMixer::Stop(const AudioSource& source) {
    std::erase_if(AllVoices(), [&](Sounding& voice) {
        if (voice.source.Id() != source.Id()) return false;
        Silently(voice);
        return true;
    });
}

bool AudioMixer::IsPlaying(const AudioSource& source) {
    DropEnded();
    for (const Sounding& voice : AllVoices())
        if (voice.source.Id() == source.Id()) return true;
    return false;
}

void AudioMixer::UpdateVolumes() {
    for (Sounding& voice : AllVoices()) {
        // A voice whose source is gone keeps the volume it had.
        if (!voice.source) continue;
        const float decibels = GetVolume(voice.source->group);
        // Every 20 decibels are a factor of ten. With a share of 1/4, a source at 0.8 and a group
        // at -20, the volume is 0.25 * 0.8 * 0.1 = 0.02; of 128 steps that is 2.56, rounded to 3.
        voice.volume = voice.source->IsMuted() || decibels <= Silence ? 0 : voice.share * voice.source->Volume() * std::pow(10.0f, decibels / 20);
        if (voice.channel.IsOpen()) voice.channel.SetVolume(static_cast<int>(std::lround(voice.volume * MIX_MAX_VOLUME)));
    }
}

void AudioMixer::Pause(const AudioSource& source, bool paused) {
    for (const Sounding& voice : AllVoices()) {
        // SDL_mixer still counts a paused sound as playing, so DropEnded does not remove it.
        if (voice.channel.IsOpen() && voice.source.Id() == source.Id()) voice.channel.Pause(paused);
    }
}
