/*
 * Passes each call on to the SoundController if there is one, and drops it otherwise, so callers
 * need no check of their own. A dropped call isn't made up for later: a loop or music asked for
 * too early has to be asked for again.
 */
#include "framework/services/sound_fx_controller.h"

#include "framework/services/sound_controller.h"

void SoundFXController::Play(SoundType sound) {
    // A SceneSound whose data names no sound holds Unknown, and stays silent here.
    if (sound == SoundType::Unknown) return;
    if (SoundController* controller = SoundController::Instance()) controller->Play(sound);
}

void SoundFXController::PlayVariant(SoundType sound, int variant) {
    if (SoundController* controller = SoundController::Instance()) controller->Play(sound, variant);
}

void SoundFXController::StartLoop(SoundType sound, const Tracked* loopKey) {
    if (SoundController* controller = SoundController::Instance()) controller->Loop(sound, loopKey);
}

void SoundFXController::StartLoopWithPosition(SoundType sound, const Tracked* loopKey, SceneObject* source) {
    if (SoundController* controller = SoundController::Instance()) controller->EndlessSound(sound, loopKey, source);
}

void SoundFXController::StopLoop(const Tracked* loopKey) {
    if (SoundController* controller = SoundController::Instance()) controller->StopEndless(loopKey);
}

void SoundFXController::PlayMusic(SoundType music) {
    if (SoundController* controller = SoundController::Instance()) controller->PlayMusic(music);
}
