/*
 * Serves the newly-weds in one of two modes. With a wish active, a tap sends staff to the cart and
 * then here for a timed service; in reception mode the service runs until a room is picked or none
 * is left. The couple's trees turn the modes on, and a tap does nothing while both are off.
 * OnStart, OnUpdate and OnEnd all branch on isReceptionModeOn, so it has to keep its value through
 * a service; GiveRoom clears it only at the end.
 */
#include "gameplay/hotel/gazebo_honeymoon.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/particles.h"
#include "engine/trees/behavior_tree.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/services/sound_fx_controller.h"
#include "gameplay/characters/regular_guest.h"
#include "gameplay/hotel/gazebo_serving_cart.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/items/item_user_custom.h"
#include "gameplay/presentation/request_bubble_view.h"
#include "gameplay/requests/check_in_request.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/upgrade_controllers.h"

REGISTER(GazeboHoneymoon);

namespace {
constexpr float HeartsPause = 15;  // game seconds
}

void GazeboHoneymoon::Wake() {
    HotelServiceOverTime::Wake();
    EventsController::Subscribe<UpdateEntities, &GazeboHoneymoon::OnUpdateEntities>(this);
    EventsController::Subscribe<Game_Clear, &GazeboHoneymoon::OnGameClear>(this);
}

void GazeboHoneymoon::Start() {
    ApplyUpgradesToService();
    marriedCoupleRef->itemUserEntity->DontUpdateInventory(true);
}

void GazeboHoneymoon::OnUpdateEntities() {
    // While isJustUpgraded is set nothing changes here; the new time and looks come with a later
    // update event.
    if (!upgradeController->isJustUpgraded) ApplyUpgradesToService();
}

void GazeboHoneymoon::ApplyUpgradesToService() {
    // Without service info the old operation time stays, but the lock is still brought up to date
    // below.
    if (const HotelServiceUpgrade* service = upgradeController->ServiceInfo()) timeForOperation = service->GetOperationTime(upgradeController->Level());
    ShowLock(upgradeController->IsUnlocked(), unlocked, locked);
}

// The couple

void GazeboHoneymoon::PlaceCoupleInSits() {
    // They are drawn as one, between the gazebo and its table.
    marriedCoupleRef->Object().SetPosition((husbandChairPosition->Position() + wifeChairPosition->Position()) * 0.5f);
    marriedCoupleRef->PlaceCoupleIn(husbandChairPosition, wifeChairPosition);
    StartHeartsEffect();
}

void GazeboHoneymoon::StartHeartsEffect() {
    // Ends the earlier run first, so that only one loop is left however often the couple is
    // seated.
    hearts.Stop();
    hearts = StartRoutine(FloatHearts());
}

Routine GazeboHoneymoon::FloatHearts() {
    while (true) {
        // The pause comes first, so hearts start 15 game seconds after the routine does. A round
        // that finds the couple not sitting is skipped, and the loop goes on.
        co_await Seconds(HeartsPause);
        if (marriedCoupleRef->isSitting) heartsEffect->Play();
    }
}

SceneObject* GazeboHoneymoon::GetCoupleParentTransform() const { return coupleParentTransform; }

void GazeboHoneymoon::SetRequestState(bool isActive) {
    isRequestActive = isActive;
    // The couple's own item user is off during a wish, because HandOver runs it once the gazebo's
    // service has succeeded.
    marriedCoupleRef->itemUserEntity->Object().SetActive(!isActive);
    if (isActive) marriedCoupleRef->onBubbleAttached.Add(Bind<&GazeboHoneymoon::TakeBubble>(this));
}

// Taps on it mean the gazebo, which knows where the wish is.
void GazeboHoneymoon::TakeBubble() {
    // Answers one bubble only; SetRequestState adds the callback again with the next wish.
    marriedCoupleRef->onBubbleAttached.Remove(Bind<&GazeboHoneymoon::TakeBubble>(this));
    RequestBubbleView& bubble = *marriedCoupleRef->attachedBubble;
    bubble.ignoreRequestEntity = true;
    bubble.PlayableEntity = this;
}

void GazeboHoneymoon::ApplyReceptionMode() {
    isReceptionModeOn = true;
    marriedCoupleRef->itemUserEntity->Object().SetActive(false);
}

// A level may end in the middle of a wish or a room choice, so both modes, the choice and the
// hearts are dropped and the couple goes back under its usual parent.
void GazeboHoneymoon::OnGameClear() {
    isRequestActive = isReceptionModeOn = false;
    roomChoice.End();
    hearts.Stop();
    heartsEffect->Stop();
    marriedCoupleRef->Object().SetParent(coupleParentTransform);
}

// Taps. The cart is silent: whoever finds room for the gazebo in the queue of staff finds room for both.

void GazeboHoneymoon::OnMouseTapBehavior(bool) {
    if (!isInteractable || inProcess) return;
    // Reception mode is asked first and leaves the cart out, as a room needs nothing from it.
    if (isReceptionModeOn) return Invoke();
    if (!isRequestActive) return;
    // The cart has to come before the gazebo: its OnEnd gives the employee the item that HandOver
    // passes on.
    servingCart->Invoke();
    Invoke();
}

// Serving

bool GazeboHoneymoon::OnStart(Employee& employee) {
    if (!marriedCoupleRef->CanBeServed()) return false;
    return isReceptionModeOn ? AskForRoom(employee) : HotelServiceOverTime::OnStart(employee);
}

TaskStatus GazeboHoneymoon::OnUpdate(Employee& employee) { return isReceptionModeOn ? WaitForRoom() : HotelServiceOverTime::OnUpdate(employee); }

void GazeboHoneymoon::OnEnd(Employee& employee, TaskStatus status) {
    HotelServiceOverTime::OnEnd(employee, status);
    // The mode is read before GiveRoom can clear it, so a room given never leads to HandOver as
    // well. TakeBack comes last, and after a failure too, when it is settled what the employee
    // still holds.
    if (isReceptionModeOn) GiveRoom(status);
    else if (status == TaskStatus::Success) HandOver(employee);
    servingCart->TakeBack(employee);
}

void GazeboHoneymoon::HandOver(Employee& employee) {
    ItemUserCustom& couple = *marriedCoupleRef->itemUserEntity;
    // Start and end follow each other at once, as the time was already spent at the gazebo. If the
    // couple's OnStart refuses, an item still carried goes back through TakeBack.
    if (marriedCoupleRef->CanBeServed() && couple.OnStart(employee)) couple.OnEnd(employee, TaskStatus::Success);
}

// As at the reception

bool GazeboHoneymoon::AskForRoom(Employee& employee) {
    return roomChoice.Begin(*marriedCoupleRef, dynamic_cast<CheckInRequest*>(marriedCoupleRef->request.get()), &employee);
}

TaskStatus GazeboHoneymoon::WaitForRoom() {
    auto* checkIn = dynamic_cast<CheckInRequest*>(marriedCoupleRef->request.get());
    if (!marriedCoupleRef->CanBeServed() || !checkIn) return TaskStatus::Failure;
    // Without a pick the employee waits as long as HasRoom holds; after that the service fails,
    // and GiveRoom makes the couple angry.
    if (!roomChoice.Picked()) return roomChoice.HasRoom() ? TaskStatus::Running : TaskStatus::Failure;
    return checkIn->TryMoveIn(roomChoice.Picked()) ? TaskStatus::Success : TaskStatus::Failure;
}

void GazeboHoneymoon::GiveRoom(TaskStatus status) {
    // Read before End closes the choice, because the event below needs the room.
    GuestRoom* room = roomChoice.Picked();
    roomChoice.End();
    if (status == TaskStatus::Success) {
        isReceptionModeOn = false;
        SoundFXController::Play(SoundType::KeyGiven);
        if (BehaviorTree* tree = marriedCoupleRef->ActiveRequestBehaviour()) tree->SendEvent("suite-ready", &room->Object());
    } else if (marriedCoupleRef->CanBeServed()) {
        // Reception mode stays on after a failure, so the next tap can ask for a room again.
        marriedCoupleRef->SendRequestEvent("get-angry");
    }
}
