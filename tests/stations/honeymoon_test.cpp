// Heart Bay: newly-weds in a gazebo, and a swan that takes guests to their rooms.

#include "engine/trees/behavior_tree.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "gameplay/characters/regular_guest.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/hotel/gazebo_honeymoon.h"
#include "gameplay/hotel/gazebo_serving_cart.h"
#include "gameplay/items/item_user_custom.h"
#include "gameplay/operation/assistance_controller.h"
#include "gameplay/presentation/request_bubble_view.h"
#include "gameplay/requests/check_in_request.h"
#include "gameplay/requests/item_requests.h"
#include "gameplay/staff/employee.h"
#include "gameplay/staff/employee_tasks.h"
#include "stations/hotel_world.h"
#include "stations/items/item_user.h"
#include "stations/transport/transport.h"
#include "stations/transport/transport_service.h"

// The base constructor opens the hotel before the references below are set, so At already finds
// their objects in the loaded scene.
class HoneymoonTest : public HotelWorldTest {
protected:
    explicit HoneymoonTest(int level = 5) : HotelWorldTest(level, HotelName::Honeymoon) {}

    // The newly-weds wait for something of that kind.
    template <class TRequest>
    TRequest* Wish() const {
        // Null stands for no request, for one that isn't available and for one of another kind
        // alike, so tests can poll this until the right wish appears.
        Request* wish = couple.request.get();
        return wish && wish->CurrentState() == RequestState::Available ? dynamic_cast<TRequest*>(wish) : nullptr;
    }
    long TreatsOnCart() const {
        return std::ranges::count_if(cart.itemsInfo, [](const CartItemsInfo& place) { return !place.ItemId.empty(); });
    }
    // Taps again every 0.1 seconds for as long as a treat is wished, so callers needn't know how
    // many treats come first. On return the couple's request for a room is available and has not
    // been tapped yet.
    void ServeTreats() {
        while (!Wish<CheckInRequest>()) {
            if (Wish<ItemRequest>()) gazebo.OnMouseTapBehavior(true);
            Run(0.1);
        }
    }

    MarriedCoupleGuest& couple = At<MarriedCoupleGuest>("newlyweds");
    GazeboHoneymoon& gazebo = At<GazeboHoneymoon>("gazebo");
    GazeboServingCart& cart = At<GazeboServingCart>("cart");
};

TEST_F(HoneymoonTest, OneTapBringsATreatFromTheCart) {
    HotelPlayer::StartLevel();
    Until([&] { return Wish<ItemRequest>(); });
    EXPECT_TRUE(couple.isSitting);
    EXPECT_EQ(TreatsOnCart(), 2);
    // The couple may already wish for something else when the bonus is checked, so this pointer
    // holds on to the first request.
    const std::shared_ptr<Request> wish = couple.request;
    // Four taps in all, three on the gazebo and one on the cart, leave two tasks, so the repeated
    // ones add nothing.
    for (int tap = 0; tap < 3; tap++) gazebo.OnMouseTapBehavior(true);
    cart.OnMouseTapBehavior(false);  // means the same
    EXPECT_EQ(EmployeeTasks::GetInstance(HotelPosition::Pellarin)->TasksAmount(), 2);
    Until([&] { return wish->CurrentState() == RequestState::Finished; });
    EXPECT_EQ(TreatsOnCart(), 1);
    EXPECT_GT(wish->requestBonus->goldBonus, 0);
    EXPECT_EQ(Employee::Find(HotelPosition::Pellarin)->HowManyItems(), 0);
}

TEST_F(HoneymoonTest, ATreatThatComesTooLateLiesOnTheCartAgain) {
    HotelPlayer::StartLevel();
    Until([&] { return Wish<ItemRequest>(); });
    const Employee& pellarin = *Employee::Find(HotelPosition::Pellarin);
    gazebo.OnMouseTapBehavior(true);
    // The treat must be in his hands before time runs out. Otherwise the cart would still hold
    // both and the last check would prove nothing: the count has to go from 2 to 1 and back to 2.
    Until([&] { return pellarin.HowManyItems() == 1; });
    couple.request->performingTime = 100;  // that was too long
    Until([&] { return pellarin.HowManyItems() == 0; }, 10);
    EXPECT_EQ(TreatsOnCart(), 2);
}

// The hostess is already asking for one guest's room when the gazebo asks for the couple's. The
// couple's choice comes first and shows red rooms only; once it is made, the first choice has to
// come back for the guest who was left waiting.
TEST_F(HoneymoonTest, NewlywedsGetARedRoomWhileTheHostessAsksForAnother) {
    HotelPlayer::StartLevel();
    ServeTreats();
    const Guest& other = AskForRoom();
    gazebo.OnMouseTapBehavior(true);
    // A picker can be shown and still not be available, so both are checked. The list is built
    // anew at each call because the choice changes during the test.
    const auto lit = [] {
        std::vector<GuestRoom*> rooms = Rooms();
        std::erase_if(rooms, [](const GuestRoom* room) { return !room->roomPicker->Object().IsActive() || !room->roomPicker->IsAvailable(); });
        return rooms;
    };
    // Rooms are already lit for the other guest here, so this waits until only red ones are left,
    // which is the couple's choice.
    Until([&] { return std::ranges::all_of(lit(), [](const GuestRoom* room) { return room->type == GuestRoomType::Red; }); });
    GuestRoom& suite = *lit().front();
    suite.roomPicker->OnMouseTapBehavior();
    Until([&] { return suite.CurrentGuest() == &couple; }, 1);
    EXPECT_EQ(couple.request->requestBonus->starBonus, 1);

    // Now the other guest is asked for again.
    EXPECT_GT(lit().size(), 1u);
    GuestRoom& room = *lit().front();
    room.roomPicker->OnMouseTapBehavior();
    Until([&] { return room.CurrentGuest() == &other; }, 1);
    // Once the couple has no room any more, the suite must have been left dirty.
    Until([&] { return !couple.GetGuestRoom(); });
    EXPECT_FALSE(suite.IsClean());
}

TEST_F(HoneymoonTest, ALevelThatEndsOnTheWayToTheGazeboLeavesNothingBehind) {
    // The second round starts from whatever the first left behind: the cart must hold 2 treats
    // again, and the couple must sit down and wish as before.
    for (int level = 0; level < 2; level++) {
        HotelPlayer::StartLevel();
        Until([&] { return Wish<ItemRequest>(); });
        EXPECT_EQ(TreatsOnCart(), 2);
        Run(1);
        EXPECT_TRUE(couple.attachedBubble->Object().IsActive());
        gazebo.OnMouseTapBehavior(true);
        // One treat gone from the cart means that it is on its way, so the level ends in the
        // middle of the errand.
        Until([&] { return TreatsOnCart() == 1; });
        Quit();
        EXPECT_EQ(TreatsOnCart(), 0);
        EXPECT_FALSE(couple.isSitting);
    }
}

TEST_F(HoneymoonTest, ALevelThatEndsWhileNewlywedsGetARoomLeavesNothingBehind) {
    for (int level = 0; level < 2; level++) {
        HotelPlayer::StartLevel();
        ServeTreats();
        gazebo.OnMouseTapBehavior(true);
        // Quitting while the rooms are lit leaves the choice without an answer. The second round
        // shows that the couple can ask again afterwards.
        Until(IsRoomChoiceLit);
        Quit();
        EXPECT_FALSE(IsRoomChoiceLit());
    }
}

TEST_F(HoneymoonTest, VeruvoDoesntWaitForARoomThatIsGone) {
    HotelPlayer::StartLevel();
    ServeTreats();
    gazebo.OnMouseTapBehavior(true);
    Until(IsRoomChoiceLit);
    // With every room dirty there is nothing left to pick. The gazebo has to give up by itself,
    // and the couple must stay ready for another tap.
    for (GuestRoom* room : Rooms()) room->MakeDirty(true);
    Until([&] { return !gazebo.inProcess; }, 1);
    EXPECT_TRUE(couple.CanBeServed());
}

class SwanBoatTest : public HoneymoonTest {
protected:
    SwanBoatTest() : HoneymoonTest(8) {}

    // Guests get rooms and go to the swan, until it is on its way.
    void SetOff() {
        // The condition itself plays: at each check it picks a room if one is offered, makes one
        // more move, and then looks whether the swan has left.
        Until([&] {
            HotelPlayer::PickRoom();
            HotelPlayer::Look();
            return IsAway();
        });
    }
    bool IsAway() const { return (boat.Object().Position() - home).Length() > 1; }
    // Riders are found through their rooms, as guests have been given one before they board. A
    // guest counts while his object hangs under the boat in the scene.
    long Riders() const {
        return std::ranges::count_if(
            Rooms(), [&](const GuestRoom* room) { return room->CurrentGuest() && room->CurrentGuest()->Object().IsUnder(boat.Object()); });
    }

    TransportService& stop = At<TransportService>("swan");
    Transport& boat = At<Transport>("swan boat");
    // Taken before a level starts, while the boat is at its stop. It has to stay below boat,
    // because members are set in the order of their declaration.
    const Vec2 home = boat.Object().Position();
};

TEST_F(SwanBoatTest, TheSwanTakesGuestsToTheirRooms) {
    HotelPlayer::StartLevel();
    SetOff();
    EXPECT_GT(Riders(), 0);
    Until([&] { return Riders() == 0; });
    Until([&] { return !IsAway(); });
    // A second trip shows that the swan is ready for new guests once it is back.
    SetOff();
}

TEST_F(SwanBoatTest, ALevelThatEndsDuringTheRideBringsItHome) {
    // The next round needs the boat at its stop, since SetOff would return at once if it were
    // still away.
    for (int level = 0; level < 2; level++) {
        HotelPlayer::StartLevel();
        SetOff();
        Quit();
        EXPECT_FALSE(IsAway());
        EXPECT_EQ(Riders(), 0);
    }
}

class GlassesTest : public HotelWorldTest {
protected:
    GlassesTest() : HotelWorldTest(14, HotelName::Honeymoon) {}

    // Somebody wants his glass taken away, and Veruvo has his hands free.
    Guest& StartWithEmptyGlass() {
        HotelPlayer::StartLevel();
        Guest* guest = nullptr;
        PlayUntil([&] {
            // The search doesn't stop at the first match, so if several guests want a glass taken
            // away, the last in the list is returned.
            for (const Ref<SceneObject>& object : GameSessionSetup::Instance()->GetAllGuests())
                if (Guest* one = object->GetComponent<Guest>(); one->CanBeServed() && dynamic_cast<ItemDispenseRequest*>(one->request.get())) guest = one;
            return guest;
        });
        // The player has been at work until now and may have left something in Pellarin's hands,
        // which would upset the counts that follow.
        pellarin.DropAllItems();
        return *guest;
    }

    Employee& pellarin = *Employee::Find(HotelPosition::Pellarin);
};

TEST_F(GlassesTest, EmptyOnesAreTakenAwayAndWashed) {
    const Guest& guest = StartWithEmptyGlass();
    const std::shared_ptr<Request> wish = guest.request;
    // Without a glass in his hands the washtub refuses him, and the hint names what is lacking.
    EXPECT_FALSE(Work(At<UpgradableItemUser>("washtub")));
    EXPECT_THAT(Hints(), testing::ElementsAre("EmptyGlass"));
    EXPECT_EQ(guest.itemUserEntity->GetComponent<Assistance>()->infoValue, "EmptyGlass");  // that is where it points
    EXPECT_TRUE(Work(*guest.itemUserEntity));
    EXPECT_TRUE(pellarin.HaveAnyItem(ItemSpecifier("EmptyGlass")));
    Until([&] { return wish->CurrentState() == RequestState::Finished; }, 1);
    EXPECT_EQ(wish->requestBonus->goldBonus, 60);
    EXPECT_TRUE(Work(At<UpgradableItemUser>("washtub")));
    EXPECT_EQ(pellarin.HowManyItems(), 0);
}

TEST_F(GlassesTest, MagicTakesThemAwayToo) {
    const Guest& guest = StartWithEmptyGlass();
    const std::shared_ptr<Request> wish = guest.request;
    // The request finishes without Pellarin, so no glass may turn up in his hands.
    guest.itemUserEntity->ReceiveByMagic();
    Until([&] { return wish->CurrentState() == RequestState::Finished; }, 1);
    EXPECT_EQ(pellarin.HowManyItems(), 0);
}

// What guests wished, in turn: the first letters.
class Diary : public Tracked {
public:
    Diary() { EventsController::Subscribe<&Diary::OnRequest>(this); }

    std::map<const Personality*, std::string> wishes;

private:
    void OnRequest(const StateUpdateStruct& event) {
        // Only a request that has become available is noted, so its later states add no letter.
        // Letters are kept by person and in order.
        if (event.request->CurrentState() == RequestState::Available) wishes[event.request->person.Get()] += event.request->asset->Name()[0];
    }
};

class FarewellTest : public HotelWorldTest {
protected:
    FarewellTest() : HotelWorldTest(20, HotelName::Honeymoon) {}
};

TEST_F(FarewellTest, ADrinkComesFirstAndAPictureLast) {
    // It has to listen before the level starts, or the first wishes would be missing from the
    // strings.
    const Diary diary;
    StartLevelWithPatience();
    EXPECT_EQ(GuestsServedInTheEnd(), 11);
    int pictures = 0;
    for (const auto& [guest, letters] : diary.wishes) {
        // The whole string must match: CDFWPC and CC do, but CFDC doesn't, because its D comes
        // after an F.
        EXPECT_THAT(letters, testing::MatchesRegex("CD?[FW]*P?C"));
        pictures += letters.find('P') != std::string::npos;
    }
    EXPECT_EQ(pictures, 6);
}
