/*
 * Puts single item stations to work and checks what they give, take, refuse and hint. A test uses
 * a station of the first level or builds one with Make(), then lets pellarin start and end a task
 * there through Work(). The outcome is read from pellarin's hands, the station's counters and
 * Hints(), which starts afresh after each reading. Production and decay move on only while a test
 * runs the world, so the lengths of the runs are part of what is checked.
 */
#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/draw/picture.h"
#include "engine/trees/behavior_tree.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/services/object_pool.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/items/item.h"
#include "gameplay/items/item_user_custom.h"
#include "gameplay/operation/assistance_controller.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "stations/hotel_world.h"
#include "stations/items/auto_item_generator.h"
#include "stations/items/expirable_auto_item_generator.h"
#include "stations/items/expirable_item_generator.h"
#include "stations/items/ingredient_auto_item_generator.h"
#include "stations/items/item_production.h"
#include "stations/items/item_production_resource.h"
#include "stations/items/item_user.h"
#include "stations/items/queueable_item_storage.h"

class ItemsTest : public HotelWorldTest {
protected:
    // The members below are initialised before this body runs, so pellarin is already found. With
    // its behaviour tree stopped, it does nothing between the calls to Work() that a test didn't
    // ask for.
    ItemsTest() : HotelWorldTest(1) { pellarin->LogicBehavior()->Stop(); }

    // A station of this class, made from data in an object that sleeps until all fields are there.
    template <class T, class Fill>
    static T& Make(Fill fill) {
        SceneObject& object = SceneObject::Create("station");
        object.SetActive(false);
        T& station = object.AddComponent<T>();
        fill(station);
        object.SetActive(true);
        // One frame passes after waking, so that the caller gets a station that has already lived
        // through its first update.
        RunFrame();
        return station;
    }
    // Made to be called inside the fill function of Make(), while the object still sleeps; the
    // caller has to store the address in the station's upgradeController.
    static GeneratorUpgradeController& BindTo(SceneObject& object, HotelUpgradeType type) {
        auto& binding = object.AddComponent<GeneratorUpgradeController>();
        binding.upgradeType = type;
        return binding;
    }
    template <class Station>
    bool Work(Station& station) {
        // A refused start is still followed by OnEnd(), with Failure. The result is only the
        // answer of OnStart(), while items and hints have been dealt with by the time this
        // returns.
        const bool starts = station.OnStart(*pellarin);
        station.OnEnd(*pellarin, starts ? TaskStatus::Success : TaskStatus::Failure);
        return starts;
    }
    bool Carries(const char* item) const { return pellarin->HaveAnyItem(ItemSpecifier(item)); }

    Ref<Employee> pellarin = Employee::Find(HotelPosition::Pellarin);
    // Both belong to the same object of the scene: the machine produces, and the storage holds
    // what it has made.
    ItemStorage& drinks = *Scenes::FindObject("drinks")->GetComponentInChildren<ItemStorage>();
    AutoItemGenerator& machine = *Scenes::FindObject("drinks")->GetComponent<AutoItemGenerator>();
};

TEST_F(ItemsTest, AHeapGivesTheLastItemFirst) {
    struct Listener : Tracked {
        std::vector<std::string> heard;
        void Took() { heard.push_back("took"); }
        void Empty() { heard.push_back("empty"); }
        void Changed() { heard.push_back("changed"); }
    } listener;
    // Switched off so that the storage changes only through the calls below.
    machine.Object().GetComponent<AutoItemGenerator>()->SetEnabled(false);
    EXPECT_EQ(drinks.MaxCount(), 2);  // three places, but room for two at the first level
    drinks.AddItem();
    drinks.AddItem();
    EXPECT_TRUE(drinks.IsFull());
    // The listeners are added after the two drinks, so that filling the storage leaves no trace in
    // the log.
    drinks.onItemTook.Add(Bind<&Listener::Took>(&listener));
    drinks.onStorageEmpty.Add(Bind<&Listener::Empty>(&listener));
    drinks.onItemsAmountChanged.Add(Bind<&Listener::Changed>(&listener));
    // The item taken still has the local position of its place. It is that of place 1, the second
    // one, so the drink added last has left first.
    const Vec2 second = drinks.GetItemFromStorage()->LocalPosition();
    EXPECT_EQ(second, drinks.Object().Child("places")->Children()[1]->LocalPosition());
    EXPECT_THAT(std::exchange(listener.heard, {}), testing::ElementsAre("took", "changed"));
    drinks.GetItemFromStorage();
    // Taking the last drink adds "empty" between the two usual events. Each exchange also empties
    // the log for the next check.
    EXPECT_THAT(std::exchange(listener.heard, {}), testing::ElementsAre("took", "empty", "changed"));
    EXPECT_EQ(drinks.GetItemFromStorage(), nullptr);
    drinks.AddItem();
    listener.heard.clear();
    // Clearing is silent: the count falls from one to zero, but no listener hears of it.
    drinks.ClearGeneratedItems();
    EXPECT_EQ(drinks.Count(), 0);
    EXPECT_THAT(listener.heard, testing::IsEmpty());

    EXPECT_FALSE(Work(drinks));
    EXPECT_THAT(Hints(), testing::ElementsAre("DrinkItem"));
}

TEST_F(ItemsTest, AMachineWorksAsLongAsThereIsRoom) {
    HotelPlayer::StartLevel();
    // The level needs about 1.2 seconds to get going and a drink about 7.2, so there is one drink
    // after 8.4 seconds and a second after 15.6. Twenty more seconds add nothing, as two is all
    // the storage holds.
    Run(1.2 + 7.2);
    EXPECT_EQ(drinks.Count(), 1);
    Run(7.2);
    EXPECT_EQ(drinks.Count(), 2);
    Run(20);
    EXPECT_EQ(drinks.Count(), 2);
    EXPECT_TRUE(Work(drinks));
    EXPECT_TRUE(Carries("DrinkItem"));
    Run(3);
    machine.InstantProduceOneItem();  // and what was being made is lost
    Run(20);
    EXPECT_EQ(drinks.Count(), 2);
    // This is the second drink in pellarin's hands. One is still in the storage, but the next
    // attempt fails because both hands are full.
    EXPECT_TRUE(Work(drinks));
    EXPECT_FALSE(Work(drinks));
    EXPECT_THAT(Hints(), testing::ElementsAre("no-hands"));
    // Twenty seconds would be enough for two more drinks, so a count of zero shows that the quit
    // both emptied the storage and stopped the machine.
    EventsController::Fire(GameForceQuitEvent{});
    Run(20);
    EXPECT_EQ(drinks.Count(), 0);
}

TEST_F(ItemsTest, ItemsKeepForAWhile) {
    Item& item = *Instantiate("items/drink").GetComponent<Item>();
    item.decayTime = 1;
    pellarin->PickUpItem(item.Object());
    // Only visible time counts towards the decay time of 1. The loop adds 0 and 0.6 seconds, and
    // its two hidden spells of 5 seconds add nothing. After 0.3 more the drink is at 0.9 and still
    // there; after another 0.2 it is at 1.1 and gone.
    for (const double time : {0.0, 0.6}) {  // hands that work are hidden
        Run(time);
        item.Object().SetActive(false);
        Run(5);
        item.Object().SetActive(true);
    }
    Run(0.3);
    EXPECT_TRUE(Carries("DrinkItem"));
    Run(0.2);
    EXPECT_FALSE(Carries("DrinkItem"));
}

TEST_F(ItemsTest, WhatIsStillUnderItsClothCantBeUsed) {
    HotelPlayer::StartLevel();
    Run(1.2);
    PlayableEntity& cleaning = *Scenes::FindObject("cleaning")->GetComponent<ItemGenerator>();
    // The cast gives both entries the same pointer type, without which the list in braces has no
    // type of its own.
    for (PlayableEntity* station : {&cleaning, static_cast<PlayableEntity*>(&drinks)}) {
        station->OnMouseTapBehavior(false);
        // The same tap must start the drinks and leave the cleaning station idle.
        EXPECT_EQ(station->inProcess, station == &drinks) << station->Object().Name();
    }
}

TEST_F(ItemsTest, AToolIsLentAndTakenBack) {
    auto& rack = Make<ItemGenerator>([](ItemGenerator& station) {
        station.singleItemMode = true;
        station.result = ItemSpecifier("CleaningKit");
    });
    // The drink takes one hand first, so the kit has to go into the left one.
    pellarin->PickUpItem(Instantiate("items/drink"));
    EXPECT_TRUE(Work(rack));
    EXPECT_EQ(pellarin->GetCarriedItemByType(ItemSpecifier("CleaningKit"))->Parent()->Name(), "left hand");
    EXPECT_TRUE(Work(rack));  // no free hand is needed
    EXPECT_FALSE(Carries("CleaningKit"));
    // The kit has been given back, so this drink fills the free hand. With nothing to return and
    // no room for a new kit, the rack now refuses.
    pellarin->PickUpItem(Instantiate("items/drink"));
    EXPECT_FALSE(Work(rack));
    EXPECT_THAT(Hints(), testing::ElementsAre("no-hands"));
}

TEST_F(ItemsTest, ItemsAreUsedWhereTheyAreWanted) {
    auto& sink = Make<ItemUser>([](ItemUser& station) { station.itemSpecifier = ItemSpecifier("CleaningKit"); });
    EXPECT_FALSE(Work(sink));
    EXPECT_THAT(Hints(), testing::ElementsAre("CleaningKit"));
    SceneObject& kit = Instantiate("items/cleaning_kit");
    kit.GetComponent<Item>()->consumingTime = 3;
    pellarin->PickUpItem(kit);
    EXPECT_TRUE(Work(sink));
    // The length of the task comes from the item that was used, whose consumingTime was set to 3
    // before it was picked up.
    EXPECT_EQ(sink.timeForOperation, 3);
    EXPECT_FALSE(Carries("CleaningKit"));

    auto& any = Make<ItemUserCustom>([](ItemUserCustom& station) {
        // Either item will do. With empty hands the refusal hints at both, in this order.
        station.itemsTypeMap = {{ItemSpecifier("FoodItem"), {}}, {ItemSpecifier("DrinkItem"), {}}};
    });
    EXPECT_FALSE(Work(any));
    EXPECT_THAT(Hints(), testing::ElementsAre("FoodItem", "DrinkItem"));
    pellarin->PickUpItem(Instantiate("items/drink"));
    pellarin->PickUpItem(Instantiate("items/dish"));
    // Both items are in the hands, and one visit uses up only the dish, although the drink was
    // picked up first.
    EXPECT_TRUE(Work(any));
    EXPECT_FALSE(Carries("FoodItem"));

    // Nothing is needed: the drink, which an earlier request was for, stays in the hands.
    any.item = ItemSpecifier("DrinkItem");
    any.itemsTypeMap = {{ItemSpecifier(ItemUserCustom::ItemFree), {}}};
    EXPECT_TRUE(Work(any));
    EXPECT_TRUE(Carries("DrinkItem"));
}

TEST_F(ItemsTest, FuelRunsOut) {
    auto& tap = Make<ItemFuelGenerator>([](ItemFuelGenerator& station) {
        station.result = ItemSpecifier("DrinkItem");
        station._noFuelAssistKey = "no-tea";
    });
    // One portion of fuel is good for one drink. The second attempt finds none and shows the key
    // set in _noFuelAssistKey.
    tap.SetFuelCount(1);
    EXPECT_TRUE(Work(tap));
    EXPECT_FALSE(Work(tap));
    EXPECT_THAT(Hints(), testing::ElementsAre("no-tea"));
}

TEST_F(ItemsTest, ABrewerFillsTheTap) {
    auto& tap = Make<ItemFuelGenerator>([](ItemFuelGenerator& station) {
        station.result = ItemSpecifier("DrinkItem");
        station.upgradeController = &BindTo(station.Object(), HotelUpgradeType::DrinkGenerator);
    });
    auto& brewer = Make<ExpirableAutoItemGenerator>([&](ExpirableAutoItemGenerator& station) {
        station._dependentGenerator = &tap;
        station._inProgressAssistKey = "brewing";
        station.upgradeController = &BindTo(station.Object(), HotelUpgradeType::DrinkGenerator);
    });
    // These stations were made after the level had been loaded, so the events they depend on are
    // fired by hand, first the update and then the start of the session.
    EventsController::Fire(UpdateEntities{});
    EventsController::Fire(SessionStartedEvent{});
    Run(1);
    EXPECT_FALSE(Work(brewer));
    EXPECT_THAT(Hints(), testing::ElementsAre("brewing"));
    // Work at the brewer carries the finished portion over to the tap, whose fuel therefore rises
    // by one each time, to 1 and then to 2.
    for (int portion = 1; portion <= 2; portion++) {
        brewer.InstantProduceOneItem();
        EXPECT_TRUE(Work(brewer));
        EXPECT_EQ(tap.FuelCount(), portion);
    }
    Run(10);
    EXPECT_FALSE(Work(brewer));  // full, and idle
    EXPECT_THAT(Hints(), testing::IsEmpty());
    // Taking one portion out of the full tap makes room again, and 7.2 seconds later the brewer
    // has the next one ready.
    tap.SetFuelCount(1);
    Run(7.2);
    EXPECT_TRUE(Work(brewer));
}

TEST_F(ItemsTest, WhatSpoiledMustBeCleaned) {
    auto& pot = Make<ExpirableItemGenerator>([](ExpirableItemGenerator& station) {
        station.resultItem = ItemSpecifier("FoodItem");
        station.upgradeController = &BindTo(station.Object(), HotelUpgradeType::FoodGenerator);
    });
    EventsController::Fire(UpdateEntities{});
    EXPECT_TRUE(Work(pot));
    EXPECT_TRUE(Carries("FoodItem"));
    pot.SetExpiredState();
    // Spoiling swaps the length of the task for that of the cleaning.
    EXPECT_EQ(pot.timeForOperation, pot.timeForExpiredOperation);
    EXPECT_TRUE(Work(pot));
    // Cleaning gives no food: the one item is still the dish from the first visit. Afterwards the
    // task is back to its length of 7.
    EXPECT_EQ(pellarin->HowManyItems(), 1);
    EXPECT_EQ(pot.timeForOperation, 7);
}

TEST_F(ItemsTest, AnIngredientIsRefusedWhereThereIsNoRoom) {
    auto& storage = Make<QueueableItemStorage>([](QueueableItemStorage& station) {
        station.itemSpecifier = ItemSpecifier("FoodItem");
        station.guestsQueue = &station.Object().AddComponent<GuestQueue>();
        station.upgradeController = &BindTo(station.Object(), HotelUpgradeType::FoodGenerator);
        // There is a single place, so one finished dish is enough to block the oven.
        station.itemsPlacementInfo = {{nullptr, {&SceneObject::Create("place", &station.Object())}, {}}};
    });
    auto& oven = Make<IngredientAutoItemGenerator>([&](IngredientAutoItemGenerator& station) {
        station.result = ItemSpecifier("FoodItem");
        station.ingredientItemSpecifier = ItemSpecifier("DrinkItem");
        station.queueableTargetItemStorage = &storage;
        station.productionTime = 1;
    });
    // The oven takes one drink per dish. The first goes in at once; the second is refused while
    // the oven works, and again when the dish lies in the only place, and stays in the hands
    // meanwhile. It goes in only after the dish has been taken away.
    const auto bringIngredient = [&] { pellarin->PickUpItem(Instantiate("items/drink")); };
    EXPECT_FALSE(Work(oven));
    EXPECT_THAT(Hints(), testing::ElementsAre("DrinkItem"));
    bringIngredient();
    EXPECT_TRUE(Work(oven));
    bringIngredient();
    EXPECT_FALSE(Work(oven));  // at work
    Run(1.2);
    EXPECT_EQ(storage.Count(), 1);
    EXPECT_FALSE(Work(oven));  // no room
    EXPECT_TRUE(Carries("DrinkItem"));
    storage.GetItemFromStorage();
    EXPECT_TRUE(Work(oven));
}

TEST_F(ItemsTest, GuestsInLineAreHandedTheirItem) {
    HotelPlayer::StartLevel();
    Until([] { return HotelPlayer::WaitingAt(CheckIn()); });
    Guest& guest = *HotelPlayer::WaitingAt(CheckIn());
    // The guest's next line has no place to stand in, so a guest who has been served stays in the
    // first line until the event sent further down.
    GuestQueue& next = SceneObject::Create("next").AddComponent<GuestQueue>();  // without a place
    auto& storage = Make<QueueableItemStorage>([&](QueueableItemStorage& station) {
        station.itemSpecifier = ItemSpecifier("DrinkItem");
        // The storage shares the line of the check-in, so the guest waiting there is the one it
        // serves.
        station.guestsQueue = CheckIn().guestsQueue;
        station.queueDependency = &next;
        station.IsEndlessStorage = true;
        station.upgradeController = &BindTo(station.Object(), HotelUpgradeType::DrinkGenerator);
        station.itemsPlacementInfo = {{}};
    });
    EXPECT_FALSE(Work(storage));
    storage.AddItem();
    storage.AddItem();
    EXPECT_TRUE(Work(storage));
    // One of the two drinks went straight to the guest and hangs at its obtainedItemPosition;
    // pellarin's hands stayed empty throughout.
    EXPECT_EQ(storage.Count(), 1);
    EXPECT_EQ(pellarin->HowManyItems(), 0);
    ASSERT_EQ(guest.obtainedItemPosition->Children().size(), 1);
    EXPECT_FALSE(Work(storage));  // until the guest has gone on
    // After 2.2 seconds the guest has put the drink away, yet it still stands in line. Only the
    // event moves it on.
    Run(2.2);
    EXPECT_THAT(guest.obtainedItemPosition->Children(), testing::IsEmpty());
    EXPECT_EQ(storage.guestsQueue->GetGuestsAmountInQueue(), 1);
    guest.ActiveRequestBehaviour()->SendEvent("hardQueue-ready");
    EXPECT_EQ(storage.guestsQueue->GetGuestsAmountInQueue(), 0);
    EXPECT_TRUE(Work(storage));  // nobody is there: nothing happens
    EXPECT_EQ(storage.Count(), 1);
}

// Its tank lasts for two drinks, and takes cleaning kits.
TEST_F(ItemsTest, WhatWorksFromATankAsksForARefillOnceThatIsEmpty) {
    // Without this the machine would fill the same storage, and the counts would say nothing about
    // the tank.
    machine.SetEnabled(false);
    auto& tank = Make<ItemProductionResource>([](ItemProductionResource& station) {
        station.upgradeController = &BindTo(station.Object(), HotelUpgradeType::DrinkGenerator);
        station.itemSpecifier = ItemSpecifier("CleaningKit");
    });
    auto& line = Make<ItemProduction>([&](ItemProduction& station) {
        station.upgradeController = &BindTo(station.Object(), HotelUpgradeType::DrinkGenerator);
        station.productionResource = &tank;
        station.targetStorage = &drinks;
    });
    HotelPlayer::StartLevel();
    // Two drinks at 7.2 seconds each, after the 1.2 of the start, use up the whole tank.
    Run(1.2 + 2 * 7.2);
    EXPECT_EQ(drinks.Count(), 2);
    EXPECT_TRUE(tank.IsAskingForRefill());
    EXPECT_TRUE(Work(line));
    EXPECT_TRUE(Carries("DrinkItem"));
    // There is room for a drink and time to make it, but the tank is empty, so the count stays at
    // one.
    Run(7.2);
    EXPECT_EQ(drinks.Count(), 1);

    // Read only to drop the hints collected so far. The two refusals that follow must then leave a
    // single one.
    Hints();
    EXPECT_FALSE(Work(tank));
    EXPECT_FALSE(Work(tank));
    EXPECT_THAT(Hints(), testing::ElementsAre("CleaningKit"));
    pellarin->PickUpItem(*At<ItemGenerator>("cleaning").InstantlyGetItem());
    EXPECT_TRUE(Work(tank));
    EXPECT_FALSE(Carries("CleaningKit"));
    EXPECT_FALSE(tank.IsAskingForRefill());
    // One kit fills the tank to its full two portions, and the line goes on without being started
    // again.
    EXPECT_EQ(tank.ResourceAmount(), 2);
    Run(7.2);
    EXPECT_EQ(drinks.Count(), 2);
}
