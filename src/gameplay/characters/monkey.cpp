/*
 * Tracks when the monkey may visit, with one flag for ready and one for finished. The start of a
 * visit clears both, its end sets finished and starts the cooldown, and the end of the cooldown
 * sets ready. The length of the cooldown comes from the level's regular customers, once the
 * director has announced them.
 */
#include "gameplay/characters/monkey.h"

#include "engine/core/register.h"
#include "engine/motion/animator.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "events/records/level_events.h"
#include "framework/core/log.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/hotel/hotel_scene.h"

REGISTER(Monkey);

void Monkey::Wake() {
    Personality::Wake();
    EventsController::Subscribe<GameStartEvent, &Monkey::OnGameStart>(this);
    EventsController::Subscribe<RegularGuestsSatEvent, &Monkey::OnRegularGuestsSat>(this);
}

void Monkey::OnGameStart() {
    // A countdown left from the level before could otherwise set ready in the middle of a visit in
    // this one.
    cooldown.Stop();
    _isMonkeyReady = true;
    _isMonkeyFinished = false;
    if (!animator) return;
    animator->SetBool("WalkLocked", false);
    animator->Play("Idle");
}

// The first of the level's regular customers says how long it stays away. A tutorial's own customers don't count.
void Monkey::OnRegularGuestsSat() {
    const HotelScene* hotel = HotelScene::Instance();
    const RegularGuestsConfig* customers = hotel ? hotel->RegularGuests() : nullptr;
    // The director's own list serves when there is no hotel list or it is empty. If both are
    // empty, _cooldown keeps its earlier value.
    if (GameSessionSetup* director = GameSessionSetup::Instance(); director && (!customers || customers->GuestInfos.empty()))
        customers = &director->GetDataContainer().regularGuestsConfig;
    if (customers && !customers->GuestInfos.empty()) _cooldown = customers->GuestInfos.front().parameter;
}

// Visits

void Monkey::MonkeyStartRequests() {
    _isMonkeyReady = _isMonkeyFinished = false;
}

void Monkey::MonkeyFinished() {
    _isMonkeyFinished = true;
    StartMonkeyCooldown();
}

void Monkey::StartMonkeyCooldown() {
    // Stops the earlier countdown first, so that a repeated call starts the full wait again.
    cooldown.Stop();
    cooldown = StartRoutine(CoolDown());
}

Routine Monkey::CoolDown() {
    Log::Info(this, "MONKEY START COOLDOWN");
    co_await Seconds(_cooldown);
    _isMonkeyReady = true;
    Log::Info(this, "MONKEY READY!!!");
}

// Movements

void Monkey::PlayWaterWalkAnimation() {
    if (!animator) return;
    animator->SetBool("WalkLocked", true);
    animator->Play("WaterWalk");
}

void Monkey::PlayWalkAnimation() {
    if (!animator) return;
    animator->SetBool("WalkLocked", false);
    animator->Play("Walk");
}

void Monkey::PlayWaterIdle() {
    if (animator) animator->Play("WaterIdle");
}
