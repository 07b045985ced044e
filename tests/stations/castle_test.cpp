// The Sleepy Castle: one show for the whole line, a seat of honour, ghosts, torches that go out, toffee apples, and a fire.

#include "engine/core/scenes.h"
#include "engine/trees/behavior_tree.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/requests/request.h"
#include "gameplay/staff/availability_trigger.h"
#include "gameplay/staff/employee_tasks.h"
#include "profile/purchases_node.h"
#include "shared/request_bonus.h"
#include "stations/hotel_world.h"
#include "stations/items/item_generator.h"

class CastleTest : public HotelWorldTest {
protected:
    CastleTest() : HotelWorldTest(12, HotelName::Castle) {}

    // Matches by the beginning of the name, so one word covers several numbered stations. Stations
    // without a timer are passed over before it is asked whether they are in use.
    static bool IsInUse(const std::string& name) {
        return std::ranges::any_of(Scenes::FindAllInScene<PlayableEntityOverTime>(false), [&](const PlayableEntityOverTime* station) {
            return station->Name().starts_with(name) && station->performTimer && station->performTimer->IsUsing();
        });
    }
};

// Whatever was going on when the player left: the theatre, the armchair and the ghosts serve the next day's guests.
TEST_F(CastleTest, WorkThatWasBrokenOffDoesntReachIntoTheNextLevel) {
    for (const char* station : {"theatre", "chair", "ghost"}) {
        // Names the station in failure messages, which would otherwise look alike in all three
        // rounds.
        SCOPED_TRACE(station);
        HotelPlayer::StartLevel();
        PlayUntil([&] { return IsInUse(station); });
        // Goes a little way into the work, so that quitting hits it in the middle and not at its
        // first moment.
        Run(0.5);
        Quit();
    }
    HotelPlayer::StartLevel();
    EXPECT_EQ(GuestsServedInTheEnd(), 13);
}

TEST_F(CastleTest, NobodyMovesIntoADarkRoom) {
    HotelPlayer::StartLevel();
    const Guest& guest = AskForRoom();
    GuestRoom& room = At<GuestRoom>("room 2");
    AvailabilityTrigger& torch = At<AvailabilityTrigger>("torch 2");
    // Shows that the room is free to begin with, so that the refusal below can only come from the
    // torch.
    EXPECT_TRUE(room.roomPicker->IsAvailable());
    torch.SetTriggerState(false);
    // Both the room's own answer and its picker have to refuse; if either still said yes, the
    // check would fail.
    EXPECT_FALSE(room.IsRoomAvailable(&guest, nullptr) || room.roomPicker->IsAvailable());
    torch.OnMouseTapBehavior(true);
    // The tap only orders the work, so the torch is lit some time later.
    Until([&] { return torch.GetTriggerState(); });
    EXPECT_TRUE(room.roomPicker->IsAvailable());
}

TEST_F(CastleTest, GuestsPayMoreInTheWinterCastle) {
    HotelPlayer::StartLevel();
    Request& request = *AskForRoom().request;
    request.goldBonus = 100;
    EXPECT_EQ(request.GetRequestBonuses().goldBonus, 100);
    PurchasesNode::Data().WasСhristmasDecorPurchased = true;
    // The same request is asked again without restarting the level: the bonus is worked out on
    // each call and takes the purchase into account at once.
    EXPECT_GT(request.GetRequestBonuses().goldBonus, 100);
}

TEST_F(CastleTest, TorchesGoOutAfterSomeOfTheFirstCleanings) {
    // Starts a level and lets it run briefly, so that the session's behaviour has dealt out the
    // torches before the list is read.
    const auto deal = [] {
        HotelPlayer::StartLevel();
        Run(2);
        return GameSessionSetup::Instance()->Behavior()->Variables().Get<std::vector<bool>>("TorchesDisables");
    };
    const std::vector<bool> goesOut = deal();
    ASSERT_EQ(goesOut.size(), 13u);
    // Of 13 entries the last six don't count, which leaves the first seven. Three are set there
    // and three in the whole list, so none falls among the last six.
    EXPECT_EQ(std::count(goesOut.begin(), goesOut.begin() + 7, true), 3);  // the last six rooms aren't needed again
    EXPECT_EQ(std::count(goesOut.begin(), goesOut.end(), true), 3);
    // Ends the first session before another is dealt.
    EventsController::Fire(GameForceQuitEvent{});
    // With only two guests no torches can be dealt: the list comes back empty and exactly one
    // error is reported.
    GameSessionSetup::Instance()->GetDataContainer().guestsInSession = 2;
    EXPECT_TRUE(deal().empty());
    EXPECT_EQ(TakeErrors().size(), 1u);
}

class CastleFireTest : public HotelWorldTest {
protected:
    CastleFireTest() : HotelWorldTest(24, HotelName::Castle) {}

    static bool Holds(const char* item) { return Employee::Find(HotelPosition::Pellarin)->HaveAnyItem(ItemSpecifier(item)); }

    AvailabilityTrigger& fire = At<AvailabilityTrigger>("fireplace");
};

TEST_F(CastleFireTest, AnAppleBecomesAToffeeApple) {
    Employee::Find(HotelPosition::Pellarin)->LogicBehavior()->Stop();
    HotelPlayer::StartLevel();
    ItemGenerator& pot = At<IngredientItemGenerator>("pot");
    Hints();
    // Without an apple the pot gives nothing and hints at what is missing. Later the apple is used
    // up and the toffee apple takes its place.
    EXPECT_FALSE(Work(pot));
    EXPECT_THAT(Hints(), testing::ElementsAre("Apple"));
    EXPECT_TRUE(Work(At<ItemGenerator>("barrel")));
    EXPECT_TRUE(Work(pot));
    EXPECT_TRUE(Holds("ToffeeApple"));
    EXPECT_FALSE(Holds("Apple"));
}

TEST_F(CastleFireTest, TheFireplaceLightsAllThatIsOut) {
    HotelPlayer::StartLevel();
    Run(2);
    // The tap goes to the hearth, a child object of the fireplace, while the trigger that says
    // whether it burns sits on the fireplace itself.
    PlayableEntity& hearth = *fire.Object().Child("open")->GetComponent<PlayableEntity>();
    hearth.OnMouseTapBehavior(true);
    // With nothing out, the tap must not leave a task behind.
    EXPECT_TRUE(EmployeeTasks::GetInstance(HotelPosition::Pellarin)->NoAnyTasks());  // all of it burns
    AvailabilityTrigger& torch = At<AvailabilityTrigger>("torch 2");
    torch.SetTriggerState(false);
    fire.SetTriggerState(false);
    hearth.OnMouseTapBehavior(true);
    // One tap on the hearth has to light both the torch and the fire.
    Until([&] { return torch.GetTriggerState() && fire.GetTriggerState(); });
}

TEST_F(CastleFireTest, WhoeverIsColdIsServed) {
    HotelPlayer::StartLevel();
    // Waits for the fire to go out in the course of play. Quitting must light it again, so that
    // the next level doesn't begin cold.
    PlayUntil([&] { return !fire.GetTriggerState(); });
    Quit();
    EXPECT_TRUE(fire.GetTriggerState());
    HotelPlayer::StartLevel();
    EXPECT_EQ(GuestsServedInTheEnd(), 13);
}
