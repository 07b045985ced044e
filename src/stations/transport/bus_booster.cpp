// Buses take home those who wait for a taxi: one for each time that the booster is used, one after the other.

#include <algorithm>
#include <deque>

#include "engine/base/log.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/register.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/services/sound_fx_controller.h"
#include "gameplay/boosters/gameplay_booster.h"
#include "gameplay/characters/guest.h"
#include "gameplay/operation/playable_entity.h"
#include "stations/requests/station_requests.h"
#include "stations/transport/car.h"

namespace {

class BusBooster : public GameplayBooster {
public:
    BoosterType Type() const override { return BoosterType::CallBus; }
    bool IsBoosterCanBeUsed() const override {
        return std::ranges::any_of(WhoWaits(), [](const Guest* guest) { return !guest->isVip; });
    }

    // Rich guests are marked, too, but don't ride with the others: a taxi comes for them.
    void StartBooster() override {
        BusSetup bus;
        for (Guest* guest : WhoWaits()) {
            guest->ActiveRequestBehaviour()->Variables().Set("IsBusBoosted", true);
            guest->SendRequestEvent("TaxiCalled");
            guest->request->SetCurrentState(RequestState::Finished);  // nobody gives up any more whom the bus will wait for
            if (!guest->isVip) bus.busCapacity++;
            ShowEffect(guest->Object().Position());
        }
        SoundFXController::Play(SoundType::Candies);
        if (bus.busCapacity == 0) return LogInfo("Нет гостей в очереди такси - 0");
        LogInfo("Всего гостей, которые пойдут в автобус - " + std::to_string(bus.busCapacity));
        plannedBuses.push_back(bus);
        isActive = true;
    }

    // For the tree of the bus, which calls the first one
    bool IsBusBoosterActive() const { return isActive; }
    bool BusCanBeCalled() const { return busCanBeCalled; }
    void CallBus() {
        if (plannedBuses.empty()) return;
        currentBus = plannedBuses.front();
        plannedBuses.pop_front();
        busCanBeCalled = busArrived = false;
        busCallBehavior->SendEvent("CallBus");
    }
    void BusArrivedToStopPoint() { busArrived = true; }
    void StopBusBooster() {
        isActive = busArrived = false;
        busCanBeCalled = true;
    }

    // For those of its riders
    bool BusArrived() const { return busArrived; }
    bool GuestSatInBus(SceneObject* rider) {  // not if it is full by now
        if (!busArrived) return false;
        SceneObject* const seat = bus->Seat(currentBus.seatsTaken++);
        bus->Expect(*rider, *seat, rider->GetComponent<Guest>()->isCouple ? bus->Seat(currentBus.seatsTaken++) : nullptr);
        bus->TakeIn(rider);
        if (++currentBus.busLoadedCounter == currentBus.busCapacity) SendBus();
        return true;
    }

protected:
    void Wake() override { EventsController::Subscribe<Game_Clear, &BusBooster::OnGameClear>(this); }

private:
    struct BusSetup {
        int busCapacity = 0, busLoadedCounter = 0;  // guests
        int seatsTaken = 0;                         // a couple needs two
    };

    // In line, and without a taxi.
    static std::vector<Guest*> WhoWaits() {
        std::vector<Guest*> guests = Scenes::FindAllInScene<Guest>(false);
        std::erase_if(guests, [](Guest* guest) {
            const auto* wish = dynamic_cast<const TaxiRequest*>(guest->request.get());
            if (!wish || !guest->HasLentTree() || wish->CurrentState() == RequestState::Expired) return true;
            const TreeVariables& state = guest->ActiveRequestBehaviour()->Variables();
            return !state.Get<bool>("CanBeBusBoosted") || state.Get<bool>("CalledTaxi") || state.Get<bool>("IsBusBoosted");
        });
        return guests;
    }

    void SendBus() {
        busArrived = false;
        busCallBehavior->SendEvent("BusFull");
        if (plannedBuses.empty()) StopBusBooster();
        else next = StartRoutine(CallNext());
    }
    Routine CallNext() {
        constexpr float Pause = 3;  // seconds
        co_await Seconds(Pause);
        CallBus();
    }

    void OnGameClear() {
        next.Stop();
        plannedBuses.clear();
        StopBusBooster();
        busCallBehavior->Restart();
    }

    Ref<BehaviorTree> busCallBehavior;
    Ref<Car> bus;

    std::deque<BusSetup> plannedBuses;
    BusSetup currentBus;
    bool isActive = false, busCanBeCalled = true, busArrived = false;
    RoutineHandle next;

    DESCRIBE(BusBooster, (GameplayBooster), (busCallBehavior, bus, BusCanBeCalled, CallBus, BusArrivedToStopPoint, StopBusBooster, BusArrived, GuestSatInBus))
};

// Tells whether somebody waits for a bus.
class IsBusActive : public TreeTask {
public:
    TreeValue<bool> result;

protected:
    TaskStatus OnUpdate() override {
        if (!booster) booster = Scenes::FindFirstInScene<BusBooster>();
        result.Set(booster && booster->IsBusBoosterActive());
        return TaskStatus::Success;
    }

private:
    Ref<BusBooster> booster;

    DESCRIBE(IsBusActive, (TreeTask), (result))
};

REGISTER(BusBooster);
REGISTER(IsBusActive);

}  // namespace
