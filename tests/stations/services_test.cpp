/*
 * Serves guests in a line that is built by hand, without a hotel around it. Each guest's behaviour
 * tree writes the events it receives into one shared log, and a test starts and ends tasks of an
 * employee at the service and compares that log and the line with what it expects. The later tests
 * add vehicles: a pool of taxis, and a boat that collects its passengers and lets them out at the
 * stops of their rooms.
 */
#include "engine/motion/clip_player.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/tree_task.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/services/object_pool.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/requests/request.h"
#include "gameplay/requests/request_config.h"
#include "gameplay/staff/employee.h"
#include "stations/services/taxi_call_station.h"
#include "stations/services/theatre_onsite_service.h"
#include "stations/transport/car.h"
#include "stations/transport/taxopark_controller.h"
#include "stations/transport/transport.h"
#include "stations/transport/transport_service.h"
#include "world.h"

// A station with a line, in which three guests stand whose request trees tell what they hear.
class ServicesTest : public WorldTest {
protected:
    ServicesTest() {
        // The members are built before this body runs, so A, B and C are already in line when the
        // places are added.
        for (int i = 0; i < 3; i++) queue.queuePositions.push_back(&SceneObject::Create("place"));
    }

    Guest& MakeGuest(const std::string& name) {
        SceneObject& object = SceneObject::Create(name);
        BehaviorTree& routine = object.AddComponent<BehaviorTree>();
        routine.treeName = "Routine";
        Guest& guest = object.AddComponent<Guest>();
        // The handlers are called long after this function has returned, so they hold their own
        // copies of both names. An entry in the log reads "A CompleteTask".
        for (const std::string event : {"CompleteTask", "TaxiCalled"})
            routine.AddHandler(event, Bind(&guest, [this, name, event] { heard.push_back(name + " " + event); }));
        guest.request = std::make_shared<Request>();
        guest.request->person = &guest;
        // Only an available request is served, so a test that wants a guest passed over changes
        // this state.
        guest.request->SetCurrentState(RequestState::Available);
        queue.SetInQueue(&object);
        return guest;
    }

    template <class Service>
    Service& MakeService() {
        Service& service = station.AddComponent<Service>();
        service.queue = &queue;
        // A guest who has been served leaves the line without further help, except at the taxi
        // terminal, which waits for Release().
        service.autoRelease = true;
        return service;
    }
    // A refused start isn't followed by OnEnd(), so false means that the service did no work at
    // all.
    bool Serve(GuestService& service, TaskStatus status = TaskStatus::Success) {
        if (!service.OnStart(employee)) return false;
        service.OnEnd(employee, status);
        return true;
    }
    std::vector<std::string> Heard() { return std::exchange(heard, {}); }

    // The order of these members matters: the guests join the line and write into the log, so both
    // have to exist before them.
    GuestQueue& queue = SceneObject::Create("line").AddComponent<GuestQueue>();
    SceneObject& station = SceneObject::Create("station");
    Employee& employee = SceneObject::Create("employee").AddComponent<Employee>();
    std::vector<std::string> heard;
    Guest &a = MakeGuest("A"), &b = MakeGuest("B"), &c = MakeGuest("C");
};

TEST_F(ServicesTest, GuestsAreServedOneAfterTheOther) {
    a.request->SetCurrentState(RequestState::Unavailable);  // still on its way to its place
    OnsiteService& photo = MakeService<OnsiteService>();
    EXPECT_TRUE(Serve(photo));
    // A stands in front but isn't available yet, so B is served, and its position of -1 says that
    // it has left the line.
    EXPECT_THAT(Heard(), testing::ElementsAre("B CompleteTask"));
    EXPECT_EQ(queue.GetPosition(b), -1);

    // Work that was cut off keeps the guest, until another level begins.
    EXPECT_TRUE(Serve(photo, TaskStatus::Failure));
    EXPECT_FALSE(Serve(photo));
    EXPECT_THAT(Heard(), testing::IsEmpty());
    // C was taken by the task that failed and couldn't be served again. The start of a level frees
    // it, after which it is served and only A, still unavailable, remains.
    EventsController::Fire(GameStartEvent{});
    EXPECT_TRUE(Serve(photo));
    EXPECT_FALSE(Serve(photo));
}

TEST_F(ServicesTest, NobodyOvertakesWhoeverStandsFirst) {
    CustomBehavioralRequest wanted, other;
    // The filter goes by the asset of the request. B has the wanted one but stands behind A, who
    // has another, so the bath refuses both until A leaves the line.
    a.request->asset = &other;
    b.request->asset = &wanted;
    OnsiteService& bath = MakeService<OnsiteService>();
    bath.orderFilter = {&wanted};
    EXPECT_FALSE(Serve(bath));
    queue.RemoveFromQueue(&a.Object());
    EXPECT_TRUE(Serve(bath));
}

TEST_F(ServicesTest, OneShowIsForEverybodyWhoIsThere) {
    station.AddComponent<ClipPlayer>();
    // The station sleeps while the theatre is added, so that its skeleton is set before it wakes.
    station.SetActive(false);
    TheatreOnsiteService& theatre = MakeService<TheatreOnsiteService>();
    theatre.skeleton = station.GetComponent<ClipPlayer>();
    station.SetActive(true);
    queue.RemoveFromQueue(&c.Object());

    // Start and end are called separately here, because a guest has to arrive between them.
    EXPECT_TRUE(theatre.OnStart(employee));
    EXPECT_THAT(Heard(), testing::ElementsAre("A CompleteTask", "B CompleteTask"));
    queue.SetInQueue(&c.Object());
    theatre.OnEnd(employee, TaskStatus::Success);
    // The end is told to those who were there at the start. C came during the show, hears nothing
    // and stays in line for the next one.
    EXPECT_THAT(Heard(), testing::ElementsAre("A CompleteTask", "B CompleteTask"));
    EXPECT_EQ(queue.GetGuestsAmountInQueue(), 1);
    EXPECT_TRUE(theatre.OnStart(employee));
}

TEST_F(ServicesTest, ATaxiIsCalledForTheNextWhileTheFirstStillStandsThere) {
    TaxiCallStation& terminal = MakeService<TaxiCallStation>();
    EXPECT_TRUE(Serve(terminal));
    // A has its taxi but is still in line. Its finished request lets the terminal pass over it and
    // call one for B.
    a.request->SetCurrentState(RequestState::Finished);
    EXPECT_TRUE(Serve(terminal));
    EXPECT_THAT(Heard(), testing::ElementsAre("A TaxiCalled", "B TaxiCalled"));
    EXPECT_EQ(queue.GetGuestsAmountInQueue(), 3);
    terminal.Release(&a.Object());
    EXPECT_EQ(queue.GetGuestsAmountInQueue(), 2);
}

TEST_F(ServicesTest, ATaxiTakesWhoHasASeatInIt) {
    SceneObject& original = SceneObject::Create("taxi");
    Car& taxi = original.AddComponent<Car>();
    taxi.CharactersCapacity = 2;
    // The seats are children of the taxi, so each copy that the pool makes has seats of its own.
    for (int i = 0; i < 2; i++) taxi.personPosition.push_back(&SceneObject::Create("seat", &original));
    TaxoparkController& park = SceneObject::Create("park").AddComponent<TaxoparkController>();
    park.TaxiObjects = &park.Object().AddComponent<ObjectPool>();
    park.TaxiObjects->objectInstance = &original;

    // As long as no car is active, the park itself is the place to stand.
    EXPECT_EQ(park.PlacePerson(), &park.Object());
    EXPECT_FALSE(park.ActiveCarIsFull());
    SceneObject* car = park.GetCar();
    car->SetActive(true);
    SceneObject* seat = park.PlacePerson();
    EXPECT_FALSE(park.ActiveCarIsFull());
    // The call inside the check takes the second seat, which fills the car of two. One more call
    // starts over with the first seat.
    EXPECT_NE(park.PlacePerson(), seat);
    EXPECT_TRUE(park.ActiveCarIsFull());
    EXPECT_EQ(park.PlacePerson(), seat);

    a.Object().SetParent(seat);
    park.SendCar();
    EXPECT_FALSE(park.HaveActiveCar());
    // When the car is switched off, its passenger is switched off as well and taken out of the
    // seat. The same car then comes back from the pool empty.
    car->SetActive(false);
    EXPECT_FALSE(a.Object().IsActiveSelf());
    EXPECT_TRUE(seat->Children().empty());
    EXPECT_EQ(park.GetCar(), car);
}

// A boat with two seats, which takes three. Where each colour's rooms are, it stops.
class TransportTest : public ServicesTest {
protected:
    TransportTest() {
        // The fields are filled while the station sleeps, and a frame runs only once the stops and
        // the guests' rooms are known too.
        station.SetActive(false);
        boat.transport = &SceneObject::Create("boat").AddComponent<Transport>();
        boat.transport->skeleton = &boat.transport->Object().AddComponent<ClipPlayer>();
        for (int i = 0; i < 2; i++) boat.transport->personPosition.push_back(&SceneObject::Create("seat", &boat.transport->Object()));
        boat.transportServiceBehavior = &SceneObject::Create("captain").AddComponent<BehaviorTree>();
        boat.transportCapacity = 3;
        AddStop(GuestRoomType::Colorless, 0);
        AddStop(GuestRoomType::Blue, 5);
        AddStop(GuestRoomType::Red, 1);
        AddStop(GuestRoomType::Yellow, 3);
        station.SetActive(true);
        Live(a, GuestRoomType::Blue);
        Live(b, GuestRoomType::Red);
        Live(c, GuestRoomType::Blue);
        Live(d, GuestRoomType::Yellow);
        RunFrame();
    }

    // The height is what the tests recognise a stop by.
    void AddStop(GuestRoomType type, float y) {
        SceneObject& stop = SceneObject::Create("stop");
        stop.SetPosition({0, y});
        boat.transportStopMap.push_back({type, &stop});
    }
    static void Live(Guest& guest, GuestRoomType type) {
        GuestRoom& room = SceneObject::Create("room").AddComponent<GuestRoom>();
        room.type = type;
        guest.SetGuestRoom(&room);
    }
    // The boat waits for this variable in the request tree of each passenger.
    static void Sit(Guest& guest) { guest.ActiveRequestBehaviour()->Variables().Set("ReadyForTransport", true); }
    bool HasLeft() { return boat.transportServiceBehavior->Variables().Get<bool>("ReadyToLeave"); }

    TransportService& boat = MakeService<TransportService>();
    Guest& d = MakeGuest("D");
};

TEST_F(TransportTest, AFullBoatGoesFromStopToStop) {
    EXPECT_TRUE(Serve(boat));
    EXPECT_FALSE(boat.OnStart(employee));  // the others come by themselves
    Run(0.6);
    EXPECT_THAT(Heard(), testing::ElementsAre("A CompleteTask", "B CompleteTask", "C CompleteTask"));
    EXPECT_EQ(queue.GetGuestsAmountInQueue(), 1);
    // With two of the three seated the boat still waits; it leaves within 1.1 seconds of the
    // third, who comes along although there are only two seats.
    Sit(a);
    Sit(b);
    Run(2);
    EXPECT_FALSE(HasLeft());
    Sit(c);
    Run(1.1);
    EXPECT_TRUE(HasLeft());
    EXPECT_TRUE(c.Object().IsUnder(boat.transport->Object()));

    // A and C live in blue rooms and B in a red one, which makes two stops. D, whose room is
    // yellow, was left behind.
    EXPECT_EQ(boat.GetTransportStopsAmount(), 2);
    std::vector<float> stops;
    while (SceneObject* stop = boat.GetNextStopPoint()) {
        stops.push_back(stop->Position().y);
        boat.CheckGuestsToLeaveOnStop(stop);
    }
    // Red at 1 comes before blue at 5, although blue was added first. The colourless stop at 0
    // comes last and isn't part of the two counted above.
    EXPECT_THAT(stops, testing::ElementsAre(1, 5, 0));
    EXPECT_FALSE(c.Object().IsUnder(boat.transport->Object()));
    // The boat takes nobody new until its trip is declared finished; then it is D's turn.
    boat.TransportFinished();
    EXPECT_TRUE(Serve(boat));
}

TEST_F(TransportTest, ItDoesntWaitForSomebodyWhoChangedItsMind) {
    EXPECT_TRUE(Serve(boat));
    // B and C were already expected on board. Once their requests have expired, A alone is enough
    // for the boat to leave.
    for (Guest* guest : {&b, &c, &d}) guest->request->SetCurrentState(RequestState::Expired);
    Sit(a);
    Run(1.5);
    EXPECT_TRUE(HasLeft());
    // Clearing the game also drops the route, so there is no next stop although the boat had
    // already left.
    EventsController::Fire(Game_Clear{});
    EXPECT_EQ(boat.GetNextStopPoint(), nullptr);
}
