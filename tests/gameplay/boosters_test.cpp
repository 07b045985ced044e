/*
 * Runs boosters against a live hotel and compares the world before and after. A test starts a
 * level, brings a guest or a room into the state that the booster acts on, fires it directly or
 * through its button, and reads the result from the guest, the room, the staff or the count of
 * boosters owned. Boosters that last for a level are activated before StartLevel, while the
 * instant ones are started during it.
 */
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/session/level_run.h"
#include "gameplay/boosters/gameplay_booster.h"
#include "gameplay/characters/guest.h"
#include "gameplay/items/item_user_custom.h"
#include "gameplay/movement/movement_controller.h"
#include "gameplay/requests/request.h"
#include "gameplay/staff/employee.h"
#include "meta/boosters/gameplay_boosters_layout.h"
#include "profile/boosters_node.h"
#include "profile/purchases_node.h"
#include "stations/hotel_world.h"

// Boosters in the running first hotel.
class BoostersTest : public HotelWorldTest {
protected:
    BoostersTest() : HotelWorldTest(8) {}

    static GameplayBooster& Booster(BoosterType type) { return *GameplayBooster::Find(type); }

    // A guest whose wish nobody fulfils.
    static Guest& WishingGuest() {
        // The guest gets a room first, because the wish comes after moving in. Once the item user
        // is active, the request's time is running and a booster has something to act on.
        Guest& guest = AskForRoom();
        HotelPlayer::PickRoom();
        Until([&] { return guest.itemUserEntity->Object().IsActive(); });
        return guest;
    }
};

TEST_F(BoostersTest, SweetsGiveBackAllPatience) {
    HotelPlayer::StartLevel();
    EXPECT_FALSE(Booster(BoosterType::Candies).IsBoosterCanBeUsed());  // nobody waits yet
    Guest& kept = WishingGuest();
    // With this flag set the candies reset the waiting time but leave isPerfectOrders alone.
    // Cleared further down, the same booster turns isPerfectOrders back to true.
    kept.HaveFailedRequestsForStars = true;
    kept.isPerfectOrders = false;
    Run(5);
    EXPECT_GT(kept.request->performingTime, 4);
    ASSERT_TRUE(Booster(BoosterType::Candies).IsBoosterCanBeUsed());
    Booster(BoosterType::Candies).StartBooster();
    EXPECT_EQ(kept.request->performingTime, 0);
    EXPECT_FALSE(kept.isPerfectOrders);  // a lost star stays lost
    kept.HaveFailedRequestsForStars = false;
    Booster(BoosterType::Candies).StartBooster();
    EXPECT_TRUE(kept.isPerfectOrders);
}

TEST_F(BoostersTest, TheWandFulfilsWishesAndCleansRooms) {
    HotelPlayer::StartLevel();
    Guest& guest = WishingGuest();
    GuestRoom* dirty = nullptr;
    // Any room without a guest will do. One must exist, as the pointer is used right after the
    // loop.
    for (GuestRoom* room : Rooms())
        if (!room->CurrentGuest()) dirty = room;
    dirty->MakeDirty(true);
    const int gold = LevelRun::Earned().gold;
    Booster(BoosterType::Wand).StartBooster();
    EXPECT_FALSE(Booster(BoosterType::Wand).IsBoosterCanBeUsed());  // not before it is done
    Run(0.4);
    EXPECT_EQ(guest.request->CurrentState(), RequestState::Finished);
    EXPECT_GT(LevelRun::Earned().gold, gold);
    EXPECT_TRUE(dirty->IsClean());
    EXPECT_TRUE(guest.obtainedItemPosition->Children().size() > 0);  // holds what it wished for
}

TEST_F(BoostersTest, FastShoesLastForALevel) {
    // References, so that Speed is read anew after each event, while usual and fast below are
    // copies to compare with.
    const MovementController& veruvo = *Employee::Find(HotelPosition::Pellarin)->movementController;
    const MovementController& hostess = *Employee::Find(HotelPosition::Hostess)->movementController;
    const float usual = veruvo.DefaultSpeed;
    BoostersNode::ActivateBooster(BoosterType::ZavivUdivez);
    HotelPlayer::StartLevel();
    const float fast = veruvo.Speed;
    EXPECT_GT(fast, usual * 1.4f);
    EXPECT_EQ(hostess.Speed, hostess.DefaultSpeed);
    EventsController::Fire(GameForceQuitEvent{});
    EXPECT_EQ(veruvo.Speed, usual);
    PurchasesNode::PurchaseSkinGod();
    // The shoes give more speed once the purchase is made. The purchase alone gives none: after
    // the boosters are deactivated the speed is the usual one again.
    BoostersNode::ActivateBooster(BoosterType::ZavivUdivez);
    HotelPlayer::StartLevel();
    EXPECT_GT(veruvo.Speed, fast);
    EventsController::Fire(GameForceQuitEvent{});
    BoostersNode::DeactivateAllBoosters(false);
    Run(0.5);
    HotelPlayer::StartLevel();
    EXPECT_EQ(veruvo.Speed, usual);
}

TEST_F(BoostersTest, TidyGuestsLeaveSomeRoomsClean) {
    BoostersNode::ActivateBooster(BoosterType::CleanGuests);
    HotelPlayer::StartLevel();
    GuestRoom& room = *Rooms().front();
    // Three times the room refuses to get dirty, and the fourth time it gives in.
    for (int i = 0; i < 3; i++) {
        room.MakeDirty(true);
        EXPECT_TRUE(room.IsClean());
    }
    room.MakeDirty(true);
    EXPECT_FALSE(room.IsClean());
}

TEST_F(BoostersTest, NoneIsSpentWhereItWouldChangeNothing) {
    auto& button = At<BoosterGameplayButton>("Candies");
    button.ButtonClicked();  // no level runs
    HotelPlayer::StartLevel();
    EXPECT_TRUE(button.Object().IsActiveSelf());
    EXPECT_FALSE(At<BoosterGameplayButton>("CallBus").Object().IsActiveSelf());
    const int owned = BoostersNode::GetBoosterCount(BoosterType::Candies);
    Until([] { return LevelRun::IsPlaying(); });
    button.ButtonClicked();
    EXPECT_EQ(BoostersNode::GetBoosterCount(BoosterType::Candies), owned);
    WishingGuest();
    Run(3);
    button.ButtonClicked();
    // The first click has put the waiting time back to 0, so the second would change nothing and
    // costs nothing: two clicks, one booster less.
    button.ButtonClicked();  // a hasty finger
    EXPECT_EQ(BoostersNode::GetBoosterCount(BoosterType::Candies), owned - 1);
}
