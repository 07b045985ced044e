// The tasks that post orders into a queue.

#include "engine/base/random.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/register.h"
#include "framework/core/log.h"
#include "gameplay/requests/request_config.h"
#include "gameplay/requests/requests_queue.h"

namespace {

// Posts an order, and waits until a guest has taken it unless told otherwise.
class AddOrderToQueue : public TreeTask {
public:
    Ref<RequestConfig> requestConfig;
    TreeValue<std::string> orderQueue;
    bool instantAction = false;  // the order stays in the queue when the task has ended

protected:
    void OnStart() override { Post(requestConfig); }
    TaskStatus OnUpdate() override { return isAssigned ? TaskStatus::Success : TaskStatus::Running; }
    void OnEnd() override {
        RequestsQueue* queue = instantAction || !order ? nullptr : RequestsQueue::Get(orderQueue.Get());
        if (queue) queue->Remove(order);
    }

    void Post(RequestConfig* kind) {
        isAssigned = instantAction;
        order = nullptr;
        RequestsQueue* queue = RequestsQueue::Get(orderQueue.Get());
        if (!queue || !kind) return Log::Error(this, queue ? "there is no wish to put on the list" : "the hotel has no list of wishes " + orderQueue.Get());
        Action<> got;
        if (!instantAction) got = Bind<&AddOrderToQueue::OnRequestGot>(this);
        order = std::make_shared<const WaitingGuestRequest>(WaitingGuestRequest{kind, got});
        queue->Add(order);
        Log::Info(this, "Add " + kind->Name() + " to " + queue->name);
    }

private:
    void OnRequestGot() { isAssigned = true; }

    std::shared_ptr<const WaitingGuestRequest> order;
    bool isAssigned = false;

    DESCRIBE(AddOrderToQueue, (TreeTask), (requestConfig, orderQueue, instantAction))
};

struct ColorOrder {
    Ref<::RequestConfig> RequestConfig;
    int Count = 1;  // how many times it may still be posted

    DESCRIBE(ColorOrder, (), (RequestConfig, Count))
};

// Posts one of several kinds, each as often as its count says.
class AddRandomColorOrderToQueue : public AddOrderToQueue {
public:
    bool isUnlimitedSpawn = false;
    std::vector<ColorOrder> RandomPool;

protected:
    void OnLoad() override { dynamicRandomPool = RandomPool; }
    void OnStart() override {
        isEmpty = dynamicRandomPool.empty();
        if (isEmpty) {
            Log::Error(this, Object().Name() + " has no colour left to post");
            return;
        }
        const auto picked = dynamicRandomPool.begin() + Random::Range(0, static_cast<int>(dynamicRandomPool.size()));
        const Ref<::RequestConfig> kind = picked->RequestConfig;
        if (!isUnlimitedSpawn && --picked->Count < 1) dynamicRandomPool.erase(picked);
        Post(kind);
    }
    TaskStatus OnUpdate() override { return isEmpty ? TaskStatus::Failure : AddOrderToQueue::OnUpdate(); }

private:
    std::vector<ColorOrder> dynamicRandomPool;  // what is left of it
    bool isEmpty = false;

    DESCRIBE(AddRandomColorOrderToQueue, (AddOrderToQueue), (isUnlimitedSpawn, RandomPool))
};

REGISTER(AddOrderToQueue);
REGISTER(ColorOrder);
REGISTER(AddRandomColorOrderToQueue);

}  // namespace
