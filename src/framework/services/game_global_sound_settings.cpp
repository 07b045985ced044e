/*
 * Turns each switch into the volume of one mixer group, full or silent with nothing between.
 * Stored settings give the volumes at the start, and change events keep them up to date from then
 * on.
 */
#include "framework/services/game_global_sound_settings.h"

#include "engine/core/register.h"
#include "engine/sound/audio_mixer.h"
#include "events/events_controller.h"
#include "events/records/profile_events.h"
#include "profile/settings_node.h"

REGISTER(GameGlobalSoundSettings);

namespace {
constexpr float Full = 0, Silent = -80;  // decibels
}

void GameGlobalSoundSettings::Start() {
    EventsController::Subscribe<&GameGlobalSoundSettings::OnMusicHadChanged>(this);
    EventsController::Subscribe<&GameGlobalSoundSettings::OnSoundsHadChanged>(this);
    // Events only report later changes, so without these two calls a switch turned off in an
    // earlier run would have no effect yet.
    UpdateMusic(SettingsNode::MusicOn());
    UpdateSound(SettingsNode::SoundsOn());
}

void GameGlobalSoundSettings::UpdateMusic(bool on) const { AudioMixer::SetVolume(musicGroup, on ? Full : Silent); }
void GameGlobalSoundSettings::UpdateSound(bool on) const { AudioMixer::SetVolume(otherGroup, on ? Full : Silent); }
void GameGlobalSoundSettings::OnMusicHadChanged(const MusicChangedEvent& event) { UpdateMusic(event.Enabled); }
void GameGlobalSoundSettings::OnSoundsHadChanged(const SoundChangedEvent& event) { UpdateSound(event.Enabled); }
