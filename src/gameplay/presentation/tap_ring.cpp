/*
 * Answers touches on the hotel with a ring and a sound. Update lets through only touches that
 * begin during play and outside the interface, and Answer moves this object there and plays its
 * particles. A held finger is answered once.
 */
#include "gameplay/presentation/tap_ring.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/camera.h"
#include "engine/draw/particles.h"
#include "engine/ui/collider.h"
#include "engine/ui/input.h"
#include "engine/ui/pointing.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/session/level_run.h"
#include "gameplay/hotel/room_picker.h"

REGISTER(TapRing);

void TapRing::Update() {
    if (Input::Touches().empty() || !LevelRun::IsPlaying()) return;
    for (const Touch& touch : Input::Touches())
        if (touch.phase == Touch::Phase::Began && !Pointing::IsOverInterface(touch)) Answer(touch);
}

void TapRing::Answer(const Touch& touch) {
    Object().SetPosition(View::Main().ScreenToWorld(touch.position));
    GetComponent<ParticleSystem>()->Play();
    const Collider2D* hit = Pointing::ColliderAt(touch.position);
    // A touch that hits no collider gets the ring but no sound.
    if (hit) SoundFXController::Play(hit->GetComponent<RoomPicker>() ? SoundType::PositiveTap : SoundType::SimpleTap);
}
