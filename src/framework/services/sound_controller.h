#pragma once

#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/sound/audio_source.h"
#include "framework/core/dont_destroy_singleton.h"
#include "framework/services/audio_config.h"
#include "framework/services/sound_type.h"

// Plays everything that sounds: effects, one music, and loops that a caller starts and stops by a key. The first use of
// a sound is late by the time that its file takes to load. Game code calls SoundFXController.
class SoundController : public DontDestroySingleton<SoundController> {
public:
    Ref<::AudioSource> AudioSource;       // of effects; loops share its mixer group
    Ref<::AudioSource> MusicAudioSource;

    void Play(SoundType sound, int variant = AudioConfigManager::AnyVariant);

    // Music that is playing goes on; another one begins once it has loaded.
    void PlayMusic(SoundType music);
    static void StartMusic();  // of the current scene

    // None, and no change, without a key or if its loop is running.
    ::AudioSource* Loop(SoundType sound, const Tracked* loopKey);
    void EndlessSound(SoundType sound, const Tracked* loopKey, SceneObject* source);
    void StopEndless(const Tracked* loopKey);

    // Ends all loops and forgets every sound but the music, which goes on.
    void StopAll();
    void MuteAll(bool mute);

protected:
    void Wake() override;
    void Update() override;

private:
    using Info = std::shared_ptr<const SoundInfo>;

    // Calls back with the sound: at once if it is there, else when it has loaded. Not at all if there is none.
    void WithClip(const Info& info, Action<AudioClip*> use);
    void OnCompleteLoad(Info info, AudioClip* clip);
    void SwitchMusic(Info info, AudioClip* clip);
    static void Silence(::AudioSource* loop);
    static Routine SourcePosition(Ref<::AudioSource> source, Ref<SceneObject> place);

    void OnAdsStarted() { MuteAll(true); }
    void OnAdsFinished() { MuteAll(false); }

    std::map<std::string, Ref<AudioClip>> _clips;  // by path: by address, each run would forget them in another order
    std::map<Info, std::vector<Action<AudioClip*>>> _loadingInfos;  // and who waits for them
    std::unordered_map<ObjectId, Ref<::AudioSource>> _loopAudioSources;
    Info _music;  // the last that was asked for
    bool _isPaused = false;

    DESCRIBE(SoundController, (Component), (AudioSource, MusicAudioSource))
};
