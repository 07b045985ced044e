/*
 * Loads clips on demand and plays them on three kinds of source: one for effects, one for music,
 * and one made for each loop key. Requests pass through WithClip, which answers from _clips or
 * queues the caller in _loadingInfos until OnCompleteLoad. As an answer may come late, each use
 * checks on arrival whether it is still wanted. Pausing works by volume and ads by muting, so
 * neither undoes the other.
 */
#include "framework/services/sound_controller.h"

#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "events/events_controller.h"
#include "events/records/startup_events.h"
#include "framework/core/mono_start_controller.h"

REGISTER(SoundController);

void SoundController::Wake() {
    DontDestroySingleton::Wake();
    EventsController::Subscribe<AdStartedEvent, &SoundController::OnAdsStarted>(this);
    EventsController::Subscribe<AdFinishedEvent, &SoundController::OnAdsFinished>(this);
}

// While the game is paused all work rests, and nobody hears it. What else begins in the pause is heard.
void SoundController::Update() {
    const bool isPaused = Clock::Scale() == 0;
    // Acts on a change alone, so a loop begun during the pause keeps the volume that Loop gave it
    // until the pause ends.
    if (std::exchange(_isPaused, isPaused) == isPaused) return;
    for (const auto& [key, source] : _loopAudioSources)
        if (source) source->SetVolume(isPaused ? 0 : 1);
}

void SoundController::WithClip(const Info& info, Action<AudioClip*> use) {
    if (const auto found = _clips.find(info->ResourcesPath); found != _clips.end()) return use(found->second);
    std::vector<Action<AudioClip*>>& waiting = _loadingInfos[info];
    waiting.push_back(std::move(use));
    // The first to ask starts the load; those who come before it ends just join the queue. The
    // caller is queued before loading starts, so even an immediate answer finds it.
    if (waiting.size() == 1) AudioClip::LoadInBackground(info->ResourcesPath, Bind<&SoundController::OnCompleteLoad>(this, info));
}

void SoundController::OnCompleteLoad(Info info, AudioClip* clip) {
    // The queue is taken out before anyone is called, as a callback may ask for a sound again.
    // After a failed load nobody is called, and the next request tries anew.
    const std::vector<Action<AudioClip*>> waiting = std::move(_loadingInfos[info]);
    _loadingInfos.erase(info);
    if (!clip) return;
    _clips[info->ResourcesPath] = clip;
    for (const Action<AudioClip*>& use : waiting) use(clip);
}

void SoundController::Play(SoundType sound, int variant) {
    WithClip(AudioConfigManager::Instance()->GetInfo(sound, variant), Bind<&::AudioSource::PlayOnce>(AudioSource.Get()));
}

void SoundController::PlayMusic(SoundType music) {
    if (music == SoundType::Unknown) return;
    _music = AudioConfigManager::Instance()->GetInfo(music);
    WithClip(_music, Bind<&SoundController::SwitchMusic>(this, _music));
}

// Another one may have been asked for while this one was loading. Two types of music may be one file.
void SoundController::SwitchMusic(Info info, AudioClip* clip) {
    const bool isPlaying = MusicAudioSource->clip.Id() == clip->Id() && MusicAudioSource->IsPlaying();
    // If B is asked for while A loads, _music is B by the time A arrives, and A is dropped.
    if (info != _music || isPlaying) return;
    MusicAudioSource->clip = clip;
    MusicAudioSource->loop = true;
    MusicAudioSource->Play();
}

void SoundController::StartMusic() {
    if (SoundController* controller = Instance()) controller->PlayMusic(MonoStartController::AbstractInstance()->Music);
}

AudioSource* SoundController::Loop(SoundType sound, const Tracked* loopKey) {
    if (!loopKey || _loopAudioSources.contains(loopKey->Id())) return nullptr;
    ::AudioSource& source = Object().AddComponent<::AudioSource>();
    // The entry stays until StopEndless or StopAll removes it; until then the same key gets no
    // second loop.
    _loopAudioSources[loopKey->Id()] = &source;
    source.group = AudioSource->group;
    source.loop = true;
    const Info info = AudioConfigManager::Instance()->GetInfo(sound);
    if (_isPaused && info->RestsInPause) source.SetVolume(0);  // it began as the pause did
    // One that has been stopped in the meantime stays silent.
    WithClip(info, Bind(&source, [source = &source](AudioClip* clip) {
        source->clip = clip;
        source->Play();
    }));
    return &source;
}

void SoundController::EndlessSound(SoundType sound, const Tracked* loopKey, SceneObject* place) {
    if (::AudioSource* source = Loop(sound, loopKey)) StartRoutine(SourcePosition(source, place));
}

// Heard while it is seen.
Routine SoundController::SourcePosition(Ref<::AudioSource> source, Ref<SceneObject> place) {
    for (; source && place; co_await NextFrame()) {
        const Vec2 point = View::Main().WorldToScreen(place->Position());
        // Enabled but silent means that the clip hasn't come yet. The source is then left enabled,
        // wherever its place is, so that Play can start it.
        const bool isLoading = source->IsEnabled() && !source->IsPlaying();
        if (!isLoading) source->SetEnabled(Box{0, 0, Screen::Size().x, Screen::Size().y}.Contains(point));
    }
}

void SoundController::StopEndless(const Tracked* loopKey) {
    // The key must not be null. One without a loop is ignored, so stopping twice does no harm.
    const auto found = _loopAudioSources.find(loopKey->Id());
    if (found == _loopAudioSources.end()) return;
    Silence(found->second);
    _loopAudioSources.erase(found);
}

void SoundController::Silence(::AudioSource* source) {
    if (!source) return;
    source->SetEnabled(false);  // at once; it is destroyed at the end of the frame
    source->Destroy();
}

void SoundController::StopAll() {
    for (const auto& [key, source] : _loopAudioSources) Silence(source);
    _loopAudioSources.clear();
    // The clip of the music source is spared, as it may be playing. Loads under way aren't
    // touched, and their clips arrive here later.
    std::erase_if(_clips, [this](const auto& entry) {
        if (entry.second.Id() == MusicAudioSource->clip.Id()) return false;
        AudioClip::Unload(entry.second);
        return true;
    });
}

void SoundController::MuteAll(bool mute) {
    AudioSource->SetMuted(mute);
    MusicAudioSource->SetMuted(mute);
    for (const auto& [key, source] : _loopAudioSources)
        if (source) source->SetMuted(mute);
}
