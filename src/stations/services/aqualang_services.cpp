/*
 * Runs two diver attractions for guests: a show and a photo. In both, OnStartLogic has to win an
 * occupant before onSuccessfulStart is raised, and OnEndLogic, on success, sends the guest's
 * request its event before the place is released. The show also steers its animator by triggers,
 * while the photo keeps itself shut until the location's progress has reached its level.
 */
#include "stations/services/aqualang_services.h"

#include "engine/core/register.h"
#include "engine/motion/animator.h"
#include "engine/motion/clip_player.h"
#include "engine/trees/tree_task.h"
#include "events/records/level_events.h"
#include "events/while_enabled.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/session/game_session_mediator.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/upgrade_controllers.h"

REGISTER(AqualangOnsiteService);
REGISTER(AqualangPhotoService);

// The show

void AqualangOnsiteService::Enabled() {
    SubscribeWhileEnabled<GameStartEvent, &AqualangOnsiteService::Reset>(this);
    SubscribeWhileEnabled<Game_Clear, &AqualangOnsiteService::Reset>(this);
}

void AqualangOnsiteService::Reset() {
    _animator->SetTrigger("Reset");
}

// It begins even for somebody who hasn't reached its place.
bool AqualangOnsiteService::OnStartLogic(Employee*) {
    // A guest without a request is passed over, since there would be nothing to complete.
    if (!Occupy(queue->GetFirstInQueue([](const Guest& guest) { return guest.request != nullptr; }))) return false;
    onSuccessfulStart();
    _animator->SetTrigger("Appear");
    return true;
}

void AqualangOnsiteService::OnEndLogic(TaskStatus status) {
    if (status != TaskStatus::Success) return;
    _animator->SetTrigger("Disappear");  // also if nobody is left who watches
    if (!occupant) return;
    currentGuest->SendRequestEvent("RequestCompleted");
    // Without autoRelease the guest keeps the place until something else releases it.
    if (autoRelease) Release(occupant);
}

// The photo

void AqualangPhotoService::Wake() {
    GuestService::Wake();
    ApplyLock();
}

void AqualangPhotoService::OnGameStart(const GameStartEvent& event) {
    GuestService::OnGameStart(event);
    // Applied again after the base has run, so the lock matches the progress at this start.
    ApplyLock();
}

void AqualangPhotoService::ApplyLock() {
    // With _unlockLevel 5, a total of 3 gives 4 and stays shut; a total of 4 gives 5 and opens.
    const bool isOpen = GameSessionMediator::GetCurrentSessionProgress().LocationTotalLevel + 1 >= _unlockLevel;
    ShowLock(isOpen, unlocked, locked);
    SetForcedBlock(!isOpen);
}

bool AqualangPhotoService::OnStartLogic(Employee* servant) {
    if (!Occupy(FirstToServe())) return false;
    if (servant) servant->LookTowards(*occupant);
    onSuccessfulStart();
    return true;
}

void AqualangPhotoService::OnEndLogic(TaskStatus status) {
    if (status != TaskStatus::Success || !occupant) return;
    currentGuest->SendRequestEvent("CompleteTask");
    onDone();
    Release(occupant);
}

void AqualangPhotoService::PlayIdleAqulangGuest() {
    // The index counts inactive divers too, so each keeps its own idle; the list needs one entry
    // per diver.
    for (std::size_t i = 0; i < _aqulangGuestAnimators.size(); i++)
        if (ClipPlayer* diver = _aqulangGuestAnimators[i]; diver->IsActiveAndEnabled()) diver->Play(_aqulangGuestIdles.at(i));
}

void AqualangPhotoService::PlayOnce(const std::string& animation) {
    for (std::size_t i = 0; i < _aqulangGuestAnimators.size(); i++) {
        ClipPlayer* diver = _aqulangGuestAnimators[i];
        if (!diver->IsActiveAndEnabled()) continue;
        diver->Play(animation);
        // Queued behind the clip, so the diver falls back to its own idle when that ends.
        diver->Queue(_aqulangGuestIdles.at(i));
    }
}
