// Cherry Hill: a cook who runs out of things, buns that grow cold, and a monkey.

#include "engine/core/templates.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/trees/behavior_tree.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "events/records/level_events.h"
#include "gameplay/characters/guest.h"
#include "gameplay/characters/monkey.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/presentation/request_bubble_view.h"
#include "gameplay/requests/check_in_request.h"
#include "gameplay/requests/item_requests.h"
#include "gameplay/requests/requests_queue.h"
#include "gameplay/staff/cook.h"
#include "gameplay/staff/employee.h"
#include "stations/hotel_world.h"
#include "stations/items/auto_item_cook_generator.h"
#include "stations/items/auto_item_fuel_generator.h"
#include "stations/items/expirable_item_generator.h"
#include "stations/items/item_storage.h"

// The fixture works on the stations of the level itself instead of building its own, and they are
// looked up before the level starts. Pellarin's behaviour tree is stopped, so it moves items only
// when a test calls Work().
class SakuraLeafTest : public HotelWorldTest {
protected:
    explicit SakuraLeafTest(int level = 9) : HotelWorldTest(level, HotelName::SakuraLeaf) { pellarin->LogicBehavior()->Stop(); }

    // Puts a new item straight into pellarin's hands, without a visit to the station that would
    // give it.
    void Bring(const char* item) { pellarin->PickUpItem(Instantiate(item)); }
    // Takes the kitchen as well as the steamer, since both put what they make into a
    // targetStorage.
    static int Dishes(const FreshItemGenerator& station) { return station.targetStorage->Count(); }

    Ref<Employee> pellarin = Employee::Find(HotelPosition::Pellarin);
    AutoItemCookGenerator& kitchen = At<AutoItemCookGenerator>("food");
    AutoItemFuelGenerator& steamer = At<AutoItemFuelGenerator>("steamer");
    Cook& cook = At<Cook>("cook");
};

TEST_F(SakuraLeafTest, EachLogBakesABunThatGrowsCold) {
    HotelPlayer::StartLevel();
    EXPECT_FALSE(Work(steamer));
    EXPECT_THAT(Hints(), testing::ElementsAre("Firewood"));
    EXPECT_EQ(steamer.WantedItem().Name, "Firewood");
    for (int load = 1; load <= 2; load++) {
        Bring("items/firewood");
        EXPECT_TRUE(Work(steamer));
    }
    EXPECT_EQ(steamer.WantedItem().Name, "");
    Bring("items/firewood");
    EXPECT_FALSE(Work(steamer));  // there is room for two
    // Both logs bake at the same time: a single production time is enough for two buns.
    Run(steamer.productionTime + 0.1);
    EXPECT_EQ(Dishes(steamer), 2);
    // Pellarin comes with the refused log and one free hand. The first visit puts a bun into that
    // hand, which makes room in the steamer, and the second visit takes the log. Of the two items
    // only the bun is left.
    EXPECT_TRUE(Work(steamer));  // hands out one, and so has room for the log
    EXPECT_TRUE(Work(steamer));
    EXPECT_EQ(pellarin->HowManyItems(), 1);
    // The new log has baked in the meantime, so an old bun and a younger one lie there. The old
    // one passes its storageTime during the next 1.2 seconds, while the younger one still has time
    // left.
    Run(steamer.storageTime - 1);
    EXPECT_EQ(Dishes(steamer), 2);
    Run(1.2);
    EXPECT_EQ(Dishes(steamer), 1);  // the older one is cold
    EventsController::Fire(GameForceQuitEvent{});
    // Long enough for another bun, so a count of zero also shows that nothing is being baked any
    // more.
    Run(steamer.productionTime + 1);
    EXPECT_EQ(Dishes(steamer), 0);
}

TEST_F(SakuraLeafTest, TheCookAsksBeforeEachDishThatNeedsIt) {
    // At 100 the cook asks before each dish, so the test doesn't depend on luck.
    kitchen.chanceNeedFuel = 100;
    HotelPlayer::StartLevel();
    Until([&] { return cook.request && cook.request->CurrentState() == RequestState::Available; });
    // Copied, because what the kitchen wants changes as soon as the cook has been helped.
    const std::string missing = kitchen.WantedItem().Name;
    EXPECT_NE(missing, "");
    EXPECT_FALSE(Work(kitchen));
    EXPECT_THAT(Hints(), testing::ElementsAre(missing));
    Until([&] { return Dishes(kitchen) == 1; }, 40);  // nobody brings it: he finds some himself
    Until([&] { return !kitchen.WantedItem().Name.empty(); });
    Run(0.1);
    std::string item = kitchen.WantedItem().Name;
    // Item files begin with a small letter, so a name like "Firewood" becomes "items/firewood".
    item[0] = static_cast<char>(std::tolower(item[0]));
    Bring(("items/" + item).c_str());
    EXPECT_TRUE(Work(kitchen));  // what he needs comes first
    // A finished dish was there to be taken, but the visit delivered the item instead: the dish is
    // still there and the hands are empty. Only the next visit, with nothing left to deliver,
    // takes a dish.
    EXPECT_EQ(Dishes(kitchen), 1);
    EXPECT_EQ(pellarin->HowManyItems(), 0);
    Run(kitchen.productionTime + 0.2);
    EXPECT_EQ(Dishes(kitchen), 2);
    EXPECT_TRUE(Work(kitchen));
    EXPECT_EQ(pellarin->HowManyItems(), 1);
}

TEST_F(SakuraLeafTest, ALevelThatEndsWhileTheCookWaitsLeavesNothingBehind) {
    kitchen.chanceNeedFuel = 100;
    HotelPlayer::StartLevel();
    Until([&] { return cook.HasItemRequest(); });
    Quit();
    EXPECT_FALSE(cook.HasItemRequest());
    EXPECT_EQ(kitchen.WantedItem().Name, "");
    // With a chance of 0 the cook never has to ask, so two dishes within 30 show that the wait of
    // the last level no longer holds him up.
    kitchen.chanceNeedFuel = 0;
    HotelPlayer::StartLevel();
    Until([&] { return Dishes(kitchen) == 2; }, 30);
}

TEST_F(SakuraLeafTest, TheMonkeyStaysAwayForAWhile) {
    Monkey& monkey = At<Monkey>("monkey");
    HotelPlayer::StartLevel();
    EXPECT_TRUE(monkey.IsMonkeyReady());
    // The absence begins when the monkey finishes. It is still away after 19 seconds and ready
    // again after 20.2.
    monkey.MonkeyStartRequests();
    monkey.MonkeyFinished();
    Run(19);
    EXPECT_FALSE(monkey.IsMonkeyReady());
    Run(1.2);
    EXPECT_TRUE(monkey.IsMonkeyReady() && monkey.IsMonkeyFinished());
}

// The same fixture in a later level, which has the hearth.
class HearthTest : public SakuraLeafTest {
protected:
    HearthTest() : SakuraLeafTest(14) {}

    ExpirableItemGenerator& hearth = At<ExpirableItemGenerator>("hearth");
};

TEST_F(HearthTest, PotatoesCoolInTheHandAndBurnInTheEmbers) {
    StartLevelWithPatience();
    EXPECT_TRUE(Work(hearth));
    EXPECT_EQ(pellarin->HowManyItems(), 1);
    // A potato in the hand lasts longer than 9 seconds but less than 10.5, while those in the
    // hearth have not burnt by then.
    Run(9);
    EXPECT_EQ(pellarin->HowManyItems(), 1);
    Run(1.5);
    EXPECT_EQ(pellarin->HowManyItems(), 0);
    EXPECT_FALSE(hearth.IsExpired());
    Until([&] { return hearth.IsExpired(); }, 40);  // though nobody has wished for one
    pellarin->DropAllItems();
    // Clearing the hearth needs a free hand although it gives nothing, so two teas are enough to
    // prevent it.
    for (int hand = 1; hand <= 2; hand++) Bring("items/tea");
    EXPECT_FALSE(Work(hearth));
    pellarin->DropAllItems();
    EXPECT_TRUE(Work(hearth));  // clears it
    EXPECT_FALSE(hearth.IsExpired());
    EXPECT_EQ(pellarin->HowManyItems(), 0);
    // The cleared hearth has a potato to give at once.
    EXPECT_TRUE(Work(hearth));
    EXPECT_EQ(pellarin->HowManyItems(), 1);
}

class SpecialWishTest : public HotelWorldTest {
protected:
    SpecialWishTest() : HotelWorldTest(21, HotelName::SakuraLeaf) {}
};

TEST_F(SpecialWishTest, WearsAStar) {
    HotelPlayer::StartLevel();
    int stars = 0, others = 0;
    PlayUntil([&] {
        for (const RequestBubbleView* bubble : Scenes::FindAllInScene<RequestBubbleView>(false)) {
            // Bubbles also show requests that aren't for an item; for those the cast gives null
            // and they are skipped.
            const auto* wish = dynamic_cast<const ItemRequest*>(bubble->GetRequest().get());
            if (!wish) continue;
            const bool isSpecial = wish->itemSpecifier.Name == "SweetPotato";
            EXPECT_EQ(bubble->Object().Find("body/star")->IsActive(), isSpecial);
            (isSpecial ? stars : others)++;
        }
        // Both kinds must have been seen, or the check of the star would have proved only one half
        // of the rule. The counters grow with each look, so they count sightings and not wishes.
        return stars > 0 && others > 0;
    });
}

class WishBoardTest : public HotelWorldTest, public Tracked {
protected:
    WishBoardTest() : HotelWorldTest(17, HotelName::SakuraLeaf) { EventsController::Subscribe<&WishBoardTest::OnRequest>(this); }

    void OnRequest(const StateUpdateStruct& event) {
        // The person behind a request need not be a guest, and for anybody else the cast gives
        // null.
        const auto* guest = dynamic_cast<const Guest*>(event.request->person.Get());
        // The condition is added as 0 or 1: it counts the requests that became available for
        // guests who have a room.
        wishesInRooms += event.request->CurrentState() == RequestState::Available && guest && guest->GetGuestRoom();
    }

    int wishesInRooms = 0;
};

TEST_F(WishBoardTest, GuestsTakeTheWishThatHangsFirst) {
    const RequestsQueue& wishes = At<RequestsQueue>("wish board");
    const auto count = [] { return TreeVariables::Global().Get<int>("OrdersInQueue"); };
    HotelPlayer::StartLevel();
    Until([&] { return count() == 40; });
    for (const Ref<SpriteRenderer>& place : wishes.board) EXPECT_TRUE(place->Object().IsActive() && place->sprite);
    // The pictures are kept from before the board moves on, to be compared with it afterwards.
    const Ref<Picture> first = wishes.board[0]->sprite, second = wishes.board[1]->sprite;
    PlayUntil([&] { return count() < 40; });
    // Once the first wish is taken the others move up, so the second picture now hangs in the
    // first place.
    EXPECT_EQ(wishes.board[0]->sprite, second);
    EXPECT_LE(wishesInRooms, 40 - count());  // nobody had another one before
    // The wish that left the board must have gone to a guest, whose request shows the same
    // picture.
    EXPECT_TRUE(std::ranges::any_of(GameSessionSetup::Instance()->GetAllGuests(), [&](const Ref<SceneObject>& object) {
        const Request* wish = object->GetComponent<Guest>()->request.get();
        return wish && wish->icon == first;
    }));
    Quit();
    EXPECT_FALSE(wishes.board[0]->Object().IsActive());
}
