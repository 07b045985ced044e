/*
 * Keeps the state of a guest's stay and reports its steps to goals and event listeners. The
 * "Logic" tree sets the pace: its start resets the flags and its end calls Evict, while the tasks
 * GuestArrived and GuestServed let a tree trigger the same steps from within. SetGuestRoom keeps
 * guest, room and tree variables in step.
 */
#include "gameplay/characters/guest.h"

#include "engine/core/register.h"
#include "engine/motion/animator.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/register.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "framework/levels/goals_config.h"
#include "gameplay/characters/cloth_point.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/items/item.h"
#include "gameplay/items/item_user_custom.h"
#include "gameplay/requests/request.h"

REGISTER(Guest);

void Guest::Wake() {
    Personality::Wake();
    if (!itemUserEntity) itemUserEntity = Object().GetComponentInChildren<ItemUserCustom>(true);
    if (itemUserEntity) itemUserEntity->Object().SetActive(false);
    // A position that is already assigned wins over the child found by name.
    if (!obtainedItemPosition && animator) obtainedItemPosition = animator->Object().Child("itemPosition");
    OnGuestAwake();
}

void Guest::OnGuestAwake() {
    if (BehaviorTree* tree = LogicBehavior()) {
        tree->started.Add(Bind<&Guest::OnTreeStart>(this));
        tree->ended.Add(Bind<&Guest::Evict>(this));
    }
    OnRequestDecay.Add(Bind<&Guest::OnRequestTimeChanged>(this));
}

void Guest::OnTreeStart() {
    // isArrived isn't reset here, so a restarted tree can't count the guest as checked in again.
    isGoneFromHotel = false;
    alreadyLeftRoom = false;
    isWaitRoom = true;
    isPerfectOrders = true;
    isWaitingForPet = false;
}

GuestRoom* Guest::GetGuestRoom() const {
    return guestRoom;
}

void Guest::SetGuestRoom(GuestRoom* room) {
    // The old room is told first that it is empty. Setting the same room again skips this, and
    // null just gives the room up.
    if (guestRoom && guestRoom != room) guestRoom->SetCurrentGuest(nullptr);
    guestRoom = room;
    isWaitRoom = false;
    if (room) room->SetCurrentGuest(this);
    if (BehaviorTree* tree = LogicBehavior()) {
        tree->Variables().Set("Room", room ? &room->Object() : nullptr);
        // Without a room both variables are overwritten with empty references, so the tree doesn't
        // hold on to the old one.
        tree->Variables().Set("SleepFx", room ? room->sleepEffect : Ref<SceneObject>());
    }
}

Animator* Guest::PartnerAnimator() const {
    return partnerAnimator;
}

void Guest::SetPartnerAnimator(Animator* partner) {
    partnerAnimator = partner;
}

void Guest::Arrived() {
    // exchange sets the flag and returns its former value, so just the first call gets past this
    // line.
    if (std::exchange(isArrived, true)) return;
    if (const auto goal = GoalsConfigManager::GuestsServedGoal) goal->SetGuestsCheckedIn(goal->GuestsCheckedIn() + 1);
}

void Guest::GuestLeaved() {
    if (!guestRoom || alreadyLeftRoom) return;
    // The room has to be marked dirty and its type stored before SetGuestRoom(nullptr), which
    // clears guestRoom.
    guestRoom->MakeDirty(true);
    lastRoomTypeStore = guestRoom->type;
    SetGuestRoom(nullptr);
    alreadyLeftRoom = true;
    EventsController::Fire(GuestEvictEvent{});
}

void Guest::Evict() {
    OnRequestDecay.Remove(Bind<&Guest::OnRequestTimeChanged>(this));
    // Evict can come twice, from the GuestServed task and again when the tree ends; the flag keeps
    // the events from firing a second time.
    if (isGoneFromHotel) return;
    isWaitRoom = false;
    isGoneFromHotel = true;
    if (!independentFromGoal) EventsController::Fire(GoalGuestServed{});
    // GuestLeaved fires this event as well, so a guest who gives up a room and then leaves the
    // hotel sends it twice.
    EventsController::Fire(GuestEvictEvent{});
}

bool Guest::PickUpCloth(Item& item) {
    // The item must have a ClothItem. If the guest has no point for its slotType, the item is
    // marked as carried but not attached.
    const auto point = clothList.find(item.GetComponent<ClothItem>()->slotType);
    if (point != clothList.end()) point->second->AttachItem(item.Object());
    item.MarkCarried();
    return true;
}

void Guest::OnRequestTimeChanged(Request& changed) {
    // Works one way: a later perfect request doesn't restore the flag. A new start of the tree or
    // the candy booster does.
    if (changed.CurrentSpeed() != RequestSpeed::Perfect) isPerfectOrders = false;
}

// A couple shows its moods together, but only one of the two takes what was brought.
void Guest::PlayEmote(Emotion emotion) {
    Personality::PlayEmote(emotion);
    // The partner's triggers have to be named like the values of Emotion.
    if (isCouple && partnerAnimator && emotion != Emotion::Received) partnerAnimator->SetTrigger(EnumName(emotion));
}

void Guest::PlayEmote(const std::string& name) {
    Personality::PlayEmote(name);
    if (isCouple && partnerAnimator) partnerAnimator->SetTrigger(name);
}

int Guest::prerequestsCount() const {
    const TreeVariables& variables = LogicBehavior()->Variables();
    // "PreRequests" decides whether the count applies at all; a tree without that variable counts
    // as 0.
    return variables.Has("PreRequests") ? variables.Get<int>("PreRequestCount") : 0;
}

int Guest::requestsCount() const {
    return LogicBehavior()->Variables().Get<int>("RequestCount");
}

int Guest::postrequestsCount() const {
    const TreeVariables& variables = LogicBehavior()->Variables();
    return variables.Has("PostRequests") ? variables.Get<int>("PostRequestCount") : 0;
}

int Guest::BubbleGumCount() const {
    return LogicBehavior()->Variables().Get<int>("Special_1");
}

bool Guest::HaveTaxiRequest() const {
    return LogicBehavior()->Variables().Get<bool>("Taxi");
}

namespace {

class GuestArrived : public TreeTask {
protected:
    TaskStatus OnUpdate() override {
        Guest* guest = GetComponent<Guest>();
        if (!guest) return TaskStatus::Failure;
        // Succeeds even if the guest was counted before, so the tree moves on within the same
        // update.
        guest->Arrived();
        return TaskStatus::Success;
    }

    DESCRIBE(GuestArrived, (TreeTask), ())
};

class GuestServed : public TreeTask {
protected:
    TaskStatus OnUpdate() override {
        Guest* guest = GetComponent<Guest>();
        if (!guest) return TaskStatus::Failure;
        guest->Evict();
        return TaskStatus::Success;
    }

    DESCRIBE(GuestServed, (TreeTask), ())
};

REGISTER(GuestArrived);
REGISTER(GuestServed);

}  // namespace
