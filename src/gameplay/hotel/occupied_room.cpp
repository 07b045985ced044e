/*
 * Switches a room's look between closed door, guest in bed and neither. Show works it out afresh
 * from the room's guest, when enabled and at each check-in event. While the guest is in bed its
 * own view is hidden, and Disabled gives it back.
 */
#include "gameplay/hotel/occupied_room.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/puppets/puppet.h"
#include "events/records/gameplay_events.h"
#include "events/while_enabled.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/session/level_run.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_room.h"

REGISTER(OccupiedRoom);

void OccupiedRoom::Enabled() {
    SubscribeWhileEnabled<GuestCheckedInEvent, &OccupiedRoom::Show>(this);
    Show();
}

void OccupiedRoom::Disabled() {
    const Ref<Guest> guest = std::exchange(sleepingGuest, nullptr);
    if (guest && guest->guestView) guest->guestView->SetActive(true);
}

void OccupiedRoom::Show() {
    Guest* guest = room->CurrentGuest();
    const bool isInBed = guest && guest->guestView && guest->IsArrived();
    const bool isOnShow = !guest && !LevelRun::IsPlaying();  // behind the menu, where nobody can get in
    // Neither door nor bed shows only for an empty room outside a running level; an empty room
    // during play has its door closed.
    closedDoor->SetActive(!isInBed && !isOnShow);
    bed->SetActive(isInBed);
    // The event may concern another room, so a guest already in bed isn't dressed again and the
    // door isn't heard twice.
    if (isInBed && sleepingGuest != guest) PutToBed(*guest);
}

void OccupiedRoom::PutToBed(Guest& guest) {
    const std::vector<Puppet*> figures = guest.guestView->GetComponentsInChildren<Puppet>(true);
    // One figure and two sleepers leave the second sleeper hidden.
    for (std::size_t i = 0; i < sleepers.size(); i++) {
        sleepers[i]->Object().SetActive(i < figures.size());
        if (i < figures.size()) sleepers[i]->DressLike(*figures[i]);
    }
    sleepingGuest = &guest;
    SoundFXController::Play(SoundType::Door);
    guest.guestView->SetActive(false);
}
