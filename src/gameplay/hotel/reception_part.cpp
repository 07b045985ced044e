/*
 * Serves one side of the desk: a tap puts this part into the desk's task, which then drives
 * OnStart, OnUpdate and OnEnd for the first guest who is asking. A check-in runs until roomChoice
 * has a picked room, while a payment needs a single update. OnEnd gives a served guest to
 * handOver, and taps are held back until that guest has left the line. guestExpired and
 * castlingUsed are set from outside the task and make its next update fail.
 */
#include "gameplay/hotel/reception_part.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/trees/behavior_tree.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "events/records/level_events.h"
#include "framework/core/log.h"
#include "framework/services/sound_fx_controller.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/hotel/hotel_scene.h"
#include "gameplay/hotel/reception_desk_controller.h"
#include "gameplay/requests/check_in_request.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/game_entities_links.h"
#include "gameplay/upgrades/upgradable_kind.h"
#include "gameplay/upgrades/upgrade_controllers.h"

REGISTER(ReceptionPart);

namespace {

// Runs before main, as a namespace constant is initialised then; the value itself isn't read.
[[maybe_unused]] const bool isUpgradable =
    UpgradableKind::Add<ReceptionPart, &ReceptionPart::upgradeController, &ReceptionPart::ApplyUpgrades>(RevealOrder::Reception);

// Game seconds that a served guest stays in line: it goes to its room at once, but takes its time to say goodbye.
constexpr float CheckInDelay = 0.4f, CheckOutDelay = 1;

// Null for no guest, for a guest without a request and for a request of another kind.
CheckInRequest* CheckInOf(const Guest* guest) {
    return guest ? dynamic_cast<CheckInRequest*>(guest->request.get()) : nullptr;
}

}  // namespace

void ReceptionPart::Wake() {
    PlayableEntity::Wake();
    // Has to come before handOver.line is set below, which would otherwise stay empty for a part
    // that uses its own line.
    if (!guestsQueue) guestsQueue = GetComponent<GuestQueue>();
    guestsQueue->OnQueueUpdated = Bind<&ReceptionPart::OnQueueUpdated>(this);
    desk = Scenes::FindFirstInScene<ReceptionDeskController>();
    handOver.line = guestsQueue;
    handOver.waitIcon = "WaitTaxiSlot";
    handOver.waitMessage = "Show taxi bubble";
    handOver.onPlaceFree = Bind<&ReceptionPart::OnTaxiReady>(this);
    handOver.onReleased = Bind<&ReceptionPart::OnGuestReleased>(this);
    handOver.Attach(*this);
    EventsController::Subscribe<Game_Clear, &ReceptionPart::OnGameClear>(this);
}

void ReceptionPart::Start() {
    if (HotelScene* hotel = HotelScene::Instance())
        hotel->OnRoomCurrentGuestChanged.Add(Bind<&ReceptionPart::OnRoomGuestChanged>(this));
}

void ReceptionPart::OnGameStart(const GameStartEvent& event) {
    PlayableEntity::OnGameStart(event);
    guestsQueue->Clear();
    roomChoice.End();
    isNextCalled = false;
}

void ReceptionPart::OnGameClear() {
    // Makes a task that is still running fail at its next update; OnStart sets it back.
    guestExpired = true;
    castlingUsed = false;
    guestsQueue->Clear();
    roomChoice.End();
}

void ReceptionPart::ApplyUpgrades() {
    upgradeController->ApplyVisualUpgrades();
}

// To the player the desk is one thing: a tap at a side where nobody waits is meant for who waits at the other one, too. But
// whoever taps once more for a payment calls nobody, and no guest hears that the hotel is full who wasn't asked himself.
void ReceptionPart::OnTapped() {
    // This side is always tapped first. The other sides follow only if nobody here is asking,
    // leaving or held for a place in the next line.
    OnMouseTapBehavior(false);
    if (FirstAvailableGuest(*guestsQueue) || handOver.IsReleasing() || handOver.IsHolding()) return;
    for (ReceptionPart* side : Scenes::FindAllInScene<ReceptionPart>(false))
        if (side != this && side->CanServe()) side->OnMouseTapBehavior(false);
}

bool ReceptionPart::CanServe() const {
    const Guest* guest = FirstAvailableGuest(*guestsQueue);
    // Whoever pays can always be served; a guest moving in needs at least one room that would take
    // it.
    return guest && (!IsMoveInReceprion() || CountRoomsFor(*guest) > 0);
}

// As long as the guest before stands at the desk, a tap is meant for the next one, who can't be served yet.
void ReceptionPart::OnMouseTapBehavior(bool) {
    // A flag and not a count: three taps while a guest is leaving call one guest, once
    // OnGuestReleased runs.
    if (handOver.IsReleasing()) isNextCalled = true;
    else if (desk) desk->EnqueueSubTask(this);
}

void ReceptionPart::OnGuestReleased() {
    if (std::exchange(isNextCalled, false) && desk) desk->EnqueueSubTask(this);
}

// Serving

bool ReceptionPart::OnStart(Employee& employee) {
    // currentGuest is null here, since the last OnEnd cleared it, so this refusal makes nobody
    // angry.
    if (handOver.IsHolding()) return false;
    guestExpired = false;
    // Set before the checks that follow, because the desk answers a refusal with OnEnd, which
    // needs to know whose wish failed.
    SetCurrentGuest(FirstAvailableGuest(*guestsQueue));
    if (!currentGuest || (request && request->IsLocked())) return false;
    if (moveOut) return true;
    if (!roomChoice.Begin(*currentGuest, request, &employee)) return false;
    SoundFXController::StartLoop(SoundType::DeskWriting, this);
    return true;
}

void ReceptionPart::SetCurrentGuest(Guest* guest) {
    // Without this, a former guest who runs out of patience would fail the task of the new one.
    if (currentGuest) currentGuest->OnRequestUpdate.Remove(Bind<&ReceptionPart::OnRequestUpdate>(this));
    currentGuest = guest;
    request = CheckInOf(guest);
    // A guest without a check-in request counts as moving out, so it gets no room choice. The same
    // holds for no guest at all.
    moveOut = !request || request->moveOut;
    if (guest) guest->OnRequestUpdate.Add(Bind<&ReceptionPart::OnRequestUpdate>(this));
}

void ReceptionPart::OnRequestUpdate(Request& changed) {
    // Once set it stays set, even if a later update brings another state.
    guestExpired |= changed.CurrentState() == RequestState::Expired;
}

TaskStatus ReceptionPart::OnUpdate(Employee&) {
    // Tested before the payment and the room, so that a guest who gave up in the meantime neither
    // pays nor moves in.
    if (!currentGuest || guestExpired || castlingUsed) return TaskStatus::Failure;
    if (moveOut) {
        SoundFXController::Play(SoundType::ReceptionPayment);
        return TaskStatus::Success;
    }
    // No room picked yet: the employee stays at the desk and the task goes on.
    if (!roomChoice.Picked()) return TaskStatus::Running;
    return request && request->TryMoveIn(roomChoice.Picked()) ? TaskStatus::Success : TaskStatus::Failure;
}

void ReceptionPart::OnEnd(Employee& employee, TaskStatus status) {
    roomChoice.End();
    SoundFXController::StopLoop(this);
    if (currentGuest && status == TaskStatus::Success) {
        if (!moveOut) SoundFXController::Play(SoundType::KeyGiven);
        SendGuestOn();
        employee.PlayEmote(Emotion::GetOrder);  // a key changes hands
    }
    // Refusals from OnStart come here too, for instance when roomChoice can't begin. A swap is no
    // fault of the guest, so it angers nobody.
    if (currentGuest && status == TaskStatus::Failure && !castlingUsed) MakeGuestAngry();
    // Only now, since SendGuestOn and MakeGuestAngry work on currentGuest, and this call also
    // resets moveOut.
    SetCurrentGuest(nullptr);
    castlingUsed = false;
    PlayableEntity::OnEnd(employee, status);
}

// Unless nobody could have served it yet, or it is leaving anyway.
void ReceptionPart::MakeGuestAngry() {
    const Request* wish = currentGuest->request.get();
    // A locked request belongs to a guest whose turn hasn't come.
    if (!wish || wish->CurrentState() != RequestState::Available || wish->IsLocked()) return;
    currentGuest->SendRequestEvent("get-angry");
}

void ReceptionPart::SendGuestOn() {
    GuestRoom* room = moveOut ? nullptr : roomChoice.Picked();
    // The room's object goes along with the event for a guest moving in, and null for one who
    // pays.
    if (BehaviorTree* tree = currentGuest->ActiveRequestBehaviour()) tree->SendEvent("suite-ready", room ? &room->Object() : nullptr);
    // A guest with a room leaves the line after 0.4 game seconds, and one with neither room nor
    // taxi request after 1. A guest who wants a taxi also takes 1, but counted from when the taxi
    // line has a place.
    if (currentGuest->GetGuestRoom()) {
        handOver.Release(*currentGuest, CheckInDelay);
    } else if (!currentGuest->HaveTaxiRequest()) {
        handOver.Release(*currentGuest, CheckOutDelay);
    } else {
        Log::Info(this, "Есть заказ на такси!");
        handOver.nextLine = queueDependency;
        if (!handOver.SendOn(*currentGuest, CheckOutDelay, CheckOutDelay)) Log::Info(this, "Очередь у такси заполнена!");
    }
}

void ReceptionPart::OnTaxiReady() {
    // Nothing more to do here: LineHandOver starts the release itself right after this call.
    Log::Info(this, "Выпускаем чувака из очереди");
}

// A booster lets the second guest go first

bool ReceptionPart::CanSwapGuests() const {
    // The filter accepts everybody, so these are the first two in line and not the first two who
    // are asking.
    const std::vector<Guest*> line = guestsQueue->GetFromQueue([](const Guest&) { return true; });
    return line.size() > 1 && line[0]->IsAsking() && line[1]->IsAsking();
}

std::pair<Guest*, Guest*> ReceptionPart::SwapGuestsInQueueBooster() {
    if (!CanSwapGuests() || !guestsQueue->SwapGuests()) return {};
    // Looked up after the swap, so first is the guest who stood second before.
    Guest* first = FirstAvailableGuest(*guestsQueue);
    Guest* second = FirstAvailableGuest(*guestsQueue, first);
    // Only the guest in front may be unlocked, as OnStart refuses a locked check-in. LineHandOver
    // unlocks the other one when this guest leaves.
    first->request->SetIsLocked(false);
    second->request->SetIsLocked(true);
    // Both are put straight onto their new seats, without walking there.
    first->Object().SetPosition(guestsQueue->GetSeat(0)->Position());
    second->Object().SetPosition(guestsQueue->GetSeat(1)->Position());
    for (Guest* guest : {first, second}) {
        // Patience starts again, so the mark for perfect orders comes back too, unless the guest
        // has already failed a request that counts for stars.
        if (!guest->HaveFailedRequestsForStars) guest->isPerfectOrders = true;
        guest->request->Reset();
    }
    // An open choice means that the running task was begun for the guest who has just lost the
    // first place.
    if (roomChoice.IsOpen()) {
        // The next OnUpdate ends that task as failed, and OnEnd sees this flag and leaves the new
        // guest in good temper.
        castlingUsed = true;
        SetCurrentGuest(first);
        if (moveOut) roomChoice.End();
        else roomChoice.Begin(*first, request, nullptr);
    }
    return {first, second};
}

// What the level's screen shows

int ReceptionPart::GetGuestsInQueue() const {
    return guestsQueue->GetGuestsAmountInQueue();
}

std::vector<Ref<GuestRoom>> ReceptionPart::GetAvailableGuestRooms() const {
    std::vector<Ref<GuestRoom>> free;
    for (GuestRoom* room : Scenes::FindAllInScene<GuestRoom>(false))
        if (!room->CurrentGuest() && room->IsClean()) free.push_back(room);
    return free;
}

void ReceptionPart::OnQueueUpdated() {
    // The paying side stays silent, or its line would overwrite the counts of the check-in side.
    if (!IsMoveInReceprion()) return;
    EventsController::Fire(WaitForCheckInGuestsCountChangedEvent{guestsQueue->GetCheckInGuestCount()});
    ReportFreeRooms();
}

void ReceptionPart::OnRoomGuestChanged(GuestRoom& room) {
    // Reports only when a room loses its guest.
    if (!room.CurrentGuest()) ReportFreeRooms();
}

void ReceptionPart::OnRoomCleared() {
    ReportFreeRooms();
    // A choice may be open already, and the cleaned room should be offered in it as well.
    roomChoice.Refresh();
}

// Rooms that the first guest in line can take; -1 if there is none.
void ReceptionPart::ReportFreeRooms() const {
    if (!IsMoveInReceprion()) return;
    const Guest* first = guestsQueue->GetFirstInQueue([](const Guest&) { return true; });
    // 0 means that somebody waits and no room fits, while -1 means that nobody waits.
    EventsController::Fire(FreeRoomsCountChangedEvent{first ? CountRoomsFor(*first) : -1});
}

int ReceptionPart::CountRoomsFor(const Guest& guest) const {
    // Null entries in the list of rooms are skipped, and a guest without a check-in request is
    // passed on with null for it.
    return static_cast<int>(std::ranges::count_if(HotelScene::Instance()->EntitiesLinks().GetGuestRooms(), [&](const Ref<GuestRoom>& room) {
        return room && room->IsRoomAvailable(&guest, CheckInOf(&guest));
    }));
}
