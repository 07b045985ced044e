/*
 * Pairs waiting guests with waiting orders, separately for each named queue. Whichever side comes
 * first is stored, and the Add of the other side tries to match it, looking no further than the
 * front of the opposite list. Each change to the lists is followed by Publish, which redraws the
 * board and, for the default queue, writes both counts to global tree variables. A queue can be
 * found through Get once Wake has entered it under its name.
 */
#include "gameplay/requests/requests_queue.h"

#include <algorithm>
#include <map>

#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/core/templates.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/motion/tween.h"
#include "engine/trees/tree_variable.h"
#include "framework/core/log.h"
#include "gameplay/characters/personality.h"
#include "gameplay/requests/item_requests.h"
#include "gameplay/requests/request_config.h"

REGISTER(RequestsQueue);

namespace {

// Built on first use, so it exists whatever the order in which static objects are set up.
std::map<std::string, Ref<RequestsQueue>>& Queues() {
    static std::map<std::string, Ref<RequestsQueue>> queues;
    return queues;
}
[[maybe_unused]] const bool resets = Frame::OnReset([] { Queues().clear(); });

bool Contains(const std::vector<std::string>& list, const std::string& id) {
    return std::find(list.begin(), list.end(), id) != list.end();
}

// As the guest's bubble will show it.
Picture* IconOf(const RequestConfig& kind) {
    // Items are tried first, then kinds with a tree; other kinds have no picture and give null.
    const auto* item = dynamic_cast<const ItemRequestConfig*>(&kind);
    const auto* wish = dynamic_cast<const BehavioralRequestConfig*>(&kind);
    return item ? item->itemSpecifier.Icon() : wish ? wish->requestIcon.Get() : nullptr;
}

}  // namespace

const std::string& WaitingGuestRequest::RequestId() const {
    return kind->Name();
}

RequestsQueue* RequestsQueue::Get(const std::string& name) {
    // The choice between a literal and a string makes a temporary string, which this reference
    // keeps alive until the function returns.
    const std::string& key = name.empty() ? DefaultQueue : name;
    const auto found = Queues().find(key);
    if (found != Queues().end() && found->second) return found->second;
    Log::Error<RequestsQueue>("OrderQueue with key " + key + " doesn't exists!");
    return nullptr;
}

void RequestsQueue::Wake() {
    // A later queue with the same name takes the entry over.
    Queues()[name] = this;
    Publish();
}

void RequestsQueue::Destroyed() {
    // Erases the entry only if it is still this queue's, since another of the same name may have
    // replaced it.
    if (Queues()[name] == this) Queues().erase(name);
}

void RequestsQueue::ClearOrders() {
    for (const auto& [name, queue] : Queues()) {
        if (!queue) continue;
        // Neither side is told: OnRequestGot isn't called for orders dropped here.
        queue->currentGuestsInQueueForOrder.clear();
        queue->currentOrdersInQueue.clear();
        queue->Publish();
    }
}

void RequestsQueue::Add(IWaitingRequestGuest& guest) {
    const auto order = FindOrderFor(guest);
    if (order && guest.AssignRequest(*order)) {
        // Comes before Publish, while the first plaque on the board still shows the order just
        // taken.
        SendPlaque(guest.Who());
        std::erase(currentOrdersInQueue, order);
    } else if (!extraRequests || !guest.AssignRequest({extraRequests, {}})) {
        // A guest that refuses the oldest order is offered extraRequests as well, and waits only
        // if that fails too. The refused order keeps its place in front.
        currentGuestsInQueueForOrder.push_back(&guest);
    }
    Publish();
}

// Only the oldest order counts: a guest that had it already doesn't get the next one instead.
std::shared_ptr<const WaitingGuestRequest> RequestsQueue::FindOrderFor(const IWaitingRequestGuest& guest) const {
    if (currentOrdersInQueue.empty()) return nullptr;
    const auto& oldest = currentOrdersInQueue.front();
    if (guest.UniqRequestsList().empty()) return oldest;
    Log::Info(this, " *** Check uniq requests");
    if (!Contains(guest.UniqRequestsList(), oldest->RequestId())) return oldest;
    Log::Info(this, " *** Next req is uniq, exitting");
    return nullptr;
}

void RequestsQueue::Add(std::shared_ptr<const WaitingGuestRequest> order) {
    if (!currentGuestsInQueueForOrder.empty()) {
        // Copied, because the vector may shrink while the guest is assigned or removed.
        const Ref<IWaitingRequestGuest> guest = currentGuestsInQueueForOrder.front();
        if (Contains(guest->UniqRequestsList(), order->RequestId())) {
            Log::Info(this, " *** Guest already had " + order->RequestId());
            // The order counts as taken: its poster is told, and it is neither stored nor offered
            // to the guests behind.
            order->OnRequestGot();
            return;
        }
        if (guest->AssignRequest(*order)) {
            // No plaque flies here, as the order was never on the board.
            Remove(*guest);
            return;
        }
    }
    currentOrdersInQueue.push_back(std::move(order));
    Publish();
}

void RequestsQueue::Remove(IWaitingRequestGuest& guest) {
    // Compares ids. A guest that isn't in the list, for instance one already served, changes
    // nothing.
    const ObjectId id = Ref<IWaitingRequestGuest>(&guest).Id();
    std::erase_if(currentGuestsInQueueForOrder, [id](const Ref<IWaitingRequestGuest>& one) { return one.Id() == id; });
    Publish();
}

void RequestsQueue::Remove(const std::shared_ptr<const WaitingGuestRequest>& order) {
    // Compares pointers, so the caller has to pass the very object it added, not an equal one.
    std::erase(currentOrdersInQueue, order);
    Publish();
}

// From the board to the guest's bubble, so that the player sees who has taken the first wish.
void RequestsQueue::SendPlaque(const Personality* guest) const {
    constexpr float FlightTime = 0.7f, ScaleAtBubble = 0.8f;
    constexpr Vec2 BubbleCentre{0, 0.75f};  // from where it hangs
    if (board.empty() || !guest || !guest->transformAttacher) return;
    // A board entry is the picture of the wish; its parent is the plaque, and that is what gets
    // copied.
    SceneObject& first = *board.front()->Object().Parent();
    SceneObject& plaque = Instantiate(first, nullptr, first.Position());
    for (SpriteRenderer* picture : plaque.GetComponentsInChildren<SpriteRenderer>()) picture->sortingLayer = SortingLayer::Foreground;
    Sequence flight;
    // The target is read once, so the plaque doesn't follow a guest who walks on. Joining makes
    // the scaling run beside the move, and the copy is destroyed after both.
    flight.Append(Tween::Move(&plaque, guest->transformAttacher->Position() + BubbleCentre, FlightTime).With(Ease::SineInOut));
    flight.Join(Tween::Scale(&plaque, ScaleAtBubble, FlightTime)).AppendCall(Bind<&SceneObject::Destroy>(&plaque)).InGameTime().Play();
}

void RequestsQueue::Publish() const {
    ShowOrders();
    if (name != DefaultQueue) return;
    TreeVariables::Global().Set("ActiveGuests", static_cast<int>(currentGuestsInQueueForOrder.size()));
    TreeVariables::Global().Set("OrdersInQueue", static_cast<int>(currentOrdersInQueue.size()));
}

void RequestsQueue::ShowOrders() const {
    constexpr float Width = 0.56f;  // of a wish on its plaque; things that staff carry are drawn in many sizes
    for (std::size_t i = 0; i < board.size(); i++) {
        // With three places and two orders, the third kind is null and its plaque is hidden.
        const RequestConfig* kind = i < currentOrdersInQueue.size() ? currentOrdersInQueue[i]->kind.Get() : nullptr;
        board[i]->Object().Parent()->SetActive(kind);
        board[i]->sprite = kind ? IconOf(*kind) : nullptr;
        if (!board[i]->sprite) continue;
        const Vec2 size = board[i]->sprite->size;
        // Fits the longer side to Width: a picture twice as wide as high comes out 0.56 by 0.28
        // units.
        board[i]->Object().SetLocalScale(Vec2{1, 1} * (Width * SpriteRenderer::PixelsPerUnit / std::max(size.x, size.y)));
    }
}
