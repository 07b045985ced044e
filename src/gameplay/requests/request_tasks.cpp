// Small tasks around the request that a character has, or may get.

#include <algorithm>

#include "engine/core/scenes.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/register.h"
#include "engine/ui/collider.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "gameplay/characters/guest.h"
#include "gameplay/movement/path_point.h"
#include "gameplay/operation/playable_entity.h"
#include "gameplay/requests/item_requests.h"
#include "gameplay/requests/request.h"
#include "gameplay/requests/start_order.h"
#include "gameplay/tasks/station_call.h"

namespace {

// The current request of the character that an object is, or none.
Request* RequestOf(SceneObject* object) {
    // No object, no Personality on it and no current request all give null. The pointer is raw and
    // doesn't keep the request alive, so use it at once and don't store it.
    const Personality* person = object ? object->GetComponent<Personality>() : nullptr;
    return person ? person->request.get() : nullptr;
}

class SetRequestState : public TreeTask {
public:
    TreeValue<RequestState> state;

protected:
    TaskStatus OnUpdate() override {
        const Personality* person = GetComponent<Personality>();
        // Holds a share of the request during the call, so that it outlives SetCurrentState even
        // if the person's request is replaced meanwhile.
        const std::shared_ptr<Request> request = person ? person->request : nullptr;
        if (!request) return TaskStatus::Failure;
        request->SetCurrentState(state.Get());
        return TaskStatus::Success;
    }

    DESCRIBE(SetRequestState, (TreeTask), (state))
};

class PauseRequest : public TreeTask {
public:
    TreeValue<bool> state;

protected:
    TaskStatus OnUpdate() override {
        Request* request = RequestOf(&Object());
        // Fails at once without a request, whereas StopGuestRequestTime keeps waiting for one.
        if (!request) return TaskStatus::Failure;
        request->IsPaused = state.Get();
        return TaskStatus::Success;
    }

    DESCRIBE(PauseRequest, (TreeTask), (state))
};

class SetOrderSpeed : public TreeTask {
public:
    TreeValue<Ref<SceneObject>> guest;
    RequestSpeed orderSpeed = RequestSpeed::Perfect;

protected:
    void OnStart() override {
        // Done once at the start; a guest without a request is passed over silently.
        if (Request* request = RequestOf(guest.Get())) request->SetSpeedState(orderSpeed);
    }

    DESCRIBE(SetOrderSpeed, (TreeTask), (guest, orderSpeed))
};

// Waits for the guest's request to be there.
class StopGuestRequestTime : public TreeTask {
public:
    TreeValue<Ref<SceneObject>> guest;
    bool isFreezed = true;

protected:
    TaskStatus OnUpdate() override {
        Request* request = RequestOf(guest.Get());
        // Running makes the tree ask again, so a guest may be named here before its request
        // exists. The freeze is applied once, on the first update that finds a request.
        if (!request) return TaskStatus::Running;
        request->Freeze(isFreezed);
        return TaskStatus::Success;
    }

    DESCRIBE(StopGuestRequestTime, (TreeTask), (guest, isFreezed))
};

// From now on the person refuses this kind.
class SkipOrder : public TreeTask {
public:
    Ref<RequestConfig> order;

protected:
    void OnStart() override {
        const Personality* person = GetComponent<Personality>();
        // The list lives in the person's logic tree. Without that tree, or without the variable in
        // it, the task changes nothing.
        TreeVariable* forbidden = person && person->LogicBehavior() ? person->LogicBehavior()->Variables().Find("forbidenOrders") : nullptr;
        if (!forbidden) return;
        // Changes a copy and writes it back with Set. Duplicates aren't filtered: skipping the
        // same kind twice lists it twice.
        RequestKinds kinds = forbidden->Get<RequestKinds>();
        kinds.push_back(order);
        forbidden->Set(kinds);
    }

    DESCRIBE(SkipOrder, (TreeTask), (order))
};

// The person's main requests are this one alone.
class SetCurrentGuestRequest : public TreeTask {
public:
    GuestRequestData request;

protected:
    TaskStatus OnUpdate() override {
        Personality* person = GetComponent<Personality>();
        if (!person) return TaskStatus::Failure;
        person->FillRequests(std::nullopt, GuestRequests{request}, std::nullopt);
        return TaskStatus::Success;
    }

    DESCRIBE(SetCurrentGuestRequest, (TreeTask), (request))
};

class HasAdditionalRequestOfType : public TreeTask {
public:
    TreeValue<Ref<RequestConfig>> requestConfig;

protected:
    TaskStatus OnUpdate() override {
        const Personality* person = GetComponent<Personality>();
        const RequestConfig* kind = requestConfig.Get();
        // A current request is needed too: a person who has the additional kind but no request at
        // the moment gives Failure.
        return person && person->request && kind && person->HasAdditionalRequestOfType(*kind) ? TaskStatus::Success : TaskStatus::Failure;
    }

    DESCRIBE(HasAdditionalRequestOfType, (TreeTask), (requestConfig))
};

class GetFirstFromRequestList : public TreeTask {
public:
    TreeValue<RequestKinds> requestsPool;
    TreeValue<Ref<RequestConfig>> storeResult;

protected:
    TaskStatus OnUpdate() override {
        // Takes the front off the list: from [A, B] it stores A and leaves [B]. An empty list
        // gives Failure and leaves storeResult as it was.
        RequestKinds kinds = requestsPool.Get();
        if (kinds.empty()) return TaskStatus::Failure;
        storeResult.Set(kinds.front());
        kinds.erase(kinds.begin());
        requestsPool.Set(kinds);
        return TaskStatus::Success;
    }

    DESCRIBE(GetFirstFromRequestList, (TreeTask), (requestsPool, storeResult))
};

class SetFoodExpired : public TreeTask {
public:
    std::string foodName;  // an object that tutorials know by this name

protected:
    void OnStart() override {
        SceneObject* food = TutorialObject(foodName);
        // The second call depends on the first: if StopStorageLogic doesn't succeed, the food
        // isn't marked as expired.
        if (CallStation(food, "StopStorageLogic")) CallStation(food, "SetExpiredState");
    }

    DESCRIBE(SetFoodExpired, (TreeTask), (foodName))
};

class SetRequestToCook : public TreeTask {
public:
    Ref<SelfGoItemRequestConfig> cookRequests;
    std::string cook = "FoodGenerator";  // the point where his station stands

protected:
    void OnStart() override {
        // The point is looked up by name each time the task starts, and the kind travels as the
        // one argument of the call.
        CallStation(PathPoint::FindObject(cook), "SetCookRequests", std::array{Value(cookRequests.Get())});
    }

    DESCRIBE(SetRequestToCook, (TreeTask), (cookRequests, cook))
};

// Waits until some guest's request reaches a state.
class WaitGuestRequest : public TreeTask {
public:
    bool disableInteractions = false;       // meanwhile no station can be tapped
    Ref<RequestConfig> request;             // any kind unless given
    RequestState state = RequestState::Available;
    TreeValue<Ref<SceneObject>> guest;      // any guest unless given
    TreeValue<Ref<SceneObject>> resultGuest;
    bool waitForNew = false;                // one that is in that state already doesn't count

protected:
    void OnStart() override {
        // A match left from an earlier run would end the task on its first update.
        found = nullptr;
        // The first fitting guest wins. The test of found stands before Fits because Fits also
        // writes resultGuest, which a later guest would otherwise overwrite.
        if (!waitForNew)
            for (const Guest* one : Scenes::FindAllInScene<Guest>(false))
                if (!found && Fits(one->request.get())) found = one->request.get();
        // Needed even when the scan has found a request: it may leave the state before OnUpdate
        // looks, and OnStateChanged then clears it.
        EventsController::Subscribe<&WaitGuestRequest::OnStateChanged>(this);
        if (!disableInteractions) return;
        for (const PlayableEntity* station : Scenes::FindAllInScene<PlayableEntity>())
            for (Collider2D* collider : station->Object().GetComponents<Collider2D>()) {
                // Colliders that are off already aren't recorded, so OnEnd doesn't switch on what
                // something else had switched off.
                if (!collider->IsEnabled()) continue;
                collider->SetEnabled(false);
                disabledColliders.push_back(collider);
            }
    }

    TaskStatus OnUpdate() override { return found ? TaskStatus::Success : TaskStatus::Running; }

    void OnEnd() override {
        EventsController::Unsubscribe<&WaitGuestRequest::OnStateChanged>(this);
        // The exchange empties the list, so the next run starts with none. Colliders destroyed in
        // the meantime are skipped by the test of the reference.
        for (const Ref<Collider2D>& collider : std::exchange(disabledColliders, {}))
            if (collider) collider->SetEnabled(true);
    }

private:
    // Before the task looks, it may be over again.
    void OnStateChanged(const StateUpdateStruct& event) {
        // An event that carries the state the request has now is passed over. Otherwise the
        // request is tested afresh: it becomes the match, or stops being it if it no longer fits.
        if (event.request->CurrentState() == event.state) return;
        if (Fits(event.request)) found = event.request;
        else if (event.request == found) found = nullptr;
    }

    // More than a test: on success it also stores the guest in resultGuest.
    bool Fits(const Request* one) {
        if (!one || !one->person || (request && one->asset != request)) return false;
        SceneObject* object = &one->person->Object();
        // A bound variable that is empty fits nobody, because object is never null here. Any guest
        // will do only if the value is both unbound and empty.
        if ((guest.IsBound() || guest.Get()) && guest.Get() != object) return false;
        if (one->CurrentState() != state) return false;
        // Written after all tests, so a failed one leaves the variable alone. It isn't cleared if
        // the match is lost again before OnUpdate.
        if (resultGuest.IsBound()) resultGuest.Set(object);
        return true;
    }

    // Serves as a mark: it is tested for null and compared with other pointers, but never
    // followed.
    const Request* found = nullptr;  // may be gone by now
    std::vector<Ref<Collider2D>> disabledColliders;

    DESCRIBE(WaitGuestRequest, (TreeTask), (disableInteractions, request, state, guest, resultGuest, waitForNew))
};

REGISTER(SetRequestState);
REGISTER(PauseRequest);
REGISTER(SetOrderSpeed);
REGISTER(StopGuestRequestTime);
REGISTER(SkipOrder);
REGISTER(SetCurrentGuestRequest);
REGISTER(HasAdditionalRequestOfType);
REGISTER(GetFirstFromRequestList);
REGISTER(SetFoodExpired);
REGISTER(SetRequestToCook);
REGISTER(WaitGuestRequest);

}  // namespace
