/*
 * Keeps two lists of guests: hidden, which also decides who gets a place, and line, for those who
 * have arrived. A guest goes through SetToHiddenQueue, then SetInQueue, and RemoveFromQueue takes
 * it out of both. The events sent to the guests' trees drive their moves: hardQueue-ready for a
 * place, queue-updated for moving up, queue-ready for being served. Whenever the line or a request
 * in it changes, ReceptionBubbleUpdate sets the locks again.
 */
#include "gameplay/hotel/guest_queue.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/trees/behavior_tree.h"
#include "events/records/level_events.h"
#include "events/while_enabled.h"
#include "framework/core/log.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/level_config.h"
#include "framework/levels/level_config_manager.h"
#include "gameplay/characters/guest.h"
#include "gameplay/movement/room_marker.h"
#include "gameplay/requests/check_in_request.h"
#include "profile/progress_node.h"
#include "splittests/behaviors_manager.h"

REGISTER(GuestQueue);

namespace {

Guest* GuestOf(SceneObject* object) {
    return object ? object->GetComponent<Guest>() : nullptr;
}

// Only requests in these two states have their lock changed; others are left as they are.
bool IsWaiting(const Request* request) {
    return request && (request->CurrentState() == RequestState::Unavailable || request->CurrentState() == RequestState::Available);
}

}  // namespace

void GuestQueue::Wake() {
    if (queuePositions.empty() && places) queuePositions.assign(places->Children().begin(), places->Children().end());
    // Counted before CheckAbTest can add extra places, since ApplyExtraSlotsToQueue cuts the list
    // back to this number.
    defaultGuestQueueCount = static_cast<int>(queuePositions.size());
    CheckAbTest();
}

void GuestQueue::Enabled() {
    SubscribeWhileEnabled<&GuestQueue::OnGameStart>(this);
    SubscribeWhileEnabled<&GuestQueue::OnGameClear>(this);
}

void GuestQueue::OnGameStart(const GameStartEvent&) {
    CheckAbTest();
}

void GuestQueue::OnGameClear(const Game_Clear&) {
    Clear();
}

void GuestQueue::Clear() {
    line.clear();
    hidden.clear();
}

// On the way to the line

bool GuestQueue::SetToHiddenQueue(SceneObject* object) {
    Guest* guest = GuestOf(object);
    if (!guest) return false;
    // Who comes from another station may have been announced from there, and keeps that place.
    const std::size_t place = std::ranges::find(hidden, Ref<Guest>(guest)) - hidden.begin();
    if (place == hidden.size()) hidden.push_back(guest);
    BehaviorTree* tree = guest->ActiveRequestBehaviour();
    // Set before the check for a place, because a guest without one waits in that room. Trees that
    // don't have the variable are left alone.
    if (room && tree && tree->Variables().Has("QueueRoomObject")) tree->Variables().Set("QueueRoomObject", &room->Object());
    // Places count from 0: with 4 of them the guest at index 3 may come, while the one at index 4
    // gets false and waits for the event from RemoveFromQueue.
    if (place >= queuePositions.size()) return false;
    guest->SendRequestEvent("hardQueue-ready");
    return true;
}

Guest* GuestQueue::GetGuestFromHidden(int index) const {
    if (hidden.empty()) return nullptr;
    // The index is clamped: with 3 hidden guests, -2 gives the first and 7 the last.
    return hidden[std::min<std::size_t>(std::max(index, 0), hidden.size() - 1)];
}

// In line

bool GuestQueue::SetInQueue(SceneObject* object) {
    Guest* guest = GuestOf(object);
    if (!guest) return false;
    // A guest already in line is not added again, nor is the callback, so each change of its
    // request is reported once.
    if (GetPosition(*guest) >= 0) {
        Log::Warning(this, guest->Name() + " tried to enqueue at + " + Name() + " twice!");
    } else {
        line.push_back(guest);
        guest->line = this;
        // Whoever joins an empty line has nobody to wait for and is called at once.
        if (line.size() == 1) Call(*guest);
        guest->OnRequestUpdate.Add(Bind<&GuestQueue::OnRequestUpdate>(this));
    }
    ReceptionBubbleUpdate(nullptr);
    OnQueueUpdated();
    return hidden.size() <= queuePositions.size();
}

void GuestQueue::RemoveFromQueue(SceneObject* object) {
    Guest* guest = GuestOf(object);
    if (!guest) return;
    // Done even if the guest isn't in line, as it may give up on the way and must free its place.
    std::erase(hidden, guest);
    if (const int position = GetPosition(*guest); position >= 0) {
        line.erase(line.begin() + position);
        // The events below may make trees come back and change the line, so the loop runs over a
        // copy.
        const std::vector<Ref<Guest>> others = line;
        if (position == 0 && others.empty()) current = nullptr;
        for (const Ref<Guest>& other : others) {
            // If the first guest leaves, the new first is called and the rest are told to move up.
            // If another leaves, all who remain get queue-updated, also those in front of it.
            if (position == 0 && other == others.front()) Call(*other);
            else other->SendRequestEvent("queue-updated");
        }
    }
    guest->OnRequestUpdate.Remove(Bind<&GuestQueue::OnRequestUpdate>(this));
    // A place is free for the next one who waits elsewhere.
    if (!queuePositions.empty() && hidden.size() >= queuePositions.size()) hidden[queuePositions.size() - 1]->SendRequestEvent("hardQueue-ready");
    ReceptionBubbleUpdate(nullptr);
    OnQueueUpdated();
}

void GuestQueue::Call(Guest& guest) {
    current = &guest;
    guest.SendRequestEvent("queue-ready");
}

void GuestQueue::OnRequestUpdate(Request& request) {
    ReceptionBubbleUpdate(&request);
}

// Only the first guest can be served. Where the line moves on early, the next one is called as soon as that is done.
void GuestQueue::ReceptionBubbleUpdate(Request* changed) {
    for (const Ref<Guest>& guest : std::vector<Ref<Guest>>(line))
        if (guest && guest->line == this && IsWaiting(guest->request.get())) guest->request->SetIsLocked(guest != line.front() && !guest->request->isAlwaysUnlocked);

    // Calls with null, from joining and leaving, only refresh the locks. Calling early needs
    // queueReadyAfterFirst and a change of the current guest's own request.
    if (!changed || !queueReadyAfterFirst || !current || changed != current->request.get()) return;
    if (changed->CurrentState() != RequestState::Expired && changed->CurrentState() != RequestState::Finished) return;
    // A current guest at position 0 gives index 1. If it has already left the line, -1 gives 0,
    // the new first one. With nobody at that index the current guest is called again.
    const int next = GetPosition(*current) + 1;
    Call(next < GetGuestsAmountInQueue() ? *line[next] : *current);
}

bool GuestQueue::SwapGuests() {
    if (line.size() < 2) {
        Log::Info(this, "Less than 2 persons in queue, cant swap.");
        return false;
    }
    std::swap(line[0], line[1]);
    // Set directly and not through Call, so the swap itself sends no queue-ready.
    current = line[0];
    return true;
}

SceneObject* GuestQueue::Current() const {
    return current ? &current->Object() : nullptr;
}

Guest* GuestQueue::GetFirstInQueue(const std::function<bool(const Guest&)>& predicate) const {
    const std::vector<Guest*> fitting = GetFromQueue(predicate);
    return fitting.empty() ? nullptr : fitting.front();
}

std::vector<Guest*> GuestQueue::GetFromQueue(const std::function<bool(const Guest&)>& predicate) const {
    std::vector<Guest*> fitting;
    // Keeps the order of the line, which GetFirstInQueue relies on when it takes the front.
    for (const Ref<Guest>& guest : line)
        if (guest && predicate(*guest)) fitting.push_back(guest);
    return fitting;
}

int GuestQueue::GetPosition(const Guest& guest) const {
    const auto found = std::find(line.begin(), line.end(), &guest);
    return found == line.end() ? -1 : static_cast<int>(found - line.begin());
}

SceneObject* GuestQueue::GetSeat(int position) const {
    // Anything outside the places, such as -1 for a guest not in line or 4 with 4 places, leads to
    // the waiting room, or to the queue's own object if there is no room.
    if (position >= 0 && position < static_cast<int>(queuePositions.size())) return queuePositions[position];
    return room ? &room->Object() : &Object();
}

SceneObject* GuestQueue::GetSeat(SceneObject* object) const {
    const Guest* guest = GuestOf(object);
    return GetSeat(guest ? GetPosition(*guest) : -1);
}

void GuestQueue::SendToCurrent(std::string_view eventName) const {
    if (current) current->SendRequestEvent(eventName);
}

int GuestQueue::GetCheckInGuestCount() const {
    // Counts those in line, not those still on their way, and leaves out requests to move out.
    return static_cast<int>(GetFromQueue([](const Guest& guest) {
        const auto* checkIn = dynamic_cast<const CheckInRequest*>(guest.request.get());
        return checkIn && !checkIn->moveOut;
    }).size());
}

void GuestQueue::CheckAbTest() {
    const LevelSettings* level = LevelConfigManager::Instance()->FindLevelInfo(ProgressNode::GameProgressStats());
    const auto lengthens = [level](const IGameBehavior* test) { return test->LengthensLine(*level); };
    // The test on level must stay in front: lengthens dereferences it, and it may be null.
    if (!extraQueuePositions.empty()) ApplyExtraSlotsToQueue(level && std::ranges::any_of(BehaviorsManager::RunningTests(), lengthens));
}

void GuestQueue::ApplyExtraSlotsToQueue(bool state) {
    // Cutting back first keeps repeated calls from piling up places: with 4 usual and 2 extra
    // ones, a second call goes from 6 to 4 and again to 6, not to 8.
    if (static_cast<int>(queuePositions.size()) > defaultGuestQueueCount) queuePositions.resize(defaultGuestQueueCount);
    if (state) queuePositions.insert(queuePositions.end(), extraQueuePositions.begin(), extraQueuePositions.end());
}
