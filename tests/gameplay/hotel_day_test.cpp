// A whole level in a small hotel with test stations: the game's own trees, guests and staff.

#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/trees/behavior_tree.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "events/records/level_events.h"
#include "framework/levels/goals_config.h"
#include "framework/levels/level_config.h"
#include "framework/services/global_pool.h"
#include "framework/session/game_session_controller.h"
#include "gameplay/characters/guest.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/movement/movement_controller.h"
#include "gameplay/requests/check_in_request.h"
#include "gameplay/staff/employee.h"
#include "gameplay/staff/employee_tasks.h"
#include "stations/items/item.h"
#include "stations/items/item_user_custom.h"
#include "stations/reception_part.h"
#include "stations/upgrades/upgrade_controllers.h"
#include "ui/game_ui_controller.h"
#include "world.h"

namespace {

// Has a hotel, but loads no levels.
class QuietSession : public GameSessionController {
protected:
    void Wake() override { MonoStartControllerOf<GameSessionController>::Wake(); }
    void Enabled() override {}
    void Disabled() override {}

    DESCRIBE(QuietSession, (GameSessionController), ())
};

// Serves whoever stands first in line: gives the first free room, or lets the guest go.
class TestDesk : public ReceptionPart {
public:
    using ReceptionPart::OnEnd;
    using ReceptionPart::OnStart;

    Guest* Waiting() const {
        return GetComponent<GuestQueue>()->GetFirstInQueue([](const Guest& guest) {
            return guest.request && guest.request->CurrentState() == RequestState::Available && !guest.request->IsLocked();
        });
    }
    bool OnStart(Employee&) override { return Waiting(); }
    void OnEnd(Employee& employee, TaskStatus status) override {
        ReceptionPart::OnEnd(employee, status);
        Guest* guest = status == TaskStatus::Success ? Waiting() : nullptr;
        if (!guest) return;
        if (IsMoveInReceprion() && !static_cast<CheckInRequest&>(*guest->request).TryMoveIn(FreeRoom(*guest))) return;
        guest->ActiveRequestBehaviour()->SendEvent("suite-ready");
        GetComponent<GuestQueue>()->RemoveFromQueue(&guest->Object());
    }
    static GuestRoom* FreeRoom(const Guest& guest) {
        for (GuestRoom* room : Scenes::FindAllInScene<GuestRoom>())
            if (room->IsRoomAvailable(&guest, nullptr)) return room;
        return nullptr;
    }

    DESCRIBE(TestDesk, (ReceptionPart), ())
};

class TestMachine : public PlayableEntity {
public:
    using PlayableEntity::OnEnd;
    void OnEnd(Employee& employee, TaskStatus status) override {
        PlayableEntity::OnEnd(employee, status);
        if (status == TaskStatus::Success) employee.PickUpItem(Instantiate("drink"));
    }

    DESCRIBE(TestMachine, (PlayableEntity), ())
};

REGISTER(QuietSession);
REGISTER(TestDesk);
REGISTER(TestMachine);

constexpr const char* SmallHotel[][2] = {
    {"templates/drink", R"~({"components": {"Item": {"specifier": {"Name": "DrinkItem"}}}})~"},
    {"locations/Small", R"~({"hotelName": "WestRoad", "guestSample": "characters/guest", "hotelUpgrades": "upgrades/All"})~"},
    {"upgrades/All", R"~({"hotelName": "WestRoad", "setOfUpgradesForHotel": ["upgrades/Rooms"]})~"},
    {"upgrades/Rooms", R"~({"class": "HotelServiceUpgrade", "upgradeType": "GuestRoom", "upgradeLevels": [{"goldCheckInPrice": 2, "goldCheckOutPrice": 4}]})~"},
    {"trees/test_director", R"~({
        "variables": {"CheckInPool": {"RequestConfig": "requests/CheckIn_Calm"}, "CheckOutPool": {"RequestConfig": "requests/CheckOut_Calm"}},
        "root": [{"ObserveEvent": "level-started"}, {"Repeat": [
            {"NewGuest": {"directedGuest": true, "GuestConfig": "guests/Singles", "variables": ["CheckInPool", "CheckOutPool"]}}, {"Wait": "$OrderGuestCooldown"}]}]})~"},
    {"templates/staff", R"~({"components": {"MovementController": {"Speed": 6}, "NavAgent": {}, "Employee": {"itemPositions": ["left", "right"]},
        "BehaviorTree": {"treeName": "Logic", "external": "trees/staff"},
        "BehaviorTree 2": {"treeName": "Movement", "external": "trees/movement", "startWhenEnabled": false}},
        "children": [{"name": "left"}, {"name": "right"}]})~"},
    {"templates/room", R"~({"components": {"GuestRoom": {"door": "door"}}, "children": [{"name": "door"}]})~"},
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
        {"name": "Hostess", "from": "staff", "position": [5, 3], "components": {"Employee": {"hotelPosition": "Hostess"}}},
        {"name": "Veruvo", "from": "staff", "position": [16, 1]},
        {"name": "MainTree", "components": {"GameSessionSetup": {}, "BehaviorTree": {"treeName": "MainTree", "external": "trees/test_director"}}}]})~"},
};

}  // namespace

class HotelDayTest : public WorldTest {
protected:
    HotelDayTest() {
        // The game's own data, and beside it the test's.
        const std::filesystem::path own = folder + "/data";
        for (const auto& entry : std::filesystem::recursive_directory_iterator("data")) {
            const std::filesystem::path place = own / entry.path().lexically_relative("data");
            if (entry.is_directory()) std::filesystem::create_directories(place);
            else std::filesystem::create_symlink(std::filesystem::absolute(entry.path()), place);
        }
        for (const auto& [path, text] : SmallHotel) {
            const std::string file = own.string() + "/" + path + ".json";
            Files::CreateFolder(file.substr(0, file.rfind('/')));
            Files::Write(file, text);
        }
        Resources::SetRoot(own);
        Templates::Forget();
        EventsController::Subscribe<&Counter::OnServed>(&counter);
        EventsController::Subscribe<&Counter::OnActive>(&counter);
        EventsController::Subscribe<&Counter::OnFailed>(&counter);
    }

    ~HotelDayTest() override {
        GoalsConfigManager::LevelMainGoal = nullptr;
        Templates::Forget();
    }

    void StartLevel(int guests, int wishes) {
        Scenes::Load("Small");
        RunFrame();
        LevelSettings level;
        level.GoalTargetValue = 1000;
        GoalsConfigManager::LevelMainGoal = std::make_shared<LevelMainGoal>(&level);
        SessionSettings settings;
        settings.guestsInSession = guests;
        settings.RequestsForSessionSettings = {{{RequestConfig::Find("DrinkItem_Calm"), wishes, 0, {}, 0}}, 1, 2};
        settings.GuestsRequestCooldowns = {{0, 4, false, 0, 0}};
        GameSessionSetup::Instance()->SetAsNewSingletone(settings);
        EventsController::Fire(GameStartEvent{});
        RunFrame();
        GameSessionSetup::Instance()->Behavior()->SendEvent("level-started");
    }

    // A player who taps whatever can be done.
    void Play(double seconds) {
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
        if (!station.inProcess) station.inProcess = EmployeeTasks::GetInstance(station.employeeOperator)->PutInQueue(station);
    }

    struct Counter : Tracked {
        int served = 0, active = 0, mostActive = 0, failed = 0;
        void OnServed(const GoalGuestServed&) { served++; }
        void OnActive(const ActiveRequestCountChangedEvent& event) { mostActive = std::max(mostActive, active += event.activeRequestsChangedValue); }
        void OnFailed(const GoalRequestFailed&) { failed++; }
    } counter;
};

TEST_F(HotelDayTest, GuestsComeAreServedPayAndLeave) {
    StartLevel(4, 6);
    Play(120);
    EXPECT_EQ(counter.served, 4);
    EXPECT_EQ(counter.failed, 0);
    EXPECT_EQ(GoalsConfigManager::LevelMainGoal->Score(), 4 * (2 + 4));

    // Nothing is left behind.
    EXPECT_GT(counter.mostActive, 0);
    EXPECT_EQ(counter.active, 0);
    for (const Ref<SceneObject>& object : GameSessionSetup::Instance()->GetAllGuests()) {
        const Guest& guest = *object->GetComponent<Guest>();
        EXPECT_FALSE(object->IsActive());
        EXPECT_TRUE(guest.IsGone());
        EXPECT_FALSE(guest.HasLentTree());
        EXPECT_FALSE(guest.GetGuestRoom());
    }
    for (const GuestRoom* room : Scenes::FindAllInScene<GuestRoom>()) EXPECT_FALSE(room->CurrentGuest());
    for (const GuestQueue* queue : Scenes::FindAllInScene<GuestQueue>()) EXPECT_EQ(queue->GetQueueOccupiedAmount() + queue->GetGuestsAmountInQueue(), 0);
    for (const HotelPosition role : {HotelPosition::Pellarin, HotelPosition::Hostess}) {
        EXPECT_FALSE(Employee::Find(role)->HaveAnyTask());
        EXPECT_EQ(Employee::Find(role)->HowManyItems(), 0);
    }
}
