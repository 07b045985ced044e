/*
 * Plays the two parts of the reception, check-in and check-out, in a real hotel, through taps and
 * through direct calls. The helpers bring a guest to the point where a desk can serve, optionally
 * with a wish for a taxi, and the tests then look at the queues, the room choice and the log. Much
 * of it concerns taps that meet nobody: they are passed to the neighbouring part, but must not
 * disturb a guest there by mistake.
 */
#include "engine/trees/behavior_tree.h"
#include "engine/ui/collider.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/hotel/reception_desk_controller.h"
#include "gameplay/movement/path_point.h"
#include "gameplay/requests/check_in_request.h"
#include "gameplay/requests/request_config.h"
#include "gameplay/staff/employee.h"
#include "profile/upgrades_node.h"
#include "shared/request_bonus.h"
#include "stations/hotel_world.h"

class ReceptionTest : public HotelWorldTest {
protected:
    ReceptionTest() : HotelWorldTest(4) { HotelPlayer::StartLevel(); }

    // Where guests wait for a taxi. It has no place yet.
    static GuestQueue& MakeTaxiLine() {
        // The queue gets no positions, so whoever wants to join has to wait for hardQueue-ready,
        // which a test can send by itself.
        SceneObject& terminal = SceneObject::Create("taxis");
        terminal.AddComponent<PathPoint>().pointName = "TaxiTerminal";
        return terminal.AddComponent<GuestQueue>();
    }

    static Guest& WaitForCheckOut() {
        AskForRoom();
        HotelPlayer::PickRoom();
        Until([] {
            // The guest has wishes before leaving, so the staff's work must go on until somebody
            // stands at the check-out.
            HotelPlayer::FindWork();
            return HotelPlayer::WaitingAt(CheckOut());
        });
        return *HotelPlayer::WaitingAt(CheckOut());
    }
    static void OrderTaxi(const Guest& guest) {
        // Must be set before the payment, as the guest's logic reads it when deciding what comes
        // next.
        guest.LogicBehavior()->Variables().Set("Taxi", true);
        guest.LogicBehavior()->Variables().Set("TaxiPool", RequestConfig::Find("Taxi_Calm"));
    }
    // A guest has paid, and wants a taxi.
    static Guest& CheckOutWithTaxi() {
        Guest& guest = WaitForCheckOut();
        OrderTaxi(guest);
        // Keeps hold of the check-out request itself, since guest.request may already be another
        // one when the payment is done.
        const std::shared_ptr<Request> checkOut = guest.request;
        CheckOut().OnMouseTapBehavior(true);
        Until([&] { return checkOut->CurrentState() == RequestState::Finished; });
        return guest;
    }
    bool HasLogged(const std::string& text) const {
        return std::any_of(lines.begin(), lines.end(), [&](const std::string& line) { return line.find(text) != std::string::npos; });
    }
};

TEST_F(ReceptionTest, APartThatRefusesDoesntHoldUpTheOther) {
    Until([] { return HotelPlayer::WaitingAt(CheckIn()); });
    // Nobody is at the check-out yet, so this tap is refused. The check-in must still respond, and
    // a second tap there must do no harm.
    CheckOut().OnMouseTapBehavior(true);
    CheckIn().OnMouseTapBehavior(true);
    CheckIn().OnMouseTapBehavior(true);
    Until(IsRoomChoiceLit, 5);
}

TEST_F(ReceptionTest, WhoTapsTwiceForThePaymentIsAskedForNoRoom) {
    CheckOut().queueDependency = &MakeTaxiLine();
    for (const bool staysForTaxi : {false, true}) {
        const Guest& guest = WaitForCheckOut();
        if (staysForTaxi) OrderTaxi(guest);
        // Without somebody at the check-in the test would prove nothing: the second tap finds the
        // check-out empty and could be passed on to that guest, opening the room choice.
        Until([] { return HotelPlayer::WaitingAt(CheckIn()); });
        for (int tap = 0; tap < 2; tap++) {
            TapAt(CheckOut().GetComponent<Collider2D>()->Bounds().Center());
            Run(0.2);
        }
        EXPECT_FALSE(HotelPlayer::WaitingAt(CheckOut()));
        EXPECT_FALSE(IsRoomChoiceLit()) << staysForTaxi;
        Run(1);
    }
}

// Nobody there at all, or somebody who is still on the way.
TEST_F(ReceptionTest, WhereNobodyWaitsTheDeskServesWhoStandsBeside) {
    for (const bool isSomebodyComing : {false, true}) {
        Until([&] {
            if (isSomebodyComing) HotelPlayer::FindWork();
            // In the first round the check-out line is empty; in the second somebody is counted in
            // it but hasn't arrived. Both must count as nobody waiting.
            return HotelPlayer::WaitingAt(CheckIn()) && (CheckOut().GetGuestsInQueue() > 0) == isSomebodyComing;
        });
        ASSERT_FALSE(HotelPlayer::WaitingAt(CheckOut()));
        TapAt(CheckOut().GetComponent<Collider2D>()->Bounds().Center());
        Until(IsRoomChoiceLit, 5);
        HotelPlayer::PickRoom();
        Run(1);
    }
}

TEST_F(ReceptionTest, InAFullHotelNobodyIsVexedByATapForAnother) {
    Until([] { return HotelPlayer::WaitingAt(CheckIn()); });
    // With no clean room a tap meant for the check-in would produce a hint. Earlier hints are
    // dropped first, so that the list shows just what this tap causes.
    for (GuestRoom* room : Rooms()) room->MakeDirty(true);
    Hints();
    TapAt(CheckOut().GetComponent<Collider2D>()->Bounds().Center());
    Run(3);
    EXPECT_EQ(Hints(), std::vector<std::string>{});
    EXPECT_TRUE(HotelPlayer::WaitingAt(CheckIn()));
}

TEST_F(ReceptionTest, ALevelMayEndWhileARoomIsBeingChosen) {
    AskForRoom();
    // The quit comes while the choice is lit. It must close it and leave nothing behind that keeps
    // the next level from opening it again.
    EventsController::Fire(GameForceQuitEvent{});
    EXPECT_FALSE(IsRoomChoiceLit());
    Run(0.5);
    HotelPlayer::StartLevel();
    AskForRoom();
}

TEST_F(ReceptionTest, GuestsWaitForAPlaceAtTheTaxis) {
    CheckOut().queueDependency = &MakeTaxiLine();
    Guest& guest = CheckOutWithTaxi();
    const GuestQueue& line = *CheckOut().guestsQueue;
    EXPECT_FALSE(HasLogged("Show taxi bubble"));
    Run(1.2);
    EXPECT_TRUE(HasLogged("Show taxi bubble"));
    EXPECT_EQ(line.GetGuestsAmountInQueue(), 1);
    // The guest still stands at the desk but has paid, so the hostess finds nothing to do there.
    EXPECT_FALSE(CheckOut().OnStart(*Employee::Find(HotelPosition::Hostess)));

    // Stands in for a place becoming free. The guest leaves the line between 0.8 and 1.2 seconds
    // later, not at once.
    guest.ActiveRequestBehaviour()->SendEvent("hardQueue-ready");
    Run(0.8);
    EXPECT_EQ(line.GetGuestsAmountInQueue(), 1);
    Run(0.4);
    EXPECT_EQ(line.GetGuestsAmountInQueue(), 0);
}

TEST_F(ReceptionTest, WhoWaitsForATaxiIsForgottenWithTheLevel) {
    CheckOut().queueDependency = &MakeTaxiLine();
    CheckOutWithTaxi();
    // Fired before the bubble is due. What was scheduled for it must be cancelled with the level,
    // or it would appear during the wait of 2 seconds.
    EventsController::Fire(GameForceQuitEvent{});
    Run(2);
    EXPECT_FALSE(HasLogged("Show taxi bubble"));
    // With no queue to depend on, the guest in the next level leaves the desk without waiting for
    // a place.
    CheckOut().queueDependency = nullptr;
    HotelPlayer::StartLevel();
    CheckOutWithTaxi();
    Run(1.2);
    EXPECT_EQ(CheckOut().GetGuestsInQueue(), 0);
}

TEST_F(ReceptionTest, OnlyWhoWasServedInTimeLeavesAStar) {
    Guest& guest = WaitForCheckOut();
    for (const bool isPerfect : {true, false}) {
        guest.isPerfectOrders = isPerfect;
        EXPECT_EQ(guest.request->GetRequestBonuses().starBonus, isPerfect);
    }
}

TEST_F(ReceptionTest, GuestsWaitLongerAtABetterDesk) {
    const float patience = AskForRoom().request->patienceBonus;
    Quit();
    // Changed between two levels; the request of the next level's guest is the one that shows the
    // effect.
    UpgradesNode::GetDataForUpgrade(HotelName::WestRoad, HotelUpgradeType::ReceptionDesk, 0)->level = 2;
    HotelPlayer::StartLevel();
    EXPECT_GT(AskForRoom().request->patienceBonus, patience);
}

TEST_F(ReceptionTest, TheSecondGuestMayGoFirst) {
    // With nobody in line there is no pair to swap.
    EXPECT_EQ(CheckIn().SwapGuestsInQueueBooster().first, nullptr);
    Guest& first = AskForRoom();
    Until([] { return CheckIn().GetGuestsInQueue() == 2; });
    Guest& second = *CheckIn().guestsQueue->GetFirstInQueue([&](const Guest& guest) { return &guest != &first; });
    Until([&] { return second.request->CurrentState() == RequestState::Available; });
    // Lets the second guest wait a while, so that a performingTime of 0 after the swap shows a
    // reset.
    Run(2);
    // The pair names the new first guest and then the former one. The room choice stays lit but
    // now belongs to the second guest, and the former first is locked.
    EXPECT_EQ(CheckIn().SwapGuestsInQueueBooster(), std::make_pair(&second, &first));
    EXPECT_TRUE(IsRoomChoiceLit());
    EXPECT_EQ(second.request->performingTime, 0);
    EXPECT_TRUE(first.request->IsLocked());
    Run(0.1);

    // What was being done is over, and nobody is angry about it.
    EXPECT_FALSE(At<ReceptionDeskController>("desk").inProcess);
    EXPECT_EQ(&AskForRoom(), &second);
    HotelPlayer::PickRoom();
    Run(0.1);
    EXPECT_TRUE(second.GetGuestRoom());
}
