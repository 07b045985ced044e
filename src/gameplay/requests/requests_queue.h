#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

class RequestConfig;

// An order that waits in a queue.
class IWaitingGuestRequest {
public:
    virtual ~IWaitingGuestRequest() = default;
    virtual std::string RequestId() const = 0;
    virtual RequestConfig* GetRequestConfig() const = 0;
    virtual void OnRequestGot() = 0;  // a guest took it, or had it already
};

// A guest that waits for an order.
class IWaitingRequestGuest {
public:
    virtual ~IWaitingRequestGuest() = default;
    virtual const std::vector<std::string>& UniqRequestsList() const = 0;  // kinds that it may not get again
    virtual bool AssignRequest(IWaitingGuestRequest& order) = 0;           // true: it takes the order
};

// Orders that the level posts, and guests that take them: first come, first served.
class RequestsQueue : public Component {
public:
    static constexpr const char* DefaultQueue = "default";

    std::string name = DefaultQueue;
    Ref<RequestConfig> extraRequests;  // offered to a guest for whom no order waits; never used up

    static RequestsQueue* Get(const std::string& name);  // no name: the default one
    static bool IsDefault(const std::string& name) { return name.empty() || name == DefaultQueue; }
    static void ClearOrders();

    void Add(IWaitingRequestGuest& guest);
    void Add(IWaitingGuestRequest& order);
    void Remove(IWaitingRequestGuest& guest);
    void Remove(IWaitingGuestRequest& order);

protected:
    void Wake() override;
    void Destroyed() override;

private:
    IWaitingGuestRequest* FindOrderFor(const IWaitingRequestGuest& guest) const;
    void UpdateCounters() const;

    std::vector<IWaitingRequestGuest*> currentGuestsInQueueForOrder;
    std::vector<IWaitingGuestRequest*> currentOrdersInQueue;

    DESCRIBE(RequestsQueue, (Component), (name, extraRequests))
};
