/*
 * Keeps a served guest in a station's line for a delay and then takes it out. Release starts one
 * routine for each guest, which ends in Leave; SendOn goes the same way if the next line has room,
 * and otherwise holds the guest until its behaviour tree sends "hardQueue-ready". Only one guest
 * is held at a time, in heldGuest, while several releases may run side by side.
 */
#include "gameplay/hotel/line_hand_over.h"

#include <algorithm>
#include <utility>

#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/trees/behavior_tree.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/core/log.h"
#include "gameplay/characters/guest.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/presentation/request_bubble_view.h"
#include "gameplay/requests/request.h"

namespace {
constexpr float BubbleDelay = 1;  // game seconds
}

Guest* FirstAvailableGuest(const GuestQueue& line, const Guest* besides) {
    return line.GetFirstInQueue([besides](const Guest& guest) { return &guest != besides && guest.IsAsking(); });
}

void LineHandOver::Attach(Component& owner) {
    station = &owner;
    EventsController::Subscribe<GameStartEvent, &LineHandOver::Reset>(this);
    EventsController::Subscribe<Game_Clear, &LineHandOver::Reset>(this);
}

void LineHandOver::Reset() {
    // A stopped release doesn't reach Leave: its guest stays in line and onReleased isn't called,
    // so the owner has to clear the line itself.
    for (RoutineHandle& release : releases) release.Stop();
    releases.clear();
    StopWaiting();
}

void LineHandOver::Release(Guest& guest, float delay) {
    // Finished routines are dropped here, or the list would grow with each guest served.
    std::erase_if(releases, [](const RoutineHandle& release) { return !release.IsRunning(); });
    releases.push_back(station->StartRoutine(LeaveAfter(&guest, delay)));
}

bool LineHandOver::IsReleasing() const {
    return std::any_of(releases.begin(), releases.end(), [](const RoutineHandle& release) { return release.IsRunning(); });
}

Routine LineHandOver::LeaveAfter(Ref<Guest> guest, float delay) {
    // The guest is held by Ref because it may be gone after the wait; Leave copes with null and
    // still calls onReleased.
    if (delay > 0) co_await Seconds(delay);
    Leave(guest);
}

void LineHandOver::Leave(Guest* guest) {
    // The leaving guest is still in line here, so it is passed as the one to skip; otherwise it
    // could be found as its own successor.
    if (const Guest* next = FirstAvailableGuest(*line, guest)) next->request->SetIsLocked(false);
    if (guest) line->RemoveFromQueue(&guest->Object());
    onReleased();
}

bool LineHandOver::SendOn(Guest& guest, float delay, float newDelayAfterWaiting) {
    if (!nextLine || nextLine->IsQueueHaveFreeSlots()) {
        Release(guest, delay);
        return true;
    }
    heldGuest = &guest;
    // Remembered so that StopWaiting removes the handler from the same tree, even if the guest has
    // another active one by then.
    heldTree = guest.ActiveRequestBehaviour();
    delayAfterWaiting = newDelayAfterWaiting;
    if (heldTree) heldTree->AddHandler("hardQueue-ready", Bind<&LineHandOver::OnPlaceFree>(this));
    bubble = station->StartRoutine(ShowWaitBubble());
    return false;
}

Routine LineHandOver::ShowWaitBubble() {
    co_await Seconds(BubbleDelay);
    Log::Info(station.Get(), waitMessage);
    RequestBubbleView* view = heldGuest ? RequestBubbleView::Take(HotelPosition::Hostess) : nullptr;
    if (!view) co_return;
    const LocationConfig* location = LocationConfig::Instance();
    const auto icon = location->assistIcons.find(waitIcon);
    view->ShowBubbleCustom(heldGuest->transformAttacher, icon == location->assistIcons.end() ? nullptr : icon->second.Get(), CustomBubble::None);
    heldGuest->attachedBubble = view;
}

bool LineHandOver::IsHolding() const {
    return heldGuest;
}

void LineHandOver::OnPlaceFree() {
    // Copied first, because StopWaiting clears heldGuest.
    const Ref<Guest> guest = heldGuest;
    StopWaiting();
    onPlaceFree();
    if (guest) Release(*guest, delayAfterWaiting);
}

void LineHandOver::StopWaiting() {
    // A place that frees after 0.4 seconds stops the routine before its delay of 1 is over, and no
    // bubble appears.
    bubble.Stop();
    if (heldTree) heldTree->RemoveHandler("hardQueue-ready", Bind<&LineHandOver::OnPlaceFree>(this));
    // The bubble will soon hang over somebody else.
    if (RequestBubbleView* view = heldGuest ? std::exchange(heldGuest->attachedBubble, nullptr).Get() : nullptr) view->HideBubble();
    heldGuest = nullptr;
    heldTree = nullptr;
}
