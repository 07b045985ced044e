// A whole level in a small hotel with test stations: the game's own trees, guests and staff.

#include <filesystem>

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/motion/animator.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/tree_asset.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "events/records/level_events.h"
#include "framework/levels/goals_config.h"
#include "framework/levels/level_config.h"
#include "gameplay/characters/guest.h"
#include "gameplay/characters/guest_config.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/characters/regular_guest.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/director/new_guest.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/hotel/reception_part.h"
#include "gameplay/items/global_pool.h"
#include "gameplay/items/item.h"
#include "gameplay/items/item_user_custom.h"
#include "gameplay/movement/movement_controller.h"
#include "gameplay/requests/check_in_request.h"
#include "gameplay/requests/picking_requests.h"
#include "gameplay/requests/requests_queue.h"
#include "gameplay/staff/availability_trigger.h"
#include "gameplay/staff/employee.h"
#include "gameplay/staff/employee_tasks.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "profile/boosters_node.h"
#include "session/game_session_controller.h"
#include "ui/hud/game_ui_controller.h"
#include "world.h"

namespace {

// Has a hotel, but loads no levels.
class QuietSession : public GameSessionController {
protected:
    // Calls HotelScene::Wake directly and so skips what GameSessionController does on waking. With
    // Enabled and Disabled empty as well, the tests begin their levels themselves.
    void Wake() override { HotelScene::Wake(); }
    void Enabled() override {}
    void Disabled() override {}

    DESCRIBE(QuietSession, (GameSessionController), ())
};

// Serves whoever stands first in line: gives the first free room, or lets the guest go.
class TestDesk : public ReceptionPart {
public:

    // Finds the first guest whose request is Available and not locked. Guests still walking up, or
    // held behind another, are passed over. With no such guest the result is null, which OnStart
    // turns into a refusal.
    Guest* Waiting() const {
        return GetComponent<GuestQueue>()->GetFirstInQueue([](const Guest& guest) {
            return guest.request && guest.request->CurrentState() == RequestState::Available && !guest.request->IsLocked();
        });
    }
    bool OnStart(Employee&) override { return Waiting(); }
    TaskStatus OnUpdate(Employee&) override { return TaskStatus::Success; }
    // The base class ends the task first. The guest is then looked up anew, since the one seen by
    // OnStart may have given up meanwhile. In a full hotel FreeRoom returns null, TryMoveIn fails
    // and the guest stays in line for another tap. Otherwise the room is given, then the request
    // hears suite-ready, and last the guest leaves the queue, so that Waiting can offer the next
    // one.
    void OnEnd(Employee& employee, TaskStatus status) override {
        ReceptionPart::OnEnd(employee, status);
        Guest* guest = status == TaskStatus::Success ? Waiting() : nullptr;
        if (!guest) return;
        // The director and the script both fill CheckInPool with CheckIn_Calm, so whoever waits at
        // this desk has a CheckInRequest and the unchecked cast holds.
        if (IsMoveInReceprion() && !static_cast<CheckInRequest&>(*guest->request).TryMoveIn(FreeRoom(*guest))) return;
        guest->ActiveRequestBehaviour()->SendEvent("suite-ready");
        GetComponent<GuestQueue>()->RemoveFromQueue(&guest->Object());
    }
    // Takes the first room that would have the guest. The null wish leaves colours out of account,
    // and null is returned when nothing is free.
    static GuestRoom* FreeRoom(const Guest& guest) {
        for (GuestRoom* room : Scenes::FindAllInScene<GuestRoom>())
            if (room->IsRoomAvailable(&guest, nullptr)) return room;
        return nullptr;
    }

    DESCRIBE(TestDesk, (ReceptionPart), ())
};

class TestMachine : public PlayableEntity {
public:
    void OnEnd(Employee& employee, TaskStatus status) override {
        PlayableEntity::OnEnd(employee, status);
        // A finished visit puts one new drink into the worker's hands; one that was broken off
        // gives nothing.
        if (status == TaskStatus::Success) employee.PickUpItem(Instantiate("drink"));
    }

    DESCRIBE(TestMachine, (PlayableEntity), ())
};

// The scene below names these three classes as components, so they must be registered before it is
// loaded.
REGISTER(QuietSession);
REGISTER(TestDesk);
REGISTER(TestMachine);

// Pairs of a data path and its JSON, written out by the HotelDayTest constructor. The tests lean
// on numbers from here: a room earns 2 at check-in and 4 at check-out, so a served guest is worth
// 6, and it adds 5 to the patience for drinks. There are two rooms, two places at the check-in and
// one at the check-out. The test director waits for level-started, then repeats sending a guest
// and pausing for OrderGuestCooldown.
constexpr const char* SmallHotel[][2] = {
    {"templates/drink", R"~({"components": {"Item": {"specifier": {"Name": "DrinkItem"}}}})~"},
    {"locations/Small", R"~({"hotelName": "WestRoad", "guestSample": "characters/guest",
        "vipGuestSample": "characters/guest", "vipGuestConfig": "guests/Sheikh", "hotelUpgrades": "upgrades/All"})~"},
    {"upgrades/All", R"~({"hotelName": "WestRoad", "setOfUpgradesForHotel": ["upgrades/Rooms"]})~"},
    {"upgrades/Rooms", R"~({"class": "HotelServiceUpgrade", "upgradeType": "GuestRoom", "upgradeLevels": [
        {"goldCheckInPrice": 2, "goldCheckOutPrice": 4, "patienceBonusSeconds": 5}]})~"},
    {"trees/test_director", R"~({
        "variables": {"CheckInPool": {"RequestConfig": "requests/CheckIn_Calm"}, "CheckOutPool": {"RequestConfig": "requests/CheckOut_Calm"}},
        "root": [{"ObserveEvent": "level-started"}, {"Repeat": [
            {"NewGuest": {"directedGuest": true, "GuestConfig": "guests/Singles", "CouplesConfig": "guests/Couples", "variables": ["CheckInPool", "CheckOutPool"]}}, {"Wait": "$OrderGuestCooldown"}]}]})~"},
    {"trees/test_script", R"~({"variables": {"CheckInPool": {"RequestConfig": "requests/CheckIn_Calm"}},
        "root": {"NewGuest": {"GuestConfig": "guests/Singles", "isAlreadyInside": true, "variables": ["CheckInPool"]}}})~"},
    {"templates/room", R"~({"components": {"GuestRoom": {"door": "door", "upgradeController": "."}, "ServiceUpgradeController": {"upgradeType": "GuestRoom"}}, "children": [{"name": "door"}]})~"},
    {"templates/customer", R"~({"components": {"RegularGuest": {"isRegularCustomer": true}, "MovementController": {}, "NavAgent": {},
        "BehaviorTree": {"treeName": "Logic", "external": "trees/customer"}, "BehaviorTree 2": {"treeName": "Routine 1"}},
        "children": [{"name": "receiver", "components": {"ItemUserCustom": {"timeForOperation": 0}}}]})~"},
    {"requests/Photo", R"~({"class": "ItemDispenseRequestConfig", "requestSetup": {"perfectTime": 20, "normalTime": 32, "badTime": 46},
        "itemSpecifier": {"Name": "Photo"}, "behaviorPropertyName": "Special_1", "behaviorAsset": "trees/test_photo"})~"},
    {"trees/test_photo", R"~({"root": [{"SetRequestState": "Available"}, {"ObserveEvent": "item-dispensed"}, {"SetRequestState": "Finished"}]})~"},
    {"templates/newlyweds", R"~({"components": {
            "MarriedCoupleGuest": {"isCouple": true, "husbandTransform": "view/groom", "wifeTransform": "view/bride", "partnerAnimator": "view/bride"},
            "MovementController": {}, "BehaviorTree": {"treeName": "Logic", "external": "trees/customer"}, "BehaviorTree 2": {"treeName": "Routine 1"}},
        "children": [{"name": "view", "from": "characters/couple"}]})~"},
    {"scenes/Small", R"~({"objects": [
        {"name": "session", "components": {"QuietSession": {"locationConfig": "locations/Small", "_spawnObject": "/entrance", "_currentDirector": "/MainTree"}}},
        {"name": "floor", "components": {"GameArea": {}, "WalkableFloor": {"floor": [[0, 0], [20, 0], [20, 6], [0, 6]]}}},
        {"name": "entrance", "position": [1, 1], "components": {"PathPoint": {"pointName": "GuestExit"}}},
        {"name": "pellarin tasks", "components": {"EmployeeTasks": {"Employee": "Pellarin"}}},
        {"name": "hostess tasks", "components": {"EmployeeTasks": {"Employee": "Hostess"}}},
        {"name": "checkIn", "position": [4, 2], "components": {"PathPoint": {"pointName": "MoveInReception"}, "TestDesk": {"employeeOperator": "Hostess"},
            "GuestQueue": {"queuePositions": ["a", "b"]}}, "children": [{"name": "a", "position": [-1, 0]}, {"name": "b", "position": [-2, 0]}]},
        {"name": "checkOut", "position": [6, 2], "components": {"PathPoint": {"pointName": "MoveOutReception"}, "TestDesk": {"employeeOperator": "Hostess"},
            "GuestQueue": {"queuePositions": ["a"]}}, "children": [{"name": "a", "position": [1, 0]}]},
        {"name": "machine", "position": [18, 1], "components": {"TestMachine": {}}},
        {"name": "room 1", "from": "room", "position": [10, 5]}, {"name": "room 2", "from": "room", "position": [14, 5]},
        {"name": "bench", "position": [16, 3], "components": {"PathPoint": {"pointName": "Bench"}}, "children": [{"name": "Ada", "from": "customer"}]},
        {"name": "Hostess", "from": "characters/hostess", "position": [5, 3]},
        {"name": "Veruvo", "from": "characters/veruvo", "position": [16, 1]},
        {"name": "MainTree", "components": {"GameSessionSetup": {}, "BehaviorTree": {"treeName": "MainTree", "external": "trees/test_director"}}}]})~"},
};

}  // namespace

// Builds a data folder for each test, and offers the steps to load the small hotel, begin a level
// in it and play it, while the counter listens to the events. StartLevel does for plain levels. A
// test that must change rooms or settings first loads the scene itself, runs a frame and then
// calls BeginLevel.
class HotelDayTest : public WorldTest {
protected:
    HotelDayTest() {
        // The game's own data, and beside it the test's.
        const std::filesystem::path own = folder + "/data";
        // The folders are made anew and just their entries are links. The test's files can thus
        // stand beside the game's without being written into the game's folders, as none of their
        // paths goes deeper than one folder.
        for (const auto& room : std::filesystem::directory_iterator("data")) {
            if (!room.is_directory()) continue;
            std::filesystem::create_directories(own / room.path().filename());
            for (const auto& entry : std::filesystem::directory_iterator(room))
                std::filesystem::create_symlink(std::filesystem::absolute(entry.path()), own / room.path().filename() / entry.path().filename());
        }
        // The loop passes over plain files, so this one needs its own link.
        std::filesystem::create_symlink(std::filesystem::absolute("data/kinds.json"), own / "kinds.json");
        for (const auto& [path, text] : SmallHotel) WriteData(std::string(path) + ".json", text);
        // Templates loaded by an earlier test may still be kept; they must be read again from the
        // new folder. The destructor does the same for whichever test comes next.
        Templates::Forget();
        EventsController::Subscribe<&Counter::OnServed>(&counter);
        EventsController::Subscribe<&Counter::OnActive>(&counter);
        EventsController::Subscribe<&Counter::OnFailed>(&counter);
        EventsController::Subscribe<&Counter::OnStateChanged>(&counter);
    }

    ~HotelDayTest() override {
        // The goal is static and would otherwise outlive the test.
        GoalsConfigManager::LevelMainGoal = nullptr;
        Templates::Forget();
    }

    void StartLevel(int guests, int wishes) {
        Scenes::Load("Small");
        RunFrame();
        BeginLevel(guests, wishes);
    }

    // One row of drinks without a limit of its own. A guest gets at least one and at most two of
    // them, as far as they suffice.
    static RequestsSessionSettings Drinks(int count) { return {{{RequestConfig::Find("DrinkItem_Calm"), count, 0, {}, 0}}, 1, 2}; }

    // Goal and settings are in place before GameStartEvent goes out. The frame after it gives the
    // director's tree time to reach its ObserveEvent; if level-started came too early, no guest
    // would be sent. Guest count, drinks and pauses in settings are overwritten here, while
    // couples, regular guests and the wishes before and after the usual ones stay as the caller
    // set them.
    static void BeginLevel(int guests, int wishes, SessionSettings settings = {}) {
        LevelSettings level;
        // Far above the 24 that four served guests bring, so the goal isn't reached during play.
        level.GoalTargetValue = 1000;
        GoalsConfigManager::LevelMainGoal = std::make_shared<LevelMainGoal>(&level);
        settings.guestsInSession = guests;
        settings.RequestsForSessionSettings = Drinks(wishes);
        // A single row gives the same pause of 4 however busy the hotel is.
        settings.GuestsRequestCooldowns = {{0, 4, false, 0, 0}};
        GameSessionSetup::Instance()->SetAsNewSingletone(settings);
        EventsController::Fire(GameStartEvent{});
        RunFrame();
        GameSessionSetup::Instance()->Behavior()->SendEvent("level-started");
    }

    // A guest who is in a room already and does only what a test says.
    static Guest& GuestInRoom() {
        Guest& guest = Assets::Load<GuestConfigBasic>("guests/Singles")->SpawnGuest({10, 2});
        // With the logic tree stopped the guest doesn't go through the usual stay, and RunScript
        // can add a tree with the wanted behaviour. There are two rooms, so a third guest made
        // this way would get null for a room.
        guest.LogicBehavior()->Stop();
        guest.SetGuestRoom(TestDesk::FreeRoom(guest));
        return guest;
    }

    BehaviorTree& RunScript(SceneObject& object, const std::string& text) {
        // The tree receives a bare pointer, so scripts has to keep the asset alive. Behind a
        // unique_ptr it keeps its address when the vector grows.
        scripts.push_back(TreeAsset::FromText(text, "script"));
        BehaviorTree& tree = object.AddComponent<BehaviorTree>();
        tree.SetExternal(scripts.back().get());
        tree.Run();
        return tree;
    }
    std::vector<std::unique_ptr<TreeAsset>> scripts;

    // A player who taps whatever can be done.
    void Play(double seconds) {
        // Ten rounds for each second, every one followed by a tenth of a second of play. Desks are
        // tapped when somebody can be served, at the check-in only if a room is free too. For each
        // receiver the drink in hand decides: with one the receiver is tapped, without one the
        // machine.
        for (int i = 0; i < seconds * 10; i++) {
            for (TestDesk* desk : Scenes::FindAllInScene<TestDesk>())
                if (Guest* guest = desk->Waiting(); guest && (!desk->IsMoveInReceprion() || TestDesk::FreeRoom(*guest))) Tap(*desk);
            Employee* pellarin = Employee::Find(HotelPosition::Pellarin);
            for (ItemUserCustom* receiver : Scenes::FindAllInScene<ItemUserCustom>(false)) {
                if (pellarin->HaveAnyItem(ItemSpecifier("DrinkItem"))) Tap(*receiver);
                else Tap(*Scenes::FindFirstInScene<TestMachine>());
            }
            Run(0.1);
        }
    }
    static void Tap(PlayableEntity& station) {
        // Doubles as the guard against queueing a station twice. A refused task leaves it false,
        // so the next round of Play tries again.
        if (!station.inProcess) station.inProcess = EmployeeTasks::GetInstance(station.employeeOperator)->PutInQueue(station);
    }

    struct Counter : Tracked {
        int served = 0, active = 0, mostActive = 0, failed = 0;
        void OnServed(const GoalGuestServed&) { served++; }
        // The event carries a change, not a total. The sum is updated inside the comparison, so
        // the peak includes the new value.
        void OnActive(const ActiveRequestCountChangedEvent& event) { mostActive = std::max(mostActive, active += event.activeRequestsChangedValue); }
        void OnFailed(const GoalRequestFailed&) { failed++; }
        void OnStateChanged(const StateUpdateStruct& event) {
            // Requests for Pellarin are taken as the drinks, which keeps those served by the
            // hostess out of the list. Each is noted when it becomes Available, together with the
            // patience it starts with.
            if (event.request->CurrentState() == RequestState::Available && event.request->employee == HotelPosition::Pellarin)
                patienceForDrinks.push_back(event.request->patienceBonus);
        }
        std::vector<float> patienceForDrinks;
    } counter;
};

TEST_F(HotelDayTest, GuestsComeAreServedPayAndLeave) {
    StartLevel(4, 6);
    Play(120);
    EXPECT_EQ(counter.served, 4);
    EXPECT_EQ(counter.failed, 0);
    // Each guest pays 2 on moving in and 4 on leaving, which makes 24 for four. Drinks add nothing
    // to this score.
    EXPECT_EQ(GoalsConfigManager::LevelMainGoal->Score(), 4 * (2 + 4));

    EXPECT_THAT(counter.patienceForDrinks, testing::AllOf(testing::SizeIs(6), testing::Each(5)));

    // Nothing is left behind.
    EXPECT_GT(counter.mostActive, 0);
    // Every rise must have been matched by a fall, or the director would later think that the
    // hotel is busier than it is.
    EXPECT_EQ(counter.active, 0);
    for (const Ref<SceneObject>& object : GameSessionSetup::Instance()->GetAllGuests()) {
        const Guest& guest = *object->GetComponent<Guest>();
        EXPECT_FALSE(object->IsActive());
        EXPECT_EQ(guest.IsGone(), !guest.isVip);  // the VIP was only ready to come
        EXPECT_FALSE(guest.HasLentTree());
        EXPECT_FALSE(guest.GetGuestRoom());
    }
    for (const GuestRoom* room : Scenes::FindAllInScene<GuestRoom>()) EXPECT_TRUE(!room->CurrentGuest() && room->DoorOpen());
    EXPECT_THAT(Scenes::FindAllInScene<Item>(), testing::IsEmpty());
    // Counts reserved places as well as guests in line, since either one left over would block
    // somebody in a later level.
    for (const GuestQueue* queue : Scenes::FindAllInScene<GuestQueue>()) EXPECT_EQ(queue->GetQueueOccupiedAmount() + queue->GetGuestsAmountInQueue(), 0);
    for (const HotelPosition role : {HotelPosition::Pellarin, HotelPosition::Hostess}) {
        EXPECT_FALSE(Employee::Find(role)->HaveAnyTask());
        EXPECT_EQ(Employee::Find(role)->HowManyItems(), 0);
    }
}

TEST_F(HotelDayTest, GuestsHaveWishesBeforeAndAfterTheOthers) {
    Scenes::Load("Small");
    RunFrame();
    // A couple is refused by a room of ordinary size. Single guests accept the larger ones, so all
    // three can still be served.
    for (GuestRoom* room : Scenes::FindAllInScene<GuestRoom>()) room->roomCapacity = GuestRoomCapacity::Couple;
    SessionSettings settings;
    settings.coupleGuestsInSession = 1;
    settings.PrerequestsForSessionSettings = Drinks(2);
    settings.PostrequestsForSessionSettings = Drinks(1);
    BeginLevel(3, 3, settings);
    // The 2 before, 3 usual and 1 after are all counted: 6, which is also the number of drinks
    // that must become available below.
    EXPECT_EQ(GameSessionSetup::Instance()->GetRequestsCount(), 6);
    Play(200);
    EXPECT_EQ(counter.served, 3);
    EXPECT_EQ(counter.failed, 0);
    EXPECT_THAT(counter.patienceForDrinks, testing::SizeIs(6));
}

TEST_F(HotelDayTest, GuestsWhomNobodyServesLeaveAngry) {
    StartLevel(3, 3);
    const std::vector<Ref<SceneObject>> guests = GameSessionSetup::Instance()->GetAllGuests();
    // Set so that the test can tell whether leaving in anger takes the wish for a taxi back.
    for (SceneObject* guest : guests) guest->GetComponent<Guest>()->LogicBehavior()->Variables().Set("Taxi", true);
    // Nothing is tapped, so patience runs out. A guest who leaves angry still counts as served,
    // and also once as failed.
    Run(100);
    EXPECT_EQ(counter.served, 3);
    EXPECT_EQ(counter.failed, 3);
    // Only the first three are looked at, as the list also holds the VIP, who doesn't come in this
    // level.
    for (int i = 0; i < 3; i++) EXPECT_FALSE(guests[i]->GetComponent<Guest>()->LogicBehavior()->Variables().Get<bool>("Taxi"));
    EXPECT_EQ(GoalsConfigManager::LevelMainGoal->Score(), 0);
    for (const GuestQueue* queue : Scenes::FindAllInScene<GuestQueue>()) EXPECT_EQ(queue->GetQueueOccupiedAmount() + queue->GetGuestsAmountInQueue(), 0);
}

TEST_F(HotelDayTest, WhoGivesUpAsTheKeyComesLeavesTheRoomFree) {
    StartLevel(1, 1);
    TestDesk& desk = *Scenes::FindObject("checkIn")->GetComponent<TestDesk>();
    Until([&] { return desk.Waiting(); });
    Guest& guest = *desk.Waiting();
    // Does what the desk does up to suite-ready, but keeps the guest in line. Then patience is
    // made to run out before a frame has passed, so key and failure meet. The room must be given
    // back.
    static_cast<CheckInRequest&>(*guest.request).TryMoveIn(TestDesk::FreeRoom(guest));
    guest.ActiveRequestBehaviour()->SendEvent("suite-ready");
    guest.request->performingTime = 1000;
    Run(0.1);
    EXPECT_EQ(counter.failed, 1);
    EXPECT_FALSE(guest.GetGuestRoom());
}

TEST_F(HotelDayTest, AScriptsGuestIsInsideAtOnceAndComesAgain) {
    StartLevel(1, 1);
    BehaviorTree& script = SceneObject::Create("script").AddComponent<BehaviorTree>();
    script.SetExternal(Assets::Load<TreeAsset>("trees/test_script"));
    // Called once, before the first of two runs; the same task must be able to bring a guest each
    // time.
    script.FindTasks<NewGuest>()[0]->Prepare();
    for (int visit = 0; visit < 2; visit++) {
        script.Run();
        Run(0.1);
        const std::vector<Guest*> guests = Scenes::FindAllInScene<Guest>(false);
        // Switching the guest off after each visit leaves exactly one arrived guest to be found in
        // the second round too.
        ASSERT_EQ(std::ranges::count_if(guests, &Guest::IsArrived), 1);
        (*std::ranges::find_if(guests, &Guest::IsArrived))->Object().SetActive(false);
    }
}

TEST_F(HotelDayTest, RegularCustomersComeWhereALevelHasWishesForThem) {
    Scenes::Load("Small");
    RunFrame();
    Guest& ada = *Scenes::FindObject("Ada")->GetComponent<Guest>();
    const Ref<RequestConfig> drink = RequestConfig::Find("DrinkItem_Calm");
    SessionSettings settings;
    // Two drinks for the customer at the bench, in a level without any other guests, so everything
    // counted below is Ada's.
    settings.regularGuestsConfig = {{{"Bench", true, {drink, drink}, 1, 1, 0}}};
    for (int level = 1; level <= 2; level++) {
        // The trees are off while the level is set up and come on again before
        // SessionStartedEvent, as when a player leaves the menu.
        ada.SetBehaviorsTreeState(false);  // as behind the menu
        BeginLevel(0, 0, settings);
        EXPECT_EQ(GameSessionSetup::Instance()->RegularGuestsCount(), 1);
        EXPECT_TRUE(ada.Object().IsActive());
        ada.SetBehaviorsTreeState(true);
        Run(0.1);
        EventsController::Fire(SessionStartedEvent{});
        Play(30);
        EXPECT_EQ(ada.requestsCount(), 0);
        // The counters aren't reset between the levels: one guest and two drinks are added each
        // time, so 1 and 2 become 2 and 4.
        EXPECT_EQ(counter.served, level);
        EXPECT_EQ(counter.patienceForDrinks.size(), 2 * level);
        EventsController::Fire(Game_Clear{});
    }
    BeginLevel(1, 1);
    // This level has no entry for the bench, and Ada, who was there a moment ago, is hidden.
    EXPECT_FALSE(ada.Object().IsActive());
}

TEST_F(HotelDayTest, NewlywedsActAsOne) {
    StartLevel(0, 0);
    MarriedCoupleGuest& couple = *Instantiate("newlyweds").GetComponent<MarriedCoupleGuest>();
    const auto states = [&] {
        // Both animators get a little time to enter the new state before they are read.
        Run(0.2);
        return std::array{couple.husbandTransform->GetComponent<Animator>()->CurrentState(), couple.wifeTransform->GetComponent<Animator>()->CurrentState()};
    };
    couple.PlayEmote(Emotion::Happy);
    EXPECT_THAT(states(), testing::Each("Happy"));
    couple.SetSittingState(true);
    EXPECT_THAT(states(), testing::Each("Sit"));
}

TEST_F(HotelDayTest, GuestsTakeWhatALevelOrders) {
    StartLevel(0, 0);
    SceneObject::Create("orders").AddComponent<RequestsQueue>();
    Guest& guest = GuestInRoom();
    Guest& picky = GuestInRoom();
    // Repeats, so this guest asks for another order as soon as one is finished.
    BehaviorTree& takes = RunScript(guest.Object(), R"({"root": {"Repeat": "TakeAndStartRequest"}})");
    // The filter lists the drinks as something not to take. This tree starts second and so stands
    // behind the other guest at first.
    RunScript(picky.Object(), R"({"variables": {"No": {"RequestConfig": ["requests/DrinkItem_Calm"]}}, "root": {"FilteredTakeAndStartRequest": {"filter": "$No"}}})");
    Run(0.1);
    // Guests who wait for an order already count as active, before any request exists.
    EXPECT_EQ(counter.active, 2);
    SceneObject& level = SceneObject::Create("level");
    BehaviorTree& waits = RunScript(level, R"({"variables": {"Who": null}, "root": {"WaitGuestRequest": {"resultGuest": "$Who", "disableInteractions": true}}})");
    BehaviorTree& posts = RunScript(level, R"({"root": {"AddOrderToQueue": "requests/DrinkItem_Calm"}})");
    Run(0.1);
    // Posting succeeds only when somebody takes the order, which the first guest does. The waiting
    // tree then names that guest in Who.
    EXPECT_EQ(posts.Status(), TaskStatus::Success);
    EXPECT_EQ(waits.Status(), TaskStatus::Success);
    EXPECT_EQ(waits.Variables().Get<Ref<SceneObject>>("Who"), &guest.Object());
    Play(20);
    EXPECT_EQ(guest.request->CurrentState(), RequestState::Finished);

    // Now the one who wants no drinks is first.
    posts.Run();
    Run(0.1);
    EXPECT_TRUE(posts.IsRunning());
    EXPECT_FALSE(picky.request);
    // Stopping the tree must take back its share of the active count, 2 - 1 = 1, and return any
    // tree lent to a request.
    takes.Stop();
    EXPECT_EQ(counter.active, 1);
    EXPECT_FALSE(guest.HasLentTree());
}

TEST_F(HotelDayTest, ALessonSeesItsWishWhateverElseChangesThen) {
    StartLevel(0, 0);
    Guest &one = GuestInRoom(), &other = GuestInRoom();
    const BehaviorTree& waits = RunScript(SceneObject::Create("lesson"), R"({"root": {"WaitGuestRequest": {"request": "requests/DrinkItem_Calm"}}})");
    // The lesson's tree must be listening before the orders start. Both then change within the
    // same short span, and the photo must not hide the drink.
    Run(0.1);
    RunScript(one.Object(), R"({"root": {"StartOrder": {"requestConfig": "requests/DrinkItem_Calm"}}})");
    RunScript(other.Object(), R"({"root": {"StartOrder": {"requestConfig": "requests/Photo"}}})");
    Run(0.1);
    EXPECT_EQ(waits.Status(), TaskStatus::Success);
}

TEST_F(HotelDayTest, StaffFetchThingsFromGuests) {
    StartLevel(0, 0);
    Guest& guest = GuestInRoom();
    const BehaviorTree& asks = RunScript(guest.Object(), R"({"root": {"StartOrder": {"requestConfig": "requests/Photo"}}})");
    Run(0.1);
    // The door stands open while the guest has something to hand over, and shuts again afterwards
    // with the guest still inside.
    EXPECT_TRUE(guest.GetGuestRoom()->DoorOpen());
    Tap(*guest.itemUserEntity);
    Run(10);
    EXPECT_EQ(asks.Status(), TaskStatus::Success);
    EXPECT_EQ(guest.request->CurrentState(), RequestState::Finished);
    // The request names Special_1 as its property, and finishing it once has raised that variable
    // to 1.
    EXPECT_EQ(guest.LogicBehavior()->Variables().Get<int>("Special_1"), 1);
    EXPECT_FALSE(guest.GetGuestRoom()->DoorOpen());
    // The receiver has to go back to taking items, or the next drink could not be delivered.
    EXPECT_FALSE(guest.itemUserEntity->dispenseMode);
}

TEST_F(HotelDayTest, ALevelThatIsGivenUpCanBePlayedAgain) {
    StartLevel(4, 6);
    Play(15);
    EXPECT_GT(counter.mostActive, 0);
    // The staff drop their tasks before the guests go, so nobody is still on the way to a guest
    // who has left. Game_Clear follows once the guests have given up their rooms, and only then
    // does the next level begin.
    EmployeeTasks::ClearAll();
    for (const Ref<SceneObject>& guest : GameSessionSetup::Instance()->GetAllGuests()) guest->GetComponent<Guest>()->GuestLeaved();
    EventsController::Fire(Game_Clear{});
    BeginLevel(4, 6);
    RunFrame();
    // The sum isn't reset by hand, so 0 shows that the abandoned requests were all given back.
    EXPECT_EQ(counter.active, 0);
    for (const GuestRoom* room : Scenes::FindAllInScene<GuestRoom>()) EXPECT_TRUE(!room->CurrentGuest() && room->DoorOpen());
    // Guests of the first attempt may have been counted; only the four of the second matter here.
    counter.served = 0;
    Play(120);
    EXPECT_EQ(counter.served, 4);
    EXPECT_EQ(counter.active, 0);
}

TEST_F(HotelDayTest, AStationThatGoesAwayIsReachedInVain) {
    StartLevel(1, 1);
    Employee& pellarin = *Employee::Find(HotelPosition::Pellarin);
    EmployeeTasks& tasks = *EmployeeTasks::GetInstance(HotelPosition::Pellarin);
    PlayableEntity& far = SceneObject::Create("far").AddComponent<PlayableEntity>();
    far.Object().SetPosition({2, 4});
    Tap(far);
    Run(0.5);
    EXPECT_EQ(tasks.ActiveTask(), &far);
    far.Object().SetActive(false);
    ASSERT_TRUE(pellarin.CurrentTask);
    EXPECT_EQ(pellarin.CurrentTask->Name(), "taskDummy");
    Run(5);
    EXPECT_FALSE(pellarin.HaveAnyTask());
    EXPECT_FALSE(Scenes::FindObject("taskDummy"));
    EXPECT_LT(pellarin.Object().Position().x, 3);

    // Also if the level has ended since.
    const ItemSpecifier drink("DrinkItem");
    pellarin.PickUpItem(Instantiate("drink"));
    ItemUserCustom& guest = SceneObject::Create("guest").AddComponent<ItemUserCustom>();
    guest.Object().SetPosition({18, 4});
    // Makes the receiver accept a drink, so that the worker would hand one over if the task were
    // carried out.
    guest.itemsTypeMap = {{drink, {}}};
    Tap(guest);
    Run(0.5);
    EmployeeTasks::ClearAll();
    // Here the tasks are cleared before the station goes. No task remains, and the drink is still
    // in hand since nothing was delivered.
    guest.Object().SetActive(false);
    Run(5);
    EXPECT_FALSE(pellarin.CurrentTask);
    EXPECT_TRUE(pellarin.HaveAnyItem(drink));

    // A level may end while somebody works.
    PlayableEntityOverTime& slow = SceneObject::Create("slow").AddComponent<PlayableEntityOverTime>();
    slow.Object().SetPosition({3, 4});
    slow.timeForOperation = 100;
    Tap(slow);
    Run(3);
    // Once work has begun the task is no longer in the list; the worker alone holds it as
    // CurrentTask. ClearAll and stopping the logic tree together must release the station.
    EXPECT_FALSE(tasks.ActiveTask());
    EXPECT_EQ(pellarin.CurrentTask, &slow);
    EmployeeTasks::ClearAll();
    pellarin.LogicBehavior()->Stop();
    EXPECT_FALSE(slow.inProcess);
    EXPECT_FALSE(pellarin.CurrentTask);
}

TEST_F(HotelDayTest, StaffHaveSoManyTasksAtMost) {
    StartLevel(1, 1);
    // Keeps the worker from taking tasks out of the list while they are counted.
    Employee::Find(HotelPosition::Pellarin)->LogicBehavior()->Stop();
    EmployeeTasks& tasks = *EmployeeTasks::GetInstance(HotelPosition::Pellarin);
    PlayableEntity& loud = SceneObject::Create("loud").AddComponent<PlayableEntity>();
    PlayableEntity& silent = SceneObject::Create("silent").AddComponent<PlayableEntity>();
    silent.IsSilentEntity = true;
    // Four loud tasks fill the list. The silent one put in between doesn't use up a place, but
    // once the four are there even a silent one is refused.
    for (int i = 0; i < 3; i++) EXPECT_TRUE(tasks.PutInQueue(loud));
    EXPECT_TRUE(tasks.PutInQueue(silent));
    EXPECT_TRUE(tasks.PutInQueue(loud));
    EXPECT_FALSE(tasks.PutInQueue(loud));
    EXPECT_FALSE(tasks.PutInQueue(silent));
    // What was silent and is gone leaves no room behind.
    EXPECT_TRUE(tasks.AbortTask(silent, false));
    EXPECT_FALSE(tasks.PutInQueue(loud));
    // One call removes all four entries for the same station.
    EXPECT_TRUE(tasks.AbortTask(loud, false));
    EXPECT_TRUE(tasks.NoAnyTasks());
}

TEST_F(HotelDayTest, PausesFollowHowBusyTheHotelIs) {
    StartLevel(1, 1);
    SessionSettings settings;
    settings.GuestsRequestCooldowns = {{0, 8, false, 0, 0}, {1, 6, false, 0, 0}, {2, 4, false, 0, 0}};
    GameSessionSetup::Instance()->SetAsNewSingletone(settings);
    std::vector<float> pauses;
    // Each change moves one row up or down in the table and stops at its ends. The rows are 0, 1,
    // 2, 2, 1: the third rise has nowhere to go and is forgotten, so the fall after it leads to
    // row 1 and a pause of 6.
    for (const int change : {-1, 1, 1, 1, -1}) {
        EventsController::Fire(ActiveRequestCountChangedEvent{change});
        pauses.push_back(TreeVariables::Global().Get<float>("OrderGuestCooldown"));
    }
    EXPECT_THAT(pauses, testing::ElementsAre(8, 6, 4, 4, 6));
}

TEST_F(HotelDayTest, ASecondChanceBringsGuestsForThisLevelOnly) {
    StartLevel(4, 4);
    GameSessionSetup& director = *GameSessionSetup::Instance();
    const SceneObject* next = director.GetAllGuests()[1];
    director.GetNextGuestFromPool();
    director.AddMoreGuests(3, 2, false);
    // One of four has been taken and three were added: 4 - 1 + 3 = 6. The new ones go behind those
    // who already wait, so the next is still the second of the old list.
    EXPECT_EQ(director.NotArrivedGuests(), 6);
    EXPECT_EQ(director.GetNextGuestFromPool(), next);
    director.ResetToDefaultGuests();
    EXPECT_EQ(director.GetDataContainer().guestsInSession, 4);

    // The next level knows nothing of it.
    director.AddMoreGuests(3, 2, false);
    SessionSettings other;
    other.guestsInSession = 7;
    director.SetAsNewSingletone(other);
    // The default must be that of the new settings, 7. A default kept from the first level would
    // bring back 4.
    director.ResetToDefaultGuests();
    EXPECT_EQ(director.GetDataContainer().guestsInSession, 7);
    EXPECT_EQ(director.NotArrivedGuests(), 7);
}

TEST_F(HotelDayTest, HandsHoldTwoItems) {
    StartLevel(1, 1);
    Employee& pellarin = *Employee::Find(HotelPosition::Pellarin);
    const ItemSpecifier drink("DrinkItem");
    SceneObject* items[] = {&Instantiate("drink"), &Instantiate("drink"), &Instantiate("drink")};
    // Set before the item is picked up, so that it perishes in the hand after a second while the
    // other one stays.
    items[0]->GetComponent<Item>()->decayTime = 1;
    EXPECT_TRUE(pellarin.PickUpItem(*items[0]));
    EXPECT_TRUE(pellarin.PickUpItem(*items[1]));
    // Both hands are full, so the third is refused.
    EXPECT_FALSE(pellarin.PickUpItem(*items[2]));
    EXPECT_EQ(items[1]->Parent()->Name(), "right hand");
    Run(1.2);
    EXPECT_EQ(pellarin.HowManyItems(), 1);
    EXPECT_EQ(pellarin.GetCarriedItemByType(drink), items[1]);
    // When the left hand becomes empty, the item from the right moves over, so a single item is
    // held in the left.
    EXPECT_EQ(items[1]->Parent()->Name(), "left hand");
    // Using an item takes it out of the hands and returns it; with nothing suitable left the
    // answer is null.
    EXPECT_EQ(pellarin.UseItem(drink, true), items[1]);
    EXPECT_FALSE(pellarin.HaveAnyItem(drink));
    EXPECT_EQ(pellarin.UseItem(drink, true), nullptr);
}

TEST_F(HotelDayTest, TreesAreLentAndGivenBack) {
    StartLevel(1, 1);
    Guest& guest = *GameSessionSetup::Instance()->GetAllGuests()[0]->GetComponent<Guest>();
    const Ref<TreeAsset> asset = Assets::Load<TreeAsset>("trees/requests/item");
    BehaviorTree* first = guest.GetFreeTreeForRequest();
    first->SetExternal(asset);
    // The second loan is for a request inside another one. The latest tree lent is the active one
    // until it is given back, then the outer one is active again. There are two to lend, so a
    // third try yields null and an error.
    BehaviorTree* second = guest.GetFreeTreeForRequest();
    second->SetExternal(asset);
    EXPECT_EQ(guest.ActiveRequestBehaviour(), second);
    EXPECT_EQ(guest.GetFreeTreeForRequest(), nullptr);
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("No avaliable free tree")));
    guest.FreeBehaviourTree(second);
    guest.FreeBehaviourTree(second);  // a second time takes nothing from the outer request
    EXPECT_EQ(guest.ActiveRequestBehaviour(), first);
    EXPECT_EQ(first->External(), asset);
}

TEST_F(HotelDayTest, ARoomKnowsItsGuest) {
    StartLevel(2, 2);
    Guest& guest = *GameSessionSetup::Instance()->GetAllGuests()[0]->GetComponent<Guest>();
    const std::vector<GuestRoom*> rooms = Scenes::FindAllInScene<GuestRoom>();
    guest.SetGuestRoom(rooms[0]);
    // Moving on directly must release the first room and open its door, without a separate call to
    // leave it.
    guest.SetGuestRoom(rooms[1]);
    EXPECT_FALSE(rooms[0]->CurrentGuest());
    EXPECT_TRUE(rooms[0]->DoorOpen());
    EXPECT_FALSE(rooms[1]->DoorOpen());
    EXPECT_EQ(guest.LogicBehavior()->Variables().Get<Ref<SceneObject>>("Room"), &rooms[1]->Object());
    // An occupied room is refused even to the guest who lives there.
    EXPECT_FALSE(rooms[1]->IsRoomAvailable(&guest, nullptr));

    CheckInRequest wish;
    wish.requestingRoomType = GuestRoomType::Blue;
    // The room isn't blue, but a wish that isn't strict lets it pass. Each step below changes one
    // more thing, so every answer has a single cause: a strict wish, a couple, a larger room, a
    // locked door.
    EXPECT_TRUE(rooms[0]->IsRoomAvailable(&guest, &wish));
    wish.isStrictRequest = true;
    EXPECT_FALSE(rooms[0]->IsRoomAvailable(&guest, &wish));
    guest.isCouple = true;
    EXPECT_FALSE(rooms[0]->IsRoomAvailable(&guest, nullptr));
    rooms[0]->roomCapacity = GuestRoomCapacity::Couple;
    EXPECT_TRUE(rooms[0]->IsRoomAvailable(&guest, nullptr));
    rooms[0]->LockDoor(true);
    EXPECT_FALSE(rooms[0]->IsRoomAvailable(&guest, nullptr));
}

TEST_F(HotelDayTest, TheSheikhTakesAGuestsPlaceAndWishes) {
    // The booster must be active before the settings are applied, as that is when the VIP is
    // worked into the guest list.
    BoostersNode::AddBooster(BoosterType::Sheikh, 1, 0);
    BoostersNode::ActivateBooster(BoosterType::Sheikh);
    Scenes::Load("Small");
    RunFrame();
    GameSessionSetup& director = *GameSessionSetup::Instance();
    SessionSettings settings;
    settings.guestsInSession = 5;
    settings.coupleGuestsInSession = 2;
    settings.couplesMinRangeSpawn = 1;
    // In this test the VIP takes 2 wishes and comes as the third guest. Six drinks for five guests
    // are dealt as 2, 1, 1, 1, 1, so exactly one guest has enough to give.
    settings.vipInfo = {2, 3};
    settings.RequestsForSessionSettings = Drinks(6);
    director.SetAsNewSingletone(settings);

    const auto wishes = [](SceneObject* guest) { return guest->GetComponent<Guest>()->requestsCount(); };
    std::vector<Ref<SceneObject>> guests = director.GetAllGuests();
    // The VIP stands last in this list although not last to arrive.
    SceneObject* vip = guests.back();
    guests.pop_back();
    EXPECT_EQ(std::count_if(guests.begin(), guests.end(), [](SceneObject* guest) { return guest->GetComponent<Guest>()->isCouple; }), 2);
    // One guest, the one who was dealt enough, has given everything away.
    EXPECT_EQ(wishes(vip), 2);
    EXPECT_EQ(std::count_if(guests.begin(), guests.end(), [&](SceneObject* guest) { return wishes(guest) == 0; }), 1);
    EXPECT_EQ(director.GetNextGuestFromPool(), guests[0]);
    EXPECT_EQ(director.GetNextGuestFromPool(), guests[1]);
    // The VIP comes in place of guests[2], and after that the order goes on with guests[3].
    EXPECT_EQ(director.GetNextGuestFromPool(), vip);
    EXPECT_EQ(director.GetNextGuestFromPool(), guests[3]);
}

TEST_F(HotelDayTest, ARoomOfTheWishedColourPaysMore) {
    StartLevel(1, 1);
    Guest& guest = *GameSessionSetup::Instance()->GetAllGuests()[0]->GetComponent<Guest>();
    GuestRoom& room = *Scenes::FindFirstInScene<GuestRoom>();
    const auto moveIn = [&](Guest& who, GuestRoomType wish) {
        const auto request = std::static_pointer_cast<CheckInRequest>(RequestConfig::Find("CheckIn_Calm")->CreateRequest(who));
        // A request made directly has to be told its guest before it can move anybody in.
        request->guest = &who;
        request->requestingRoomType = wish;
        EXPECT_TRUE(request->TryMoveIn(&room));
        return request;
    };
    struct Case {
        GuestRoomType wish, room;
        bool rainbow;
        int colourBonus;
    };
    // The bonus is paid for the wished colour and for a VIP room whatever the wish. A blue room
    // for a guest without a wish earns nothing. The rainbow makes any colour count as the wished
    // one; it stands last because the booster stays active afterwards.
    for (const Case& c : {Case{GuestRoomType::Blue, GuestRoomType::Red, false, 0}, Case{GuestRoomType::Blue, GuestRoomType::Blue, false, 1},
                          Case{GuestRoomType::Blue, GuestRoomType::VIP, false, 1}, Case{GuestRoomType::Colorless, GuestRoomType::Blue, false, 0},
                          Case{GuestRoomType::Colorless, GuestRoomType::VIP, false, 1}, Case{GuestRoomType::Blue, GuestRoomType::Red, true, 1}}) {
        if (c.rainbow) {
            BoostersNode::AddBooster(BoosterType::Rainbow, 1, 0);
            BoostersNode::ActivateBooster(BoosterType::Rainbow);
        }
        room.type = c.room;
        const auto request = moveIn(guest, c.wish);
        // Far beyond any patience, so the like can't come from quick service and must come from
        // the VIP room.
        request->performingTime = 1000;
        const RequestBonus bonus = request->GetRequestBonuses();
        EXPECT_EQ(bonus.roomColorBonus, c.colourBonus) << EnumName(c.wish) << " in " << EnumName(c.room);
        EXPECT_EQ(bonus.likeBonus, c.room == GuestRoomType::VIP) << "which makes up for waiting";
        EXPECT_EQ(bonus.checkedIn, 1);
        EXPECT_FALSE(request->TryMoveIn(nullptr));
    }
    // Without colours in play the two bonuses differ by the guest alone: a regular customer brings
    // twice the gold.
    room.type = GuestRoomType::Colorless;
    Guest& regular = *Scenes::FindObject("Ada")->GetComponent<Guest>();
    EXPECT_EQ(moveIn(regular, GuestRoomType::Colorless)->goldBonus, 2 * moveIn(guest, GuestRoomType::Colorless)->goldBonus);
}

TEST_F(HotelDayTest, SomeCleaningsPutATorchOut) {
    StartLevel(1, 1);
    AvailabilityTrigger& torch = SceneObject::Create("torch").AddComponent<AvailabilityTrigger>();
    TreeVariables& level = GameSessionSetup::Instance()->Behavior()->Variables();
    torch.OnCleaningComplete();  // a level without such a rule
    EXPECT_TRUE(torch.GetTriggerState());
    level.Set("CleaningsCount", 0);
    // The number of cleanings so far picks the entry. The first finds false and the torch burns
    // on, the second finds true and puts it out, the third is past the end of the list and changes
    // nothing, yet is still counted.
    level.Set("TorchesDisables", std::vector<bool>{false, true});
    std::vector<bool> burns;
    for (int i = 0; i < 3; i++) {
        // Lit again each round, so that every result belongs to its own cleaning.
        torch.SetTriggerState(true);
        torch.OnCleaningComplete();
        burns.push_back(torch.GetTriggerState());
    }
    EXPECT_THAT(burns, testing::ElementsAre(true, false, true));
    EXPECT_EQ(level.Get<int>("CleaningsCount"), 3);

    // Only one that is out can be lit.
    Employee& pellarin = *Employee::Find(HotelPosition::Pellarin);
    EXPECT_FALSE(torch.OnStart(pellarin));
    torch.SetTriggerState(false);
    EXPECT_TRUE(torch.OnStart(pellarin));
    torch.OnEnd(pellarin, TaskStatus::Success);
    EXPECT_TRUE(torch.GetTriggerState());
}

TEST_F(HotelDayTest, EveryKindOfGuestAndRequestIsSound) {
    StartLevel(1, 1);
    // Goes through the game's own folder, so a newly added guest is checked without being listed
    // here. Each kind must load by its file name and spawn with the parts that other code uses.
    for (const auto& file : std::filesystem::directory_iterator("data/guests")) {
        GuestConfigBasic* kind = Assets::Load<GuestConfigBasic>("guests/" + file.path().stem().string());
        ASSERT_TRUE(kind) << file.path();
        const Guest& guest = kind->SpawnGuest({1, 1});
        EXPECT_TRUE(guest.guestView && guest.transformAttacher && guest.obtainedItemPosition && guest.animator) << file.path();
    }
    Guest& guest = *GameSessionSetup::Instance()->GetAllGuests()[0]->GetComponent<Guest>();
    for (const auto& file : std::filesystem::directory_iterator("data/requests")) {
        RequestConfig* kind = RequestConfig::Find(file.path().stem().string());
        ASSERT_TRUE(kind) << file.path();
        // It hands out other requests and has none of its own to check; those have files of their
        // own in this folder or elsewhere.
        if (dynamic_cast<RandomRequestsUpgradeDependent*>(kind)) continue;  // deals the others, where the hotel has its upgrade
        const auto request = std::dynamic_pointer_cast<BehavioralRequest>(kind->CreateRequest(guest));
        // A request without a tree could start but would have no behaviour to carry it to an end.
        EXPECT_TRUE(request && request->externalBehavior) << file.path();
    }
}
