#pragma once

#include <memory>
#include <string>
#include <vector>

#include "gameplay/requests/requests_queue.h"
#include "gameplay/tasks/controllable_behavior.h"
#include "shared/request_state.h"

class Personality;
class Picture;
class Request;
class RequestBubbleView;

using RequestKinds = std::vector<Ref<RequestConfig>>;

// Makes a request of a kind and sees it through: its tree runs on one that the person lends, its patience runs down,
// its bubble shows, and what it brings counts for the level.
class StartOrder : public ControllableBehavior {
public:
    TreeValue<Ref<RequestConfig>> requestConfig;
    bool returnSuccess = true;               // also when the request expired
    std::vector<std::string> variablesList;  // of this tree, that the request's tree gets
    bool overrideRequestsOperator = true;    // the request says which role serves the guest
    Ref<Picture> overrideRequestsIcon;

protected:
    void OnStart() override;
    TaskStatus OnUpdate() override;
    void OnEnd() override;

    void Lend();
    void SetRequest(std::shared_ptr<Request> newRequest);

    Ref<Personality> person;
    std::shared_ptr<Request> request;

private:
    void OnRequestUpdate(Request& changed);
    void ShowBubble();
    void PlayAngryEmotion();

    RequestState heardState = RequestState::Unavailable;
    Ref<RequestBubbleView> bubbleView;

    DESCRIBE(StartOrder, (ControllableBehavior), (requestConfig, returnSuccess, variablesList, overrideRequestsOperator, overrideRequestsIcon))
};

// Takes the kind from an order queue, or from the person's own list.
class TakeAndStartRequest : public StartOrder, public IWaitingRequestGuest {
public:
    TreeValue<std::string> orderQueue;  // the default one unless named
    bool isFromQueue = true;
    TreeValue<int> requestsCounter;     // the place in the own list, from 1
    TreeValue<RequestKinds> localRequests;

    const std::vector<std::string>& UniqRequestsList() const override;
    bool AssignRequest(const WaitingGuestRequest& order) override;
    const Personality* Who() const override { return person; }

protected:
    void OnStart() override;
    TaskStatus OnUpdate() override;
    void OnEnd() override;

    DESCRIBE(TakeAndStartRequest, (StartOrder), (orderQueue, isFromQueue, requestsCounter, localRequests))
};
