// Pearl Deep: a machine that sells snacks, and a diver who shows what he can.

#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/trees/behavior_tree.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/goals_config.h"
#include "framework/levels/level_config.h"
#include "framework/levels/level_config_manager.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/staff/employee.h"
#include "gameplay/staff/employee_tasks.h"
#include "profile/progress_node.h"
#include "session/game_session_controller.h"
#include "stations/hotel_world.h"
#include "stations/items/ingredient_auto_item_generator.h"
#include "stations/items/item_user.h"
#include "stations/items/queueable_item_storage.h"
#include "stations/requests/station_requests.h"
#include "stations/services/vending_machine_service.h"
#include "stations/services/vending_refiller.h"
#include "stations/transport/transport_service.h"

// Puts the two employees' own logic to rest, so that they work just where a test sends them.
// Guests are built by hand and set straight into a line, without having to walk in.
class SubmarineTest : public HotelWorldTest {
protected:
    explicit SubmarineTest(int level = 5) : HotelWorldTest(level, HotelName::Submarine) {
        // Member initialisers run before this body, so both employees have been found by now.
        for (const Ref<Employee>& one : {pellarin, hostess}) one->LogicBehavior()->Stop();
    }

    // A guest stands in line, and wishes for it.
    static Guest& WishFor(const char* thing, GuestQueue& line) {
        const auto wish = std::make_shared<RequestToTarget>();
        SceneObject& object = SceneObject::Create(thing);
        object.AddComponent<BehaviorTree>().treeName = "Routine";
        Guest& guest = object.AddComponent<Guest>();
        wish->person = &guest;
        wish->guest = &guest;
        wish->itemInfo = {thing};
        guest.request = wish;
        // The wish becomes Available before its guest joins the line, so the line receives
        // somebody who can be served at once.
        wish->SetCurrentState(RequestState::Available);
        line.SetInQueue(&guest.Object());
        return guest;
    }
    void WishFor(const char* snack) { WishFor(snack, *machine.queue); }
    // Picks up a new crate on each call. If the refiller refuses it, the crate stays in his hands,
    // and a caller that goes on has to reckon with it.
    bool Refill() {
        pellarin->PickUpItem(Instantiate("items/snack_crate"));
        return Work(refiller, *pellarin);
    }
    // Counts the pieces that are switched on themselves. IsActiveSelf leaves the parents out of
    // it, so the number holds even while the machine's open side is hidden.
    int Left(const char* kind) const {
        return static_cast<int>(std::ranges::count_if(machine.Object().Find("open/extras")->Child(kind)->Children(),
                                                      [](const SceneObject* piece) { return piece->IsActiveSelf(); }));
    }

    Ref<Employee> pellarin = Employee::Find(HotelPosition::Pellarin), hostess = Employee::Find(HotelPosition::Hostess);
    // Members are initialised in the order they are declared: machine has to stand before
    // refiller, which is read from it.
    VendingMachineService& machine = At<VendingMachineService>("vending");
    VendingRefiller& refiller = *machine.vendingRefillerRef;
};

TEST_F(SubmarineTest, TheMachineSellsWhatItWasFilledWith) {
    HotelPlayer::StartLevel();
    // The order of the line decides what is sold: first a star, then a bag.
    for (const char* snack : {"SnackStar", "SnackBag", "SnackStar"}) WishFor(snack);
    EXPECT_FALSE(Work(machine, *hostess));  // it begins empty
    EXPECT_FALSE(Work(refiller, *pellarin));
    // One hint for each of the two refused tries, at the machine without stock and at the refiller
    // without a crate.
    EXPECT_THAT(Hints(), testing::ElementsAre("SnackCrate", "SnackCrate"));

    EXPECT_TRUE(Refill());
    EXPECT_EQ(pellarin->HowManyItems(), 0);
    EXPECT_FALSE(refiller.RefillAvailable());
    EXPECT_FALSE(Refill());
    EXPECT_EQ(pellarin->HowManyItems(), 1);  // a full machine takes no crate
    EXPECT_EQ(Left("star"), 2);
    EXPECT_TRUE(Work(machine, *hostess));
    EXPECT_EQ(Left("star"), 1);
    EXPECT_EQ(Left("bag"), 2);
    // A single sale makes enough room for the next crate.
    EXPECT_TRUE(refiller.RefillAvailable());
    EXPECT_FALSE(Work(machine, *hostess));  // the first one takes his time
    // Gives the first guest time to leave, so that the one who wants a bag can be served.
    Run(2.1);
    EXPECT_TRUE(Work(machine, *hostess));
    EXPECT_EQ(Left("bag"), 1);
}

TEST_F(SubmarineTest, ALevelThatEndsDuringASaleLeavesTheMachineFreeAndEmpty) {
    HotelPlayer::StartLevel();
    Refill();
    WishFor("SnackShell");
    // Started without OnEnd, so the sale is still open when the level is quit. The next level must
    // neither keep the machine busy nor keep its stock.
    EXPECT_TRUE(machine.OnStart(*hostess));
    Quit();
    HotelPlayer::StartLevel();
    EXPECT_EQ(Left("shell"), 0);
    EXPECT_TRUE(refiller.RefillAvailable());
    Refill();
    WishFor("SnackShell");
    EXPECT_TRUE(Work(machine, *hostess));
}

class MinibusTest : public SubmarineTest {
protected:
    MinibusTest() : SubmarineTest(9) {}
};

TEST_F(MinibusTest, WhoeverGivesUpWhileItIsOpenedDoesNotKeepTheOthersHere) {
    HotelPlayer::StartLevel();
    Run(1.2);
    TransportService& stop = At<TransportService>("minibus_stop");
    Guest& first = WishFor("a ride", *stop.queue);
    EXPECT_TRUE(stop.OnStart(*pellarin));
    // The guest leaves between OnStart and OnEnd, so the work ends in success for somebody who is
    // no longer in line.
    stop.Release(&first.Object());
    stop.OnEnd(*pellarin, TaskStatus::Success);

    WishFor("a ride", *stop.queue);
    stop.OnMouseTapBehavior(true);
    // The one task shows that the stop still takes a tap for the next guest.
    EXPECT_EQ(EmployeeTasks::GetInstance(HotelPosition::Pellarin)->TasksAmount(), 1);
}

class FreezerTest : public SubmarineTest {
protected:
    FreezerTest() : SubmarineTest(13) {}

    bool PourIn() {
        pellarin->PickUpItem(Instantiate("items/soda"));
        return Work(freezer, *pellarin);
    }

    IngredientAutoItemGenerator& freezer = At<IngredientAutoItemGenerator>("freezer");
    // Read from freezer, so it has to be declared after it.
    QueueableItemStorage& counter = *freezer.queueableTargetItemStorage;
};

TEST_F(FreezerTest, SodasBecomeLolliesForThoseWhoWaitInLine) {
    HotelPlayer::StartLevel();
    EXPECT_FALSE(Scenes::FindObject("inspector's table")->IsActive());  // there it stands now
    EXPECT_FALSE(Work(freezer, *pellarin));
    EXPECT_THAT(Hints(), testing::ElementsAre("DrinkItem"));
    Run(1.2);
    pellarin->PickUpItem(Instantiate("items/soda"));
    EXPECT_FALSE(Work(counter, *pellarin));  // there is none yet: he goes on to the machine
    EXPECT_THAT(EmployeeTasks::GetInstance(HotelPosition::Pellarin)->Waiting(), testing::ElementsAre(&freezer));
    // Empties his hands, so that the count of 1 below can only be the soda that was refused.
    pellarin->DropAllItems();
    EXPECT_TRUE(PourIn());
    EXPECT_FALSE(PourIn());  // one after the other; he keeps it
    EXPECT_EQ(pellarin->HowManyItems(), 1);
    EXPECT_THAT(Hints(), testing::ElementsAre("bubbleGumWait"));
    Run(5.2);
    // He still holds the refused soda. Work uses that one, where PourIn would pick up another.
    EXPECT_TRUE(Work(freezer, *pellarin));
    Run(5.2);
    // Two sodas have become two lollies, and these fill the counter: the next soda is refused
    // although the freezer has finished.
    EXPECT_EQ(counter.Count(), 2);
    EXPECT_FALSE(PourIn());  // there is no room
    EXPECT_THAT(Hints(), testing::ElementsAre("IceLolly"));
    // The refused soda has to go, or he would not end with empty hands.
    pellarin->DropAllItems();

    const Guest& first = WishFor("a lolly", *counter.guestsQueue);
    const Guest& second = WishFor("a lolly", *counter.guestsQueue);
    EXPECT_TRUE(Work(counter, *pellarin));
    // The second guest can't be served in the same moment; the first has to leave the line before.
    EXPECT_FALSE(Work(counter, *pellarin));
    Run(2.1);
    // -1 means that the guest is not in line, and 0 is the front.
    EXPECT_EQ(counter.guestsQueue->GetPosition(first), -1);
    EXPECT_EQ(counter.guestsQueue->GetPosition(second), 0);
    EXPECT_TRUE(Work(counter, *pellarin));
    EXPECT_EQ(counter.Count(), 0);
    EXPECT_EQ(pellarin->HowManyItems(), 0);
}

// All that there is on the way, and home by minibus.
class SubmarineEveningTest : public HotelWorldTest {
protected:
    explicit SubmarineEveningTest(int level = 12) : HotelWorldTest(level, HotelName::Submarine) {}

    void ServeEverybody() {
        LevelConfigManager::Instance()->FindLevelInfo(ProgressNode::GameProgressStats())->GoalTargetValue = 999;  // it lasts until all have left
        StartLevelWithPatience();
        Run(1.2);
        // Plays in steps of half a second, 1000 at most. If a guest gets stuck, the loop still
        // ends after 500 seconds, and the checks below fail instead of the test hanging.
        for (double time = 0; time < 500 && GameSessionController::Instance()->IsPlaying(); time += 0.5) {
            HotelPlayer::Look();
            Run(0.5);
        }
        EXPECT_EQ(GoalsConfigManager::GuestsServedGoal->GuestsServed(), 14);
        // Nobody may be left standing in any line; the name tells which one it was.
        for (const GuestQueue* queue : Scenes::FindAllInScene<GuestQueue>()) EXPECT_EQ(queue->GetQueueOccupiedAmount(), 0) << queue->Name();
    }
};

TEST_F(SubmarineEveningTest, EverybodyIsServedAndDrivenHome) { ServeEverybody(); }

class OctopusEveningTest : public SubmarineEveningTest {
protected:
    OctopusEveningTest() : SubmarineEveningTest(24) {}
};

TEST_F(OctopusEveningTest, EverybodyIsKneadedFedAndDrivenHome) {
    int massages = 0;
    Employee* pellarin = Employee::Find(HotelPosition::Pellarin);
    UpgradableItemUser& octopus = *Scenes::FindFirstInScene<UpgradableItemUser>();
    // The handler refers to a local variable, so the whole evening has to be played before this
    // test returns.
    octopus.onComplete.Add(Bind(pellarin, [&] { massages++; }));
    pellarin->PickUpItem(Instantiate("items/sandwich"));
    // Tried before the level starts: with no guest to treat, the sandwich must not be used up.
    EXPECT_FALSE(Work(octopus));  // nobody has a stiff neck
    EXPECT_EQ(pellarin->HowManyItems(), 1);
    ServeEverybody();
    EXPECT_EQ(massages, 5);
}
