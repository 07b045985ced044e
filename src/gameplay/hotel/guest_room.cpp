/*
 * Holds the state of one room and answers whether a guest may move in. Being dirty has no field of
 * its own: the room is dirty while the object of dirtyRoomUser is active. A finished cleaning runs
 * from OnCleaned through MakeDirty and OnCleanCompleted to TellDesks, which lets desks and gazebos
 * look again at what is free. Triggers report their changes to TellDesks too, while a change of
 * guest goes to the hotel scene and moves the door.
 */
#include "gameplay/hotel/guest_room.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/draw/particles.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/motion/tween.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "events/records/level_events.h"
#include "gameplay/boosters/clean_guests_booster.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/gazebo_honeymoon.h"
#include "gameplay/hotel/hotel_scene.h"
#include "gameplay/hotel/instant_cleaning_view.h"
#include "gameplay/hotel/reception_part.h"
#include "gameplay/hotel/room_picker.h"
#include "gameplay/operation/perform_timer.h"
#include "gameplay/operation/playable_entity.h"
#include "gameplay/requests/check_in_request.h"
#include "gameplay/staff/availability_trigger.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "profile/boosters_node.h"

REGISTER(RoomCustomArt);
REGISTER(GuestRoom);

namespace {

// Not before the hotel has opened what it takes.
bool CanRoomsBeCleaned() {
    // One locked cleaner station is enough to say no. A scene without such a station gives true,
    // as none_of finds nothing against it.
    const std::vector<GeneratorUpgradeController*> stations = Scenes::FindAllInScene<GeneratorUpgradeController>();
    return std::none_of(stations.begin(), stations.end(),
                        [](const auto* station) { return station->upgradeType == HotelUpgradeType::Cleaner && !station->IsUnlocked(); });
}

}  // namespace

void GuestRoom::Wake() {
    HideCustomArts();
    // Sets the guest to itself, which leaves the field alone but tells the hotel and puts the door
    // in the matching position.
    SetCurrentGuest(currentGuest);
    EventsController::Subscribe<&GuestRoom::OnGameStart>(this);
    EventsController::Subscribe<&GuestRoom::OnGameClear>(this);
    for (const Ref<AvailabilityTrigger>& trigger : roomAvailabilityTriggers) trigger->onStateChanged.Add(Bind<&GuestRoom::TellDesks>(this));
}

// Who is in it

Guest* GuestRoom::CurrentGuest() const {
    return currentGuest;
}

void GuestRoom::SetCurrentGuest(Guest* guest) {
    currentGuest = guest;
    // Told after the field is set, so the hotel finds the new guest in the room.
    if (HotelScene* hotel = HotelScene::Instance()) hotel->OnRoomCurrentGuestChanged(*this);
    SetDoorOpen(!guest);
}

bool GuestRoom::IsRoomAvailable(const Guest* guest, const CheckInRequest* guestRequest) const {
    if (!Object().IsActive() || currentGuest || !IsClean() || doorLocked || !IsRoomCanHoldGuest(guest) || !IsAllTriggersActive()) return false;
    // Only a strict request insists on its room type; without a request, or with a lenient one,
    // any type will do.
    return !guestRequest || !guestRequest->isStrictRequest || guestRequest->requestingRoomType == type;
}

bool GuestRoom::IsRoomCanHoldGuest(const Guest* guest) const {
    // A room for couples takes everybody, even a null guest. Any other room needs a known guest
    // who isn't a couple.
    return roomCapacity == GuestRoomCapacity::Couple || (guest && !guest->isCouple);
}

bool GuestRoom::IsAllTriggersActive() const {
    // Triggers that aren't unlocked yet don't count, and a room without triggers passes.
    return std::none_of(roomAvailabilityTriggers.begin(), roomAvailabilityTriggers.end(),
                        [](const Ref<AvailabilityTrigger>& trigger) { return trigger->IsUnlocked() && !trigger->GetTriggerState(); });
}

void GuestRoom::CleanAllTriggersState() {
    // Completes just the triggers that hold the room back, while OnCleaned completes all unlocked
    // ones.
    for (const Ref<AvailabilityTrigger>& trigger : roomAvailabilityTriggers)
        if (trigger->IsUnlocked() && !trigger->GetTriggerState()) trigger->OnCleaningComplete();
}

// The door

bool GuestRoom::DoorOpen() const {
    return !door || !door->IsActiveSelf();
}

void GuestRoom::SetDoorOpen(bool open) {
    if (!door) return;
    // The object is the shut door, so it is active while the door is closed. Closing also ends the
    // cleaning effect that MakeDirty may have started.
    door->SetActive(!open);
    if (open || !cleanRoomEffect) return;
    cleanRoomEffect->Stop();
    cleanRoomEffect->Clear();
}

void GuestRoom::LockDoor(bool state) {
    doorLocked = state;
    SetDoorOpen(!state);
    if (state && dirtyRoomUser) dirtyRoomUser->Object().SetActive(false);
}

// Cleaning

bool GuestRoom::IsClean() const {
    return !dirtyRoomUser || !dirtyRoomUser->Object().IsActiveSelf();
}

void GuestRoom::MakeDirty(bool isDirty) {
    // Dirt is dropped here while nobody could remove it; otherwise the room would stay blocked.
    if (isDirty && !CanRoomsBeCleaned()) return;
    CleanGuestsBooster* cleaner = CleanGuestsBooster::Instance();
    if (isDirty && cleaner && BoostersNode::IsBoosterActive(BoosterType::CleanGuests) && cleaner->CanAutoCleanRoom()) {
        // Spent before the effect is looked at, so a room without one uses it up as well. The dirt
        // never appears, and for that reason the dirty count isn't changed on this path.
        cleaner->UseAutoClean();
        if (!cleanRoomEffect) return;
        cleanRoomEffect->Play();
        PlayAutoCleanUsageEffect();
        return;
    }
    if (dirtyRoomUser) dirtyRoomUser->Object().SetActive(isDirty);
    if (!isDirty) OnCleanCompleted();
    // Cleaning sends -1 without asking whether the room was dirty, so MakeDirty(false) belongs
    // only after a MakeDirty(true) that took effect.
    EventsController::Fire(DirtyRoomsCountChangedEvent{isDirty ? 1 : -1});
}

void GuestRoom::OnCleaned() {
    // The triggers come first, because MakeDirty ends in TellDesks and IsRoomAvailable should find
    // them done by then.
    for (const Ref<AvailabilityTrigger>& trigger : roomAvailabilityTriggers)
        if (trigger->IsUnlocked()) trigger->OnCleaningComplete();
    MakeDirty(false);
}

void GuestRoom::OnCleanCompleted() {
    if (InstantCleaningView* offer = GetComponent<InstantCleaningView>()) offer->Deactivate();
    TellDesks();
}

// It may be free now, or no longer.
void GuestRoom::TellDesks() {
    for (ReceptionPart* desk : Scenes::FindAllInScene<ReceptionPart>())
        if (desk->IsMoveInReceprion()) desk->OnRoomCleared();
    for (GazeboHoneymoon* gazebo : Scenes::FindAllInScene<GazeboHoneymoon>()) gazebo->OnRoomCleared();
}

void GuestRoom::PlayAutoCleanUsageEffect() {
    if (!autoCleanBoostSprite || !autoCleanBoostEffectTransform) return;
    autoCleanBoostSprite->sprite = BoostersNode::GetSprite(BoosterType::CleanGuests, "big");
    // The last run left the sprite faded and moved away, so colour and position start afresh.
    autoCleanBoostSprite->color.a = 1;
    autoCleanBoostEffectTransform->SetLocalPosition({});
    autoCleanBoostEffectTransform->SetActive(true);
    // Move and fade start together and take 2 and 4, so the sprite rests at its goal for the
    // second half of the fade and is hidden at 4.
    Sequence()
        .Append(Tween::MoveLocal(autoCleanBoostEffectTransform, {0.85f, 0.4f}, 2))
        .Join(Tween::Fade(autoCleanBoostSprite, 0, 4))
        .OnComplete(Bind<&GuestRoom::HideAutoCleanEffect>(this))
        .Play();
}

void GuestRoom::HideAutoCleanEffect() {
    if (autoCleanBoostEffectTransform) autoCleanBoostEffectTransform->SetActive(false);
}

void GuestRoom::LockRoomCleanByPet(bool state) {
    if (!dirtyRoomUser) return;
    // Switches every station on that object, so none of them can be used while the pet is at work.
    for (PlayableEntity* station : dirtyRoomUser->Object().GetComponents<PlayableEntity>()) station->isInteractable = !state;
}

// No flag is kept for the pet: this reads back what LockRoomCleanByPet has set, so anything else
// that turns isInteractable off would look like the pet too.
bool GuestRoom::IsCleanedByPet() const { return dirtyRoomUser && !dirtyRoomUser->isInteractable; }

// What requests show in it

void GuestRoom::ShowCustomArt(const std::string& id, bool state) {
    // The first entry with this id counts; an unknown id or a missing picture changes nothing.
    const auto art = std::find_if(roomCustomArt.begin(), roomCustomArt.end(), [&](const RoomCustomArt& one) { return one.id == id; });
    if (art != roomCustomArt.end() && art->artReference) art->artReference->SetActive(state);
}

void GuestRoom::HideCustomArts() {
    for (const RoomCustomArt& art : roomCustomArt)
        if (art.artReference) art.artReference->SetActive(false);
}

// Levels

void GuestRoom::OnGameStart(const GameStartEvent&) {
    // Switched off directly, as MakeDirty(false) would also lower the dirty count and tell the
    // desks.
    if (dirtyRoomUser) dirtyRoomUser->Object().SetActive(false);
    if (sleepEffect) sleepEffect->SetActive(false);
    HideCustomArts();
}

void GuestRoom::OnGameClear(const Game_Clear&) {
    // Here the offer is told to forget, where a finished cleaning only deactivates it.
    if (InstantCleaningView* offer = GetComponent<InstantCleaningView>()) offer->Forget();
    if (employeePosition)
        for (SceneObject* left : employeePosition->Children()) left->Destroy();
    // The level may be cleared while the effect is still running, before its own OnComplete hides
    // it.
    HideAutoCleanEffect();
    if (sleepEffect) sleepEffect->SetActive(false);
    HideCustomArts();
}
