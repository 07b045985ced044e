/*
 * Runs a request as a step in a character's tree: it borrows a free tree from the person, ties the
 * request to it and updates both. StartOrder creates the request when it starts, while
 * TakeAndStartRequest receives it through AssignRequest, from a queue or its own list; TakeRequest
 * just notes the kind. OnRequestUpdate turns changes of state into a bubble, a bonus or a reported
 * failure. Lend has to come before SetRequest, and OnEnd removes the handlers and gives the tree
 * back.
 */
#include "gameplay/requests/start_order.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/draw/picture.h"
#include "engine/trees/register.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "framework/core/log.h"
#include "framework/levels/goals_config.h"
#include "framework/session/level_run.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/characters/regular_guest.h"
#include "gameplay/presentation/request_bubble_view.h"
#include "gameplay/requests/check_in_request.h"
#include "gameplay/requests/request.h"
#include "gameplay/requests/request_config.h"

REGISTER(StartOrder);
REGISTER(TakeAndStartRequest);

namespace {

// Does the running hotel list the kind of that request?
bool IsListed(const Request& request, std::vector<Ref<RequestConfig>> LocationConfig::*list) {
    const LocationConfig* hotel = LocationConfig::Instance();
    // The member pointer picks which of the hotel's lists is searched, and kinds are matched by
    // id. With no running hotel nothing is listed.
    return hotel && std::ranges::find(hotel->*list, request.asset.Id(), &Ref<RequestConfig>::Id) != (hotel->*list).end();
}

bool IsSpecial(const Request& request) {
    const auto* checkIn = dynamic_cast<const CheckInRequest*>(&request);
    // A check-in request with moveOut set is a check-out and isn't special, even if its kind is
    // listed.
    const bool isCheckOut = checkIn && checkIn->moveOut;
    return !isCheckOut && IsListed(request, &LocationConfig::specialRequests);
}

void ReportFailure(Request& request) {
    // To be forgiven, a request needs both its own isSafeRequest flag and a place in the hotel's
    // safeRequests.
    EventsController::Fire(GoalRequestFailed{.request = &request,
                                             .isSpecial = IsSpecial(request),
                                             .isForgiven = request.isSafeRequest && IsListed(request, &LocationConfig::safeRequests)});
}

}  // namespace

void StartOrder::Lend() {
    person = GetComponent<Personality>();
    // Drops the request of an earlier run, so that OnUpdate can't go on with it.
    request = nullptr;
    behavior = person ? person->GetFreeTreeForRequest() : nullptr;
}

void StartOrder::OnStart() {
    Lend();
    RequestConfig* kind = requestConfig.Get();
    if (!kind) Log::Error(this, Object().Name() + " has no request to start");
    // Without a free tree or a kind the request stays empty, and the first OnUpdate fails.
    if (behavior && kind) SetRequest(kind->CreateRequest(*person));
}

void StartOrder::SetRequest(std::shared_ptr<Request> newRequest) {
    request = std::move(newRequest);
    if (!request) return;
    // The starting state counts as heard, so a notice that repeats it is ignored; that is why
    // orderState is set by hand below.
    heardState = request->CurrentState();
    // Called here and not in OnStart, because a queue may deliver the request long after the task
    // has started.
    ControllableBehavior::OnStart();
    behavior->Variables().Set("orderState", request->CurrentState());
    if (auto* behavioral = dynamic_cast<BehavioralRequest*>(request.get())) {
        behavioral->InitBehavior(*behavior, overrideRequestsOperator);
        if (overrideRequestsIcon) behavioral->ForceRequestIcon(overrideRequestsIcon);
    }
    behavior->AddHandler("get-angry", Bind<&StartOrder::PlayAngryEmotion>(this));
    for (const std::string& name : variablesList) {
        // Forwarded once, as the request is set. A name that this tree doesn't have is logged and
        // skipped.
        if (const TreeVariable* variable = Tree().Variables().Find(name)) behavior->Variables().Set(name, variable->GetValue());
        else Log::Warning(this, "SpawnGuest: Something went horribly wrong when trying to forward variable named: " + name);
    }
    person->request = request;
    person->OnRequestUpdate.Add(Bind<&StartOrder::OnRequestUpdate>(this));
}

TaskStatus StartOrder::OnUpdate() {
    if (!request) return TaskStatus::Failure;
    // Time passes before the tree runs, so a request that expires in this update is already
    // Expired when the result is judged.
    request->Update(Clock::Delta());
    const TaskStatus status = ControllableBehavior::OnUpdate();
    const bool isLost = request->CurrentState() == RequestState::Expired && !returnSuccess;
    // Changes one case: a tree that succeeds although its request expired gives Failure, unless
    // returnSuccess is set. Running and Failure pass through.
    return status == TaskStatus::Success && isLost ? TaskStatus::Failure : status;
}

// Locks tell the person as well, so each state is acted on once.
void StartOrder::OnRequestUpdate(Request& changed) {
    // The exchange stores the new state and returns the old one. From Available to Finished the
    // two differ and the change is handled; a second notice of Finished finds them equal and
    // stops. The pointer is tested first, so another request can't overwrite heardState.
    if (&changed != request.get() || std::exchange(heardState, changed.CurrentState()) == changed.CurrentState()) return;
    behavior->Variables().Set("orderState", changed.CurrentState());
    // A request that becomes Available again keeps the bubble it has.
    if (changed.CurrentState() == RequestState::Available && !bubbleView) {
        ShowBubble();
    } else if (changed.CurrentState() == RequestState::Finished) {
        // Stored in the request before it is earned. The test of heardState above keeps a repeated
        // notice from earning it twice.
        changed.requestBonus = changed.GetRequestBonuses();
        LevelRun::Earn(*changed.requestBonus);
    } else if (changed.CurrentState() == RequestState::Expired) {
        ReportFailure(changed);
        behavior->SendEvent("expired");
    }
}

void StartOrder::ShowBubble() {
    bubbleView = RequestBubbleView::Take(request->GetBubbleRole());
    // If no bubble is to be had, the request simply runs on without one.
    if (!bubbleView) return;
    const auto noneMayFail = GoalsConfigManager::specialRequestsFailGoal;
    bubbleView->ShowBubble(request);
    // Marked only on levels where the goal that forbids failing special requests is active.
    bubbleView->MarkSpecial(noneMayFail && noneMayFail->IsActiveOnLevel() && IsSpecial(*request));
    bubbleView->IsOnRight(person->IsLookingOnRight());
    bubbleView->UpdateCanvasState(true);
    const bool isCouple = dynamic_cast<MarriedCoupleGuest*>(person.Get());
    // A couple gets the bubble attached in any case, other persons only if the request asks for
    // it. The callback follows, when attachedBubble is already set.
    if (isCouple || request->attachBubbleToPerson) person->attachedBubble = bubbleView;
    if (isCouple) person->onBubbleAttached();
}

// Of a couple only the one who asks is cross.
void StartOrder::PlayAngryEmotion() {
    // The qualified name calls the base version directly and so bypasses an override in the
    // person's class.
    person->Personality::PlayEmote(Emotion::Angry);
}

void StartOrder::OnEnd() {
    // Lets the next run take a new bubble, since OnRequestUpdate shows one only while this is
    // empty.
    bubbleView = nullptr;
    // A request implies that person and behavior were there when it was set; without one no
    // handler was added, and person may be null.
    if (request) {
        person->OnRequestUpdate.Remove(Bind<&StartOrder::OnRequestUpdate>(this));
        request->OnEnd();
        behavior->RemoveHandler("get-angry", Bind<&StartOrder::PlayAngryEmotion>(this));
    }
    ControllableBehavior::OnEnd();
    if (person) person->FreeBehaviourTree(behavior);
}

namespace {

const std::vector<std::string>& UniqRequestsOf(const Personality* person) {
    // Static, so that the returned reference stays valid for persons who aren't guests.
    static const std::vector<std::string> none;
    const Guest* guest = dynamic_cast<const Guest*>(person);
    return guest ? guest->uniqRequestsStorage : none;
}

// A guest doesn't get a unique kind twice.
void Remember(const Request& request, const RequestConfig& kind, Personality* person) {
    if (Guest* guest = request.IsUniqPerPerson ? dynamic_cast<Guest*>(person) : nullptr) guest->uniqRequestsStorage.push_back(kind.Name());
}

// From the queue, at once or later; or that number of the own list.
void Take(IWaitingRequestGuest& taker, const std::string& queueName, bool isFromQueue, int number, const RequestKinds& own) {
    // Raised as soon as the taking starts, before there is a request, and lowered by EndTaking, so
    // the two calls must come in pairs. Only the queue's name counts: a task that uses its own
    // list under an empty name is included.
    if (RequestsQueue::IsDefault(queueName)) EventsController::Fire(ActiveRequestCountChangedEvent{1});
    if (isFromQueue) {
        // Add may call AssignRequest before it returns, so the taker has to be ready by now.
        if (RequestsQueue* queue = RequestsQueue::Get(queueName)) queue->Add(taker);
    } else if (number >= 1 && number <= static_cast<int>(own.size()) && own[number - 1]) {
        // Numbers start at 1: of three kinds, 1 takes own[0] and 3 takes own[2], while 0 and 4 end
        // in the error below.
        taker.AssignRequest({own[number - 1], {}});
    } else {
        Log::Error<TakeAndStartRequest>("There is no request number " + std::to_string(number));
    }
}

void EndTaking(IWaitingRequestGuest& taker, const std::string& queueName, bool isFromQueue) {
    if (RequestsQueue::IsDefault(queueName)) EventsController::Fire(ActiveRequestCountChangedEvent{-1});
    if (!isFromQueue) return;
    // Matters if the task ends while it still waits; a taker already served is no longer in the
    // list.
    if (RequestsQueue* queue = RequestsQueue::Get(queueName)) queue->Remove(taker);
}

}  // namespace

const std::vector<std::string>& TakeAndStartRequest::UniqRequestsList() const {
    return UniqRequestsOf(person);
}

void TakeAndStartRequest::OnStart() {
    // First, because Take may assign a request at once, and that needs the person and the tree.
    Lend();
    Take(*this, orderQueue.Get(), isFromQueue, requestsCounter.Get(), localRequests.Get());
}

bool TakeAndStartRequest::AssignRequest(const WaitingGuestRequest& order) {
    // Refusing without a tree leaves the order with the queue.
    if (!behavior) return false;
    SetRequest(order.kind->CreateRequest(*person));
    if (request) Remember(*request, *order.kind, person);
    requestConfig.Set(order.kind);
    order.OnRequestGot();
    return true;
}

TaskStatus TakeAndStartRequest::OnUpdate() {
    // Until the queue delivers, the task waits instead of failing as the base would. With its own
    // list there is nothing to wait for, so a missing request fails.
    return !request && isFromQueue ? TaskStatus::Running : StartOrder::OnUpdate();
}

void TakeAndStartRequest::OnEnd() {
    // Leaves the queue first, so that no order can arrive once the tree has been given back.
    EndTaking(*this, orderQueue.Get(), isFromQueue);
    StartOrder::OnEnd();
}

namespace {

// Refuses some kinds; the order then stays with the queue. A unique kind that it takes may come again.
class FilteredTakeAndStartRequest : public TakeAndStartRequest {
public:
    TreeValue<RequestKinds> filter;

    bool AssignRequest(const WaitingGuestRequest& order) override {
        // The request is made before the decision, because the filter compares the asset it
        // carries. If refused it is dropped, and OnRequestGot isn't called.
        std::shared_ptr<Request> made = behavior ? order.kind->CreateRequest(*person) : nullptr;
        const RequestKinds refused = filter.Get();
        if (!made || std::find(refused.begin(), refused.end(), made->asset) != refused.end()) return false;
        order.OnRequestGot();
        SetRequest(std::move(made));
        requestConfig.Set(order.kind);
        return true;
    }

    DESCRIBE(FilteredTakeAndStartRequest, (TakeAndStartRequest), (filter))
};

// Takes a kind without starting it.
class TakeRequest : public TreeTask, public IWaitingRequestGuest {
public:
    TreeValue<Ref<RequestConfig>> savedRequest;
    TreeValue<std::string> orderQueue;
    bool isFromQueue = true;
    TreeValue<int> requestsCounter;
    TreeValue<RequestKinds> localRequests;

    const std::vector<std::string>& UniqRequestsList() const override { return UniqRequestsOf(person); }
    bool AssignRequest(const WaitingGuestRequest& order) override {
        // Made just so that Remember can read whether it is unique, then thrown away; what is kept
        // is the kind.
        if (const auto made = order.kind->CreateRequest(*person)) Remember(*made, *order.kind, person);
        savedRequest.Set(order.kind);
        order.OnRequestGot();
        return true;
    }

protected:
    void OnStart() override {
        person = GetComponent<Guest>();
        // Has to come before Take, which may fill it at once; a kind from an earlier run would end
        // the wait too soon.
        savedRequest.Set(nullptr);
        Take(*this, orderQueue.Get(), isFromQueue, requestsCounter.Get(), localRequests.Get());
    }
    TaskStatus OnUpdate() override { return savedRequest.Get() ? TaskStatus::Success : TaskStatus::Running; }
    void OnEnd() override { EndTaking(*this, orderQueue.Get(), isFromQueue); }

private:
    Ref<Guest> person;

    DESCRIBE(TakeRequest, (TreeTask), (savedRequest, orderQueue, isFromQueue, requestsCounter, localRequests))
};

REGISTER(FilteredTakeAndStartRequest);
REGISTER(TakeRequest);

}  // namespace
