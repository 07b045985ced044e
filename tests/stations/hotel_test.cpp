/*
 * Plays a small level, whole and in parts, to check how guests, staff, rooms, taps and upgrades
 * work together. Apart from the check of the upgrade bindings, each test starts the level, brings
 * the hotel to a certain moment with HotelPlayer or by setting fields, and then taps and watches
 * what follows. Play makes a move every half second, while Until and Run let time pass between
 * single steps. A level first shows its upgrades and takes no taps meanwhile, so some tests wait
 * 1.2 seconds before they act.
 */
#include "engine/core/scenes.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/trees/behavior_tree.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "events/records/level_events.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/goals_config.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/hotel/reception_desk_controller.h"
#include "gameplay/presentation/graphic_tag.h"
#include "gameplay/requests/check_in_request.h"
#include "gameplay/staff/employee.h"
#include "gameplay/staff/employee_tasks.h"
#include "gameplay/upgrades/location_upgrades.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "profile/progress_node.h"
#include "profile/upgrades_node.h"
#include "session/game_session_controller.h"
#include "stations/hotel_world.h"
#include "stations/items/auto_item_generator.h"
#include "stations/items/item_generator.h"
#include "stations/items/item_storage.h"

class HotelTest : public HotelWorldTest {
protected:
    // Six guests come, who wish for seven drinks.
    HotelTest() : HotelWorldTest(4) {}

    // Makes at most two moves a second and stops early once the level is over, so Play(300) is a
    // limit and not a duration.
    static void Play(double seconds) {
        for (double time = 0; time < seconds && GameSessionController::Instance()->IsPlaying(); time += 0.5) {
            HotelPlayer::Look();
            Run(0.5);
        }
    }
    // What floats over the stations.
    static std::vector<std::string> TaskNumbers() {
        std::vector<std::string> numbers;
        for (const GraphicTag* tag : Scenes::FindAllInScene<GraphicTag>(false))
            if (tag->Name().starts_with("task_marker")) numbers.push_back(tag->Object().GetComponentInChildren<Text>()->GetText());
        return numbers;
    }
    static const EmployeeTasks& PellarinTasks() { return *EmployeeTasks::GetInstance(HotelPosition::Pellarin); }

    struct Counter : Tracked {
        int cleaned = 0;
        Counter() { EventsController::Subscribe<&Counter::OnDirty>(this); }
        // The event carries the change in the number of dirty rooms. Only a fall counts, and it
        // adds one however large it is.
        void OnDirty(const DirtyRoomsCountChangedEvent& event) { cleaned += event.dirtyRoomsCountChangedValue < 0; }
    } counter;
};

TEST_F(HotelTest, SixGuestsAreServedByStaffThatWalk) {
    HotelPlayer::StartLevel();
    Run(1.2);
    Play(300);
    EXPECT_EQ(GoalsConfigManager::GuestsServedGoal->GuestsServed(), 6);
    EXPECT_TRUE(GoalsConfigManager::LevelMainGoal->IsGoalComplete());
    // Six guests in four rooms means that at least 6 - 4 = 2 rooms had to be cleaned and used
    // again.
    EXPECT_GE(counter.cleaned, 2);  // four rooms were enough

    // The goal can be reached with somebody still in a room, in a queue or at work, so each of
    // these is checked for leftovers.
    for (const GuestRoom* room : Rooms()) EXPECT_FALSE(room->CurrentGuest());
    for (const GuestQueue* queue : Scenes::FindAllInScene<GuestQueue>())
        EXPECT_EQ(queue->GetQueueOccupiedAmount() + queue->GetGuestsAmountInQueue(), 0);
    for (const HotelPosition role : {HotelPosition::Pellarin, HotelPosition::Hostess}) EXPECT_TRUE(EmployeeTasks::GetInstance(role)->NoAnyTasks());
    EXPECT_FALSE(IsRoomChoiceLit());
}

TEST_F(HotelTest, EachTapIsATask) {
    HotelPlayer::StartLevel();
    PlayableEntity& drinks = At<ItemStorage>("drinks");
    const auto tap = [&] { TapAt(drinks.Object().Position() + Vec2{0, 1.5f}); };
    tap();
    EXPECT_TRUE(PellarinTasks().NoAnyTasks());  // upgrades are being shown
    Run(1.2);
    // With his behaviour stopped he carries nothing out, so the tasks pile up and can be counted.
    Employee::Find(HotelPosition::Pellarin)->LogicBehavior()->Stop();
    tap();
    tap();
    EXPECT_EQ(PellarinTasks().TasksAmount(), 2);

    // The same finger comes again through a bubble over the station.
    drinks.OnMouseTapBehavior(true);
    EXPECT_EQ(PellarinTasks().TasksAmount(), 2);
    Run(0.2);
    At<ItemGenerator>("cleaning").OnMouseTapBehavior(true);
    drinks.OnMouseTapBehavior(true);
    EXPECT_EQ(PellarinTasks().TasksAmount(), 4);
    // Drinks were tapped first, second and fourth and cleaning third, so each station shows the
    // places of its own tasks in the line.
    EXPECT_THAT(TaskNumbers(), testing::ElementsAre("1+2+4", "3"));
}

TEST_F(HotelTest, ARoomOfTheWishedColourPaysMore) {
    HotelPlayer::StartLevel();
    // Only room 1 is made blue. Both guests wish for blue, so the first, who gets room 1, brings
    // the colour bonus, and the second, in room 2, brings none.
    Rooms()[1]->type = GuestRoomType::Blue;
    for (const int chosen : {1, 2}) {
        Guest& guest = AskForRoom();
        const auto request = std::static_pointer_cast<CheckInRequest>(guest.request);
        request->requestingRoomType = GuestRoomType::Blue;
        Rooms()[chosen]->roomPicker->OnMouseTapBehavior();
        // The bonus has no value until the check-in is done, so it must be waited for before it is
        // read.
        Until([&] { return request->requestBonus.has_value(); });
        EXPECT_EQ(guest.GetGuestRoom(), Rooms()[chosen]);
        EXPECT_EQ(request->requestBonus->checkedIn, 1);
        EXPECT_EQ(request->requestBonus->roomColorBonus, chosen == 1 ? 1 : 0);
        EXPECT_FALSE(IsRoomChoiceLit());
    }
}

TEST_F(HotelTest, WithoutAFreeRoomNobodyMovesIn) {
    HotelPlayer::StartLevel();
    for (GuestRoom* room : Rooms()) room->LockDoor(true);
    Until([] { return HotelPlayer::WaitingAt(CheckIn()); });
    const ReceptionDeskController& desk = At<ReceptionDeskController>("desk");
    // Each try has to end by itself and leave the desk free for the next. Three tries in a row
    // give a single hint.
    for (int i = 0; i < 3; i++) {
        CheckIn().OnMouseTapBehavior(true);
        Until([&] { return !desk.inProcess; }, 5);
    }
    EXPECT_THAT(Hints(), testing::ElementsAre("no-rooms"));  // once is enough
    EXPECT_FALSE(IsRoomChoiceLit());
    Rooms()[3]->LockDoor(false);
    // The guest who was turned away can still be served once a room is free, and only the unlocked
    // one is on offer.
    AskForRoom();
    EXPECT_TRUE(Rooms()[3]->roomPicker->IsAvailable());
    EXPECT_FALSE(Rooms()[0]->roomPicker->IsAvailable());
}

TEST_F(HotelTest, GuestsPayWhileAnotherRoomIsBeingChosen) {
    HotelPlayer::StartLevel();
    AskForRoom();
    HotelPlayer::PickRoom();
    // The first guest has to live through his stay, so Pellarin is kept at work until that guest
    // wants to pay and another stands at the check-in.
    Until([] {
        HotelPlayer::FindWork();
        return HotelPlayer::WaitingAt(CheckOut()) && HotelPlayer::WaitingAt(CheckIn());
    });
    const Guest& leaving = *HotelPlayer::WaitingAt(CheckOut());
    // The choice is opened first and then left without an answer while the check-out is tapped.
    // Payment must go through, and the desk must stay busy with the check-in until a room is
    // picked.
    AskForRoom();
    CheckOut().OnMouseTapBehavior(true);
    Run(0.1);
    EXPECT_EQ(leaving.request->CurrentState(), RequestState::Finished);
    EXPECT_TRUE(IsRoomChoiceLit());
    EXPECT_TRUE(At<ReceptionDeskController>("desk").inProcess);
    HotelPlayer::PickRoom();
    Run(0.1);
    EXPECT_FALSE(At<ReceptionDeskController>("desk").inProcess);
}

TEST_F(HotelTest, DirtyRoomsCanBeTappedWhileAnotherIsChosen) {
    HotelPlayer::StartLevel();
    Run(1.2);
    Rooms()[0]->MakeDirty(true);
    AskForRoom();
    // This tap goes through the input and not straight to the room, so it also shows that nothing
    // in the room choice covers the spot.
    TapAt(Rooms()[0]->dirtyRoomUser->Object().Position() + Vec2{-0.7f, 0.6f});
    EXPECT_TRUE(Rooms()[0]->dirtyRoomUser->inProcess);
    EXPECT_TRUE(IsRoomChoiceLit());
}

TEST_F(HotelTest, ATapAfterEachGuestServesAllOfThem) {
    HotelPlayer::StartLevel();
    Until([] { return CheckIn().GetGuestsInQueue() == 3; });
    Run(5);  // the last one still walks
    AskForRoom();
    // The tap on the desk comes 0.1 seconds after a room is taken, while that guest is still
    // there. It must not be lost: 0.6 seconds later, at the top of the next round, the rooms have
    // to be lit for the next guest.
    for (int room = 0; room < 3; room++) {
        EXPECT_TRUE(IsRoomChoiceLit()) << room;
        Rooms()[room]->roomPicker->OnMouseTapBehavior();
        Run(0.1);
        EXPECT_TRUE(Rooms()[room]->CurrentGuest());
        CheckIn().OnMouseTapBehavior(true);  // the one before still stands there
        Run(0.6);
    }
}

TEST_F(HotelTest, ATapWhereABubbleWasCallsTheNextGuest) {
    HotelPlayer::StartLevel();
    for (int room = 0; room < 2; room++) {
        AskForRoom();
        HotelPlayer::PickRoom();
        Run(1);
    }
    Until([] {
        HotelPlayer::FindWork();
        return CheckOut().GetGuestsInQueue() == 2;
    });
    Run(5);  // both stand
    // Worked out once, before the first tap. When the first guest goes, his bubble goes too, and
    // the second tap on the same spot has to reach the next guest in line.
    const Vec2 bubble = HotelPlayer::WaitingAt(CheckOut())->transformAttacher->Position() + Vec2{0, 0.7f};
    for (int tap = 0; tap < 2; tap++) {
        TapAt(bubble);
        Run(0.6);
    }
    Until([] { return CheckOut().GetGuestsInQueue() == 0; }, 2);
}

TEST_F(HotelTest, UpgradesComeWithTheNextLevel) {
    const AutoItemGenerator& machine = At<AutoItemGenerator>("drinks");
    const GeneratorUpgradeController& binding = At<GeneratorUpgradeController>("drinks");
    const SceneObject& room = Rooms()[0]->Object();
    const auto looks = [&] { return machine.generatorSprite->sprite->Name(); };
    EXPECT_EQ(machine.productionTime, 7);

    // Levels bought while the hotel is open only change the profile. The binding stays at 0 until
    // a level starts.
    for (const HotelUpgradeType type : {HotelUpgradeType::DrinkGenerator, HotelUpgradeType::GuestRoom})
        UpgradesNode::GetDataForUpgrade(HotelName::WestRoad, type, 0)->level = 1;
    Run(1);
    EXPECT_EQ(binding.Level(), 0);

    HotelPlayer::StartLevel();
    EXPECT_TRUE(binding.isJustUpgraded);
    // The binding knows the new time of 6 at once, but the machine keeps 7 and its old look until
    // its upgrade is shown.
    EXPECT_EQ(binding.GetProductionTime(), 6);
    EXPECT_EQ(machine.productionTime, 7);
    EXPECT_EQ(looks(), "drinks_1");
    EXPECT_TRUE(room.Child("level 1")->IsActive());
    // Upgrades appear one after another. At 0.6 seconds the machine has changed and the room
    // hasn't, at 1.6 the room has too, and at 2.1 the desk takes taps.
    Run(0.6);
    EXPECT_EQ(machine.productionTime, 6);
    EXPECT_EQ(looks(), "drinks_2");
    EXPECT_TRUE(room.Child("level 1")->IsActive());
    Run(1);
    EXPECT_TRUE(room.Child("level 2")->IsActive());
    EXPECT_FALSE(CheckIn().isInteractable);
    Run(0.5);
    EXPECT_TRUE(CheckIn().isInteractable);

    // The next level has nothing new to show.
    EventsController::Fire(GameForceQuitEvent{});
    HotelPlayer::StartLevel();
    EXPECT_FALSE(binding.isJustUpgraded);
    // With nothing to show, the desk is ready after 1.1 seconds, where it took more than 1.6
    // before.
    Run(1.1);
    EXPECT_TRUE(CheckIn().isInteractable);

    const ItemStorage& tray = At<ItemStorage>("drinks");
    EXPECT_EQ(tray.MaxCount(), 2);
    Quit();
    UpgradesNode::GetDataForUpgrade(HotelName::WestRoad, HotelUpgradeType::DrinkGenerator, 0)->level = 2;
    HotelPlayer::StartLevel();
    Run(1);
    // The tray has 2 places at the first upgrade and gets its third with the second.
    EXPECT_EQ(tray.MaxCount(), 3);
}

// Only those who play the hotel again can buy its last levels.
TEST_F(HotelTest, TheBestRoomIsSeenCleanAndDirty) {
    // Stored levels count from zero and the names in the scene from one, so 5 belongs to "level 6"
    // and "dirt 6".
    UpgradesNode::GetDataForUpgrade(HotelName::WestRoad, HotelUpgradeType::GuestRoom, 0)->level = 5;
    HotelPlayer::StartLevel();
    Run(2);
    GuestRoom& room = *Rooms()[0];
    EXPECT_TRUE(room.Object().Child("level 6")->IsActive());
    room.MakeDirty(true);
    EXPECT_TRUE(room.Object().Find("dirt/dirt 6")->IsActive());
}

TEST_F(HotelTest, TheFoodStallRestsUntilItOpens) {
    ItemStorage& meals = At<ItemStorage>("food");
    const SceneObject &sheet = *Scenes::FindObject("food")->Child("locked"), &stall = *Scenes::FindObject("food")->Child("open");
    HotelPlayer::StartLevel();
    // Twenty seconds go by so that an empty stall means that it rests, and not that its first meal
    // is still on the way.
    Run(20);
    meals.OnMouseTapBehavior(true);
    EXPECT_EQ(meals.Count(), 0);
    EXPECT_FALSE(meals.inProcess);
    EXPECT_TRUE(sheet.IsActive() && !stall.IsActive());

    EventsController::Fire(GameForceQuitEvent{});
    // Moves the profile from level 4 to level 5 without loading the scene again, so the same stall
    // has to open when the level starts.
    ProgressNode::GameProgressStats().LevelInChapter++;
    ProgressNode::GameProgressStats().LocationTotalLevel++;
    HotelPlayer::StartLevel();
    EXPECT_TRUE(!sheet.IsActive() && stall.IsActive());
    Until([&] { return meals.Count() > 0; });
}

TEST_F(HotelTest, EveryBindingFindsItsUpgrade) {
    for (const BaseUpgradeController* binding : Scenes::FindAllInScene<BaseUpgradeController>()) {
        const HotelUpgradeBase* upgrade = FindUpgrade(binding->upgradeType, binding->upgradeNumber);
        // This one asserts because the upgrade is used two lines down. A binding without one ends
        // the test here and is named by its path.
        ASSERT_TRUE(upgrade) << binding->Object().Path();
        EXPECT_TRUE(FindUpgrade(binding->upgradeType, 0)) << binding->Object().Path();
        // A binding may have no collider entries at all, but if it has some, there must be at
        // least one for each level of its upgrade.
        EXPECT_TRUE(binding->colliderInfos.empty() || static_cast<int>(binding->colliderInfos.size()) >= upgrade->GetMaxLevel()) << binding->Object().Path();
    }
    // Rooms share the first definition, each at its own level.
    for (const HotelServiceUpgrade* upgrade : LocationConfig::Instance()->HotelUpgrades()->GetServiceUpgrade())
        EXPECT_EQ(upgrade->GetMaxLevel(), FirstUpgradeOfType<HotelServiceUpgrade>(upgrade->upgradeType)->GetMaxLevel()) << upgrade->Name();
}

TEST_F(HotelTest, ASecondChanceFindsPatientGuests) {
    HotelPlayer::StartLevel();
    Until([] { return HotelPlayer::WaitingAt(CheckIn()); });
    Request& request = *HotelPlayer::WaitingAt(CheckIn())->request;
    request.SetSpeedState(RequestSpeed::Bad);
    // Six is the goal of this level, so setting the count ends play at once, with the guest still
    // waiting at the desk.
    GoalsConfigManager::GuestsServedGoal->SetGuestsServed(6);
    EXPECT_FALSE(GameSessionController::Instance()->IsPlaying());
    const int coming = GameSessionSetup::Instance()->NotArrivedGuests();
    EventsController::Fire(GameContinue{.AddGuest = 1});
    // Going on restores the patience of those who already wait, and the added guest comes on top
    // of those still expected.
    EXPECT_EQ(request.CurrentSpeed(), RequestSpeed::Perfect);
    EXPECT_EQ(GameSessionSetup::Instance()->NotArrivedGuests(), coming + 1);
}

TEST_F(HotelTest, NothingOfALevelReachesIntoTheNext) {
    // The moments are spread out so that quitting catches the hotel at different stages, such as a
    // room being chosen or a task half done. Each level starts on what the one before left.
    for (const double moment : {4.0, 9.5, 13.0, 17.5, 23.0, 31.0, 40.0}) {
        HotelPlayer::StartLevel();
        Run(1.2);
        Play(moment);
        EventsController::Fire(GameForceQuitEvent{});
        EXPECT_FALSE(IsRoomChoiceLit());
        Run(0.3);
    }
    HotelPlayer::StartLevel();
    Run(1.2);
    for (const PlayableEntity* station : Scenes::FindAllInScene<PlayableEntity>()) EXPECT_FALSE(station->inProcess) << station->Object().Path();
    EXPECT_EQ(Employee::Find(HotelPosition::Pellarin)->HowManyItems(), 0);
    // A full level at the end shows that none of the seven broken-off ones keeps its six guests
    // from being served.
    Play(300);
    EXPECT_EQ(GoalsConfigManager::GuestsServedGoal->GuestsServed(), 6);
    EXPECT_TRUE(GoalsConfigManager::LevelMainGoal->IsGoalComplete());
}
