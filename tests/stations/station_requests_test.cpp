/*
 * Drives the requests of a single guest by hand and checks what they pay, announce and change
 * around it. The fixture stops the guest's own logic, so that a test decides when a request moves
 * on. Begin builds the request from a config, ties it to the guest's request tree and makes it
 * Available. After that a test lets time pass with Update, or has an employee serve at the guest's
 * receiver. Events sent to the tree arrive in heard; the other effects are read from the bonuses,
 * the receiver and the room.
 */
#include "stations/requests/station_requests.h"

#include "engine/draw/picture.h"
#include "engine/trees/behavior_tree.h"
#include "gameplay/characters/guest.h"
#include "gameplay/characters/guest_config.h"
#include "gameplay/items/item_user_custom.h"
#include "gameplay/movement/path_point.h"
#include "gameplay/staff/employee.h"
#include "stations/hotel_world.h"
#include "stations/items/item_user.h"

class StationRequestsTest : public HotelWorldTest {
protected:
    StationRequestsTest() : HotelWorldTest(4), guest(Assets::Load<GuestConfigBasic>("guests/Singles")->SpawnGuest({})) {
        guest.LogicBehavior()->Stop();
        guest.SetGuestRoom(Rooms()[0]);
        // Each handler keeps a copy of the pointer to a string literal, which outlives the loop. A
        // later event overwrites an earlier one in heard.
        for (const char* event : {"CompleteTask", "scareMonkey"}) tree().AddHandler(event, Bind(&guest, [this, event] { heard = event; }));
    }

    static SceneObject& MakePoint(const std::string& name) {
        SceneObject& object = SceneObject::Create(name);
        object.AddComponent<PathPoint>().pointName = name;
        return object;
    }

    BehaviorTree& tree() { return *guest.ActiveRequestBehaviour(); }

    // As a guest's tree begins it: its station can be operated now.
    template <class Config>
    Request& Begin(Config& kind) {
        // The waits in the tests count against these times: 9 seconds lie within the first 10, 11
        // lie past them.
        kind.requestSetup = {10, 20, 30, false};
        RunFrame();  // places are known
        guest.request = kind.CreateRequest(guest);
        // The cast is unchecked, so Begin may only be given configs whose CreateRequest makes a
        // BehavioralRequest.
        static_cast<BehavioralRequest&>(*guest.request).InitBehavior(tree(), true);
        guest.request->SetCurrentState(RequestState::Available);
        return *guest.request;
    }
    // Somebody does what the guest's receiver asks for.
    void ServeAtReceiver() {
        Employee& employee = *Employee::Find(HotelPosition::Hostess);
        // When this fails, ASSERT_TRUE leaves just the helper; the test that called it goes on.
        ASSERT_TRUE(guest.itemUserEntity->OnStart(employee));
        guest.itemUserEntity->OnEnd(employee, TaskStatus::Success);
    }

    Guest& guest;
    std::string heard;
};

TEST_F(StationRequestsTest, ASpecialWishPaysAllOrNothing) {
    SpecialRequestConfig kind;
    kind.isGivingLike = true;
    kind.requestTypeUpgradeLink = HotelUpgradeType::ReceptionDesk;
    Request& request = Begin(kind);
    request.Update(9);
    EXPECT_TRUE(request.DecayWarning());
    EXPECT_EQ(request.GetRequestBonuses().likeBonus, 1);
    // 9 + 2 = 11 seconds is past the first 10, and the like is lost whole.
    request.Update(2);
    EXPECT_EQ(request.CurrentState(), RequestState::Expired);
    EXPECT_EQ(request.GetRequestBonuses().likeBonus, 0);
}

TEST_F(StationRequestsTest, WhoWaitedLongerPaysLess) {
    RequestActivateServiceConfig kind;
    Request& request = Begin(kind);
    request.goldBonus = 100;
    std::vector<int> gold, likes;
    for (int stage = 0; stage < 3; stage++) {
        // The waits add up to 5, 15 and 25 seconds, one inside each of the stages that end at 10,
        // 20 and 30.
        request.Update(stage == 0 ? 5 : 10);
        const RequestBonus bonus = request.GetRequestBonuses();
        gold.push_back(bonus.goldBonus);
        likes.push_back(bonus.likeBonus);
    }
    EXPECT_THAT(likes, testing::ElementsAre(1, 0, 0));
    EXPECT_EQ(gold[0], 100);
    EXPECT_GT(gold[0], gold[1]);
    EXPECT_GT(gold[1], gold[2]);
    EXPECT_GT(gold[2], 0);
}

TEST_F(StationRequestsTest, AnEscortedGuestIsFetchedFromItsRoom) {
    EscortToTargetRequestConfig kind;
    kind.employee = HotelPosition::Hostess;
    kind.playableEntityPathpointName = "MoveInReception";
    // The point is named after the guest's room and made before Begin, since the tree must hold it
    // as soon as Begin returns.
    SceneObject& door = MakePoint("ServePosition_" + guest.GetGuestRoom()->Name());
    Request& request = Begin(kind);
    EXPECT_EQ(tree().Variables().Get<Ref<SceneObject>>("ServePosition"), &door);
    EXPECT_TRUE(guest.itemUserEntity->Object().IsActive());
    EXPECT_EQ(guest.itemUserEntity->employeeOperator, HotelPosition::Hostess);
    ServeAtReceiver();
    EXPECT_EQ(heard, "CompleteTask");
    request.SetCurrentState(RequestState::Finished);
    EXPECT_FALSE(guest.itemUserEntity->Object().IsActive());
}

TEST_F(StationRequestsTest, AGhostHauntsTheRoomUntilItIsGone) {
    const std::string room = guest.GetGuestRoom()->Name();
    ItemUser& ghost = MakePoint("GhostEntity_" + room).AddComponent<ItemUser>();
    MakePoint("OutsidePosition_" + room);
    // Closed beforehand, so that the open door after Begin shows what the request did.
    guest.GetGuestRoom()->SetDoorOpen(false);
    GhostRequestConfig kind;
    Request& request = Begin(kind);
    EXPECT_EQ(request.PlayableEntity(), &ghost);
    EXPECT_TRUE(guest.GetGuestRoom()->DoorOpen());
    request.SetCurrentState(RequestState::Finished);
    EXPECT_FALSE(guest.GetGuestRoom()->DoorOpen());
}

TEST_F(StationRequestsTest, DrivingAMonkeyAwayPaysNothing) {
    ScareMonkeyRequestConfig kind;
    Request& request = Begin(kind);
    EXPECT_EQ(guest.itemUserEntity->timeForOperation, 1);
    ServeAtReceiver();
    EXPECT_EQ(heard, "scareMonkey");
    const RequestBonus bonus = request.GetRequestBonuses();
    EXPECT_EQ(bonus.goldBonus + bonus.likeBonus, 0);
    // The operation time of 1 belongs to this request alone: its end has to set the receiver back
    // to 0.
    request.OnEnd();
    EXPECT_EQ(guest.itemUserEntity->timeForOperation, 0);
}
