#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/bind.h"
#include "engine/core/component.h"

class Personality;
class RequestConfig;
class SpriteRenderer;

// An order that waits in a queue.
struct WaitingGuestRequest {
    Ref<RequestConfig> kind;
    Action<> OnRequestGot;  // a guest took it, or had it already

    const std::string& RequestId() const;
};

// A guest that waits for an order.
class IWaitingRequestGuest {
public:
    virtual ~IWaitingRequestGuest() = default;
    virtual const std::vector<std::string>& UniqRequestsList() const = 0;  // kinds that it may not get again
    virtual bool AssignRequest(const WaitingGuestRequest& order) = 0;      // true: it takes the order
    virtual const Personality* Who() const { return nullptr; }             // or none, if nobody is to be seen
};

// Orders that the level posts, and guests that take them: first come, first served.
class RequestsQueue : public Component {
public:
    static constexpr const char* DefaultQueue = "default";

    std::string name = DefaultQueue;
    Ref<RequestConfig> extraRequests;  // offered to a guest for whom no order waits; never used up
    std::vector<Ref<SpriteRenderer>> board;  // shows the next orders, the first one first; hidden where none waits

    static RequestsQueue* Get(const std::string& name);  // no name: the default one
    static bool IsDefault(const std::string& name) { return name.empty() || name == DefaultQueue; }
    static void ClearOrders();

    void Add(IWaitingRequestGuest& guest);
    void Add(std::shared_ptr<const WaitingGuestRequest> order);
    void Remove(IWaitingRequestGuest& guest);
    void Remove(const std::shared_ptr<const WaitingGuestRequest>& order);

protected:
    void Wake() override;
    void Destroyed() override;

private:
    std::shared_ptr<const WaitingGuestRequest> FindOrderFor(const IWaitingRequestGuest& guest) const;
    void SendPlaque(const Personality* guest) const;
    void Publish() const;
    void ShowOrders() const;

    std::vector<Ref<IWaitingRequestGuest>> currentGuestsInQueueForOrder;
    std::vector<std::shared_ptr<const WaitingGuestRequest>> currentOrdersInQueue;

    DESCRIBE(RequestsQueue, (Component), (name, extraRequests, board))
};
