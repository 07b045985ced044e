// The Star Oasis: sweets that last as long as the honey does, a camel that brings more, a rich guest by air, and coffee.

#include "engine/core/scenes.h"
#include "engine/draw/renderer.h"
#include "engine/trees/behavior_tree.h"
#include "gameplay/characters/guest.h"
#include "gameplay/requests/check_in_request.h"
#include "gameplay/requests/request.h"
#include "gameplay/requests/request_config.h"
#include "profile/upgrades_node.h"
#include "stations/hotel_world.h"
#include "stations/items/expirable_auto_item_generator.h"
#include "stations/items/item_generator.h"
#include "stations/items/item_production.h"
#include "stations/items/item_production_resource.h"
#include "stations/items/item_storage.h"
#include "stations/transport/car.h"
#include "stations/transport/helicopters_controller.h"
#include "stations/transport/supply_transport_controller.h"

// The stations are looked up once, when the fixture is built, and the same references serve
// through several StartLevel and Quit calls.
class ArabianNightTest : public HotelWorldTest {
protected:
    ArabianNightTest() : HotelWorldTest(12, HotelName::ArabianNight) {}

    // With the logic stopped, the employee starts nothing unasked, so what is carried depends on
    // the test's own Work calls.
    static void StopStaff() { Employee::Find(HotelPosition::Pellarin)->LogicBehavior()->Stop(); }
    // True as long as the transport is in the scene, also on its way in or out. ReadySupply is
    // narrower: it is null until there is honey to take.
    static bool IsCamelThere() { return !Scenes::FindAllInScene<SupplyTransport>(false).empty(); }
    // Null until a rich guest has appeared, which lets PlayUntil use it as a condition.
    static Guest* RichGuest() {
        const auto guests = Scenes::FindAllInScene<Guest>(false);
        const auto rich = std::ranges::find(guests, true, &Guest::isVip);
        return rich == guests.end() ? nullptr : *rich;
    }
    // May be called only while ReadySupply isn't null, as the pointer is dereferenced unchecked.
    // The cast is there because the controller hands out a const pointer and the tests work on the
    // generator.
    ItemGenerator& Honey() { return const_cast<ItemGenerator&>(*caravan.ReadySupply()); }

    ItemProduction& sweets = At<ItemProduction>("sweets");
    ItemProductionResource& tank = At<ItemProductionResource>("tank");
    SupplyTransportController& caravan = At<SupplyTransportController>("supply");
    HelicoptersController& helipad = At<HelicoptersController>("helicopter");
};

TEST_F(ArabianNightTest, ACamelBringsHoneyOnceTheTankIsEmpty) {
    StopStaff();
    HotelPlayer::StartLevel();
    const int full = tank.ResourceAmount();
    // One portion is taken per unit in the tank, so after as many rounds as it held at the start
    // it is empty. Dropping the items each time keeps the hands free for the next portion.
    for (int taken = 0; taken < full; taken++) {
        Until([&] { return sweets.targetStorage->Count() > 0; });
        EXPECT_TRUE(Work(sweets));
        Employee::Find(HotelPosition::Pellarin)->DropAllItems();
    }
    EXPECT_TRUE(tank.IsAskingForRefill());
    EXPECT_FALSE(Work(sweets));
    // Takes away the hints given so far, so that the check below sees only those from the tank.
    // Both attempts fail, so || runs them both, yet only one hint appears.
    Hints();
    EXPECT_FALSE(Work(tank) || Work(tank));
    EXPECT_THAT(Hints(), testing::ElementsAre("SyrupJar"));

    EXPECT_EQ(caravan.ReadySupply(), nullptr);
    Until([&] { return caravan.ReadySupply(); }, 10);
    EXPECT_TRUE(Work(Honey()));
    EXPECT_TRUE(Work(tank));
    EXPECT_EQ(tank.ResourceAmount(), full);
    // A moment for the controller to notice the full tank. The supply is withdrawn at once, while
    // the camel itself may take longer to leave.
    Run(0.1);
    EXPECT_EQ(caravan.ReadySupply(), nullptr);
    Until([] { return !IsCamelThere(); }, 10);
    // Production has to start again by itself after the refill.
    Until([&] { return sweets.targetStorage->Count() > 0; }, 10);
}

TEST_F(ArabianNightTest, WhoKeptASecondJarSendsTheCamelBack) {
    StopStaff();
    HotelPlayer::StartLevel();
    Until([&] { return sweets.targetStorage->Count() > 0; });
    sweets.EmptyResource();
    Until([&] { return caravan.ReadySupply(); }, 10);
    // Two jars are taken on one visit and only one is poured in, so the other stays in hand.
    EXPECT_TRUE(Work(Honey()) && Work(Honey()) && Work(tank));
    Until([] { return !IsCamelThere(); }, 10);
    sweets.EmptyResource();
    // Long enough for the camel to be called, but too short for it to arrive before the kept jar
    // fills the tank.
    Run(0.1);
    EXPECT_TRUE(Work(tank));
    // The camel still comes, finds nothing to do and leaves again without being unloaded.
    Until(IsCamelThere, 10);
    Until([] { return !IsCamelThere(); }, 10);
    // Emptied a third time, the tank must get a delivery as usual; the wasted trip mustn't block
    // the next call.
    sweets.EmptyResource();
    Until([&] { return caravan.ReadySupply(); }, 10);
}

TEST_F(ArabianNightTest, TheRichGuestComesByAirAndHasLittleTime) {
    HotelPlayer::StartLevel();
    PlayUntil([] { return RichGuest(); });
    Guest& rich = *RichGuest();
    Run(0.1);
    EXPECT_TRUE(helipad.IsHelicopterInFly());
    const Helicopter& helicopter = *helipad.GetActiveCar()->GetComponent<Helicopter>();
    // The guest hangs below the helicopter in the object tree, and so travels with it.
    EXPECT_TRUE(rich.Object().IsUnder(helicopter.Object()));
    helicopter.ChangeLayers(true);
    EXPECT_EQ(helicopter.cheetahTongue->sortingLayer, SortingLayer::Default);
    EXPECT_EQ(helicopter.cheetahTongue->sortingOrder, 7);
    PlayUntil([&] { return rich.request; });
    // The rich guest's patience is half of what the request's own config says, so the expected
    // value is worked out from that asset.
    EXPECT_FLOAT_EQ(rich.request->requestSetup.badTime, dynamic_cast<const BehavioralRequestConfig&>(*rich.request->asset).requestSetup.badTime / 2);
    EXPECT_EQ(rich.GoldMultiplier, 2);
    EXPECT_EQ(GuestsServedInTheEnd(), 13);
}

TEST_F(ArabianNightTest, ABetterTankLooksSoAtOnce) {
    UpgradesNode::LevelUpUpgrade(HotelName::ArabianNight, HotelUpgradeType::ProductionResource, 0);
    HotelPlayer::StartLevel();
    Until([] { return GameSessionController::Instance()->IsPlaying(); });
    Run(3);
    EXPECT_FALSE(tank.Object().Find("open/level 1")->IsActive());
    EXPECT_TRUE(tank.Object().Find("open/level 2")->IsActive());
}

// The sweets machine at work, the tank being filled, the camel on its way, somebody in the air or on a carpet.
TEST_F(ArabianNightTest, WorkThatWasBrokenOffDoesntReachIntoTheNextLevel) {
    // Each condition picks a moment at which to quit. The third holds only while the camel is
    // there without honey to take, and the last looks for a guest sitting inside a car's object
    // tree.
    const std::function<bool()> moments[]{
        [&] { return sweets._productionTimer->IsUsing(); },
        [&] { return tank.performTimer->IsUsing(); },
        [&] { return IsCamelThere() && !caravan.ReadySupply(); },
        [&] { return helipad.IsHelicopterInFly(); },
        [] { return std::ranges::any_of(Scenes::FindAllInScene<Car>(false), [](const Car* car) { return car->Object().GetComponentInChildren<Guest>(); }); },
    };
    for (const auto& moment : moments) {
        HotelPlayer::StartLevel();
        PlayUntil(moment);
        Quit();
        // Right after quitting, the camel and the helicopter must be gone and the request for
        // honey dropped, or they would carry over into the next round.
        EXPECT_FALSE(IsCamelThere() || helipad.IsHelicopterInFly() || tank.IsAskingForRefill());
        EXPECT_TRUE(Scenes::FindAllInScene<Car>(false).empty());
    }
    HotelPlayer::StartLevel();
    // No sweets from a broken-off level may lie ready at the start, and a whole level must still
    // be playable after five interruptions.
    EXPECT_EQ(sweets.targetStorage->Count(), 0);
    EXPECT_EQ(GuestsServedInTheEnd(), 13);
}

class OasisCoffeeTest : public HotelWorldTest {
protected:
    OasisCoffeeTest() : HotelWorldTest(24, HotelName::ArabianNight) {}

    static bool HasCoffee() { return Employee::Find(HotelPosition::Pellarin)->HaveAnyItem(ItemSpecifier("Coffee")); }

    ExpirableAutoItemGenerator& pot = At<ExpirableAutoItemGenerator>("brews");
    ItemFuelGenerator& cups = At<ItemFuelGenerator>("cups");
};

TEST_F(OasisCoffeeTest, CoffeeIsPouredInTimeAndDrunkHot) {
    Employee::Find(HotelPosition::Pellarin)->LogicBehavior()->Stop();
    HotelPlayer::StartLevel();
    Until([&] { return pot.IsReady(); }, 10);
    Hints();
    EXPECT_FALSE(Work(cups));
    EXPECT_THAT(Hints(), testing::ElementsAre("pour"));
    // The order matters: the pot has to be poured before a cup can be taken, and && keeps it that
    // way.
    EXPECT_TRUE(Work(pot) && Work(cups));
    EXPECT_TRUE(HasCoffee());
    // Coffee in hand doesn't last; after this wait it is gone without anybody having dropped it.
    Run(16);
    EXPECT_FALSE(HasCoffee());

    // The pot now wants attention without being ready, because it was left too long. Working on it
    // only clears it: no cups are filled, and a new brew has to finish first.
    Until([&] { return pot.NeedsSomebody() && !pot.IsReady(); }, 30);
    EXPECT_TRUE(Work(pot));
    EXPECT_EQ(cups.FuelCount(), 0);
    Until([&] { return pot.IsReady(); }, 10);
}

TEST_F(OasisCoffeeTest, TheRichGuestWishesForTheRoyalSuite) {
    HotelPlayer::StartLevel();
    Guest* rich = nullptr;
    // A rich guest may have another request first, or none yet, so the search goes on until the
    // current one is a check-in.
    PlayUntil([&] {
        for (Guest* guest : Scenes::FindAllInScene<Guest>(false))
            if (guest->isVip && dynamic_cast<CheckInRequest*>(guest->request.get())) rich = guest;
        return rich;
    });
    EXPECT_EQ(dynamic_cast<CheckInRequest&>(*rich->request).requestingRoomType, GuestRoomType::VIP);
    EXPECT_TRUE(At<GuestRoom>("room 7").Object().IsActive());
    EXPECT_FALSE(At<GuestRoom>("room 6").IsRoomAvailable(rich, nullptr));  // the suite took its place
    // The level is left while the guest still waits for the suite, and the next one must serve
    // everybody all the same.
    Quit();
    HotelPlayer::StartLevel();
    EXPECT_EQ(GuestsServedInTheEnd(), 13);
}
