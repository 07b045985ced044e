/*
 * Plays the gum machine and the inspector through whole stretches of a level. What a visitor
 * wishes for, or whether the inspector comes, is written into the session's data before the level
 * starts; each fixture's Start keeps that order. From then on the tests let simulated time pass,
 * tap or press bubbles, and wait with Until for a state instead of a fixed moment. Results are
 * read from the lines, the score, the open windows and what is visible in the scene.
 */
#include "app/finger.h"
#include "engine/core/scenes.h"
#include "engine/trees/behavior_tree.h"
#include "engine/ui/input.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "framework/config/hotel_upgrade.h"
#include "framework/levels/goals_config.h"
#include "framework/session/level_run.h"
#include "framework/windows/ui_manager.h"
#include "gameplay/characters/guest.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/hotel/line_hand_over.h"
#include "gameplay/items/item.h"
#include "gameplay/presentation/action_bubble_view.h"
#include "gameplay/presentation/request_bubble_view.h"
#include "gameplay/requests/request_config.h"
#include "gameplay/upgrades/location_upgrades.h"
#include "profile/purchases_node.h"
#include "profile/upgrades_node.h"
#include "stations/hotel_world.h"
#include "stations/services/bubble_gum_machine.h"
#include "stations/services/inspector_service.h"

namespace {

int Score() { return GoalsConfigManager::LevelMainGoal->Score(); }

class BubbleGumTest : public HotelWorldTest {
protected:
    // The machine opens windows when it is not owned yet, and those need a UIManager in the scene.
    BubbleGumTest() : HotelWorldTest(4) { SceneObject::Create("windows").AddComponent<UIManager>(); }

    // The level begins. Those guests wish for gum: 0 is the first to come.
    void Start(int machineLevel, const std::vector<std::size_t>& guests) {
        SetLevel(machineLevel);
        for (const std::size_t guest : guests) {
            TreeVariables& wishes = GuestAt(guest).LogicBehavior()->Variables();
            // The wish is put into the variables of the guest's own tree before the level begins,
            // so it is there when the guest comes in.
            wishes.Set("Special_1", 1);
            wishes.Set("SpecialPool", Ref<RequestConfig>(RequestConfig::Find("BubbleGum_Unlimited")));
        }
        HotelPlayer::StartLevel();
        Run(1.2);
    }
    // Writes the level straight into the profile and tells nobody. Once a level runs, an event has
    // to be fired as well before the machine shows it.
    static void SetLevel(int level) { UpgradesNode::GetDataForUpgrade(HotelName::WestRoad, HotelUpgradeType::LocationSpecial, 0)->level = level; }
    // at() throws if there is no guest with that number.
    static Guest& GuestAt(std::size_t number) { return *GameSessionSetup::Instance()->GetAllGuests().at(number)->GetComponent<Guest>(); }
    static bool IsInLine(const GuestQueue& line, std::size_t guest) { return line.GetPosition(GuestAt(guest)) >= 0; }
    // Being in line is not enough: the guest must be the first one available there. It is false
    // while nobody is available.
    bool IsReady(std::size_t guest) const { return FirstAvailableGuest(*machine.guestsQueue) == &GuestAt(guest); }

    BubbleGumMachine& machine = At<BubbleGumMachine>("gum_machine");
    const GuestQueue& desk = *CheckIn().guestsQueue;
};

TEST_F(BubbleGumTest, ATapServesTheFirstWhoThenGoesToTheDesk) {
    Start(1, {0, 1});
    // The second guest has to be in line as well, or the early tap below would have nobody to
    // serve by mistake.
    Until([&] { return IsReady(0) && IsInLine(*machine.guestsQueue, 1); });
    machine.OnMouseTapBehavior(true);
    Run(0.1);
    EXPECT_EQ(Score(), 5);
    machine.OnMouseTapBehavior(true);  // too soon
    Run(1.5);
    EXPECT_TRUE(GuestAt(0).obtainedItemPosition->GetComponentInChildren<Item>());
    Run(0.5);
    EXPECT_FALSE(IsInLine(*machine.guestsQueue, 0));
    // Still 5, so the early tap served nobody.
    EXPECT_EQ(Score(), 5);
    Until([&] { return IsInLine(desk, 0) && IsReady(1); });
    EXPECT_EQ(desk.GetQueueOccupiedAmount(), 1);
    machine.OnMouseTapBehavior(true);
    Until([&] { return IsInLine(desk, 1); });
    // Each gum pays 5, and two were sold.
    EXPECT_EQ(Score(), 10);
}

TEST_F(BubbleGumTest, WhileTheDeskIsFullTheGuestWaitsAtTheMachine) {
    Start(1, {3, 4});
    // These two come after guests 0 to 2, so the wait may take twice as long as a minute.
    Until([&] { return IsReady(3) && IsInLine(*machine.guestsQueue, 4); }, 120);
    // Without a full desk the guest would have no reason to wait, and the rest would prove
    // nothing.
    ASSERT_FALSE(desk.IsQueueHaveFreeSlots());
    machine.OnMouseTapBehavior(true);
    Run(3);
    EXPECT_TRUE(GuestAt(3).attachedBubble);
    EXPECT_TRUE(IsInLine(*machine.guestsQueue, 3));
    machine.OnMouseTapBehavior(true);
    EXPECT_EQ(Score(), 5);  // nobody else is served meanwhile

    // Giving a room to somebody at the desk frees a place there, and the guest at the machine can
    // move on.
    AskForRoom();
    HotelPlayer::PickRoom();
    Until([&] { return !IsInLine(*machine.guestsQueue, 3); });
    Run(1);
    EXPECT_FALSE(GuestAt(3).attachedBubble);
    Until([&] { return IsInLine(desk, 3) && IsReady(4); });
}

TEST_F(BubbleGumTest, ItIsBoughtWithinTheLevel) {
    const auto isOwned = [] { return Scenes::FindObject("gum_machine")->Child("owned")->IsActive(); };
    Start(0, {0});
    machine.OnMouseTapBehavior(true);  // the hotel has to grow first
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
    Until([&] { return IsInLine(desk, 0); });

    // Takes away the condition for the unlock, so that the same tap now leads to an offer.
    FindUpgrade(HotelUpgradeType::LocationSpecial, 0)->unlockAtLevel = {};
    machine.OnMouseTapBehavior(true);
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::SpecialOfferWindowOneTime));
    UIManager::ForceHideAll();
    Run(0.5);

    // Its price tag asks for gold and gems instead.
    machine.ApplyUpgradesToService();
    Scenes::FindObject("hotel_menu")->SetActive(false);
    // A real touch on the screen instead of a call. value() throws if the finger finds no place on
    // the price tag, for example because something covers it.
    Input::TouchBegins(0, Finger::FindPlace(*Scenes::FindObject("price_tag")).value());
    Run(0.1);
    Input::TouchEnds(0);
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::SpecialBuyWindow));
    UIManager::ForceHideAll();
    Run(0.5);
    SetLevel(1);
    // SetLevel has changed the data alone; this event lets the machine know of it.
    EventsController::Fire(TargetedEntityUpdate{HotelUpgradeType::LocationSpecial});
    machine.OnMouseTapBehavior(true);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
    // The new look comes with a delay: not yet right after the event, but within 0.6 seconds.
    EXPECT_FALSE(isOwned());
    Run(0.6);
    EXPECT_TRUE(isOwned());
}

class InspectorTest : public HotelWorldTest {
protected:
    InspectorTest() : HotelWorldTest(4) { GameSessionSetup::Instance()->GetDataContainer().inspectorInfo = {true, 2, 2}; }

    static void Start() {
        HotelPlayer::StartLevel();
        Run(1.2);
        // Gives the score something to lose, so that a fine can be seen.
        LevelRun::Earn({.goldBonus = 12});
    }
    bool IsSeen() const { return Scenes::FindObject("inspector")->Child("figure")->IsActive(); }

    InspectorService& service = At<InspectorService>("inspection");
};

TEST_F(InspectorTest, HeComesWithTheSecondGuestAndLeavesContent) {
    Start();
    EXPECT_TRUE(InspectorService::HasInspectorComeLastLevel());
    const auto guests = [] { return Scenes::FindAllInScene<Guest>(false).size(); };
    Until([&] { return guests() == 1; });
    EXPECT_FALSE(IsSeen());
    Until([&] { return IsSeen(); });
    EXPECT_EQ(guests(), 2u);
    Until([&] { return service.Bubble(); });
    service.Bubble()->OnBubbleButtonPressed();
    // Both presses come in the same frame. Bubble() is asked again for the second one instead of
    // keeping the pointer.
    service.Bubble()->OnBubbleButtonPressed();
    Until([&] { return !service.Bubble(); });
    Until([&] { return !IsSeen(); });
    // The score is still the 12 from Start, so no fine was taken.
    EXPECT_EQ(Score(), 12);
    EXPECT_FALSE(GoalsConfigManager::InspectorGoal->IsFailed());
}

TEST_F(InspectorTest, WaitingCostsGoldAndThenTheLevel) {
    Start();
    Until([&] { return service.Bubble(); });
    EXPECT_EQ(Score(), 12);
    Run(12.1);
    // The first fine takes 5: 12 - 5 = 7.
    EXPECT_EQ(Score(), 7);
    EXPECT_EQ(LevelRun::Earned().gold, 7) << "the fine takes it from the purse, too, as any badge counts there";
    Run(8);
    // After about 20 seconds the rest is gone, yet the level goes on. It is lost during the next 8
    // seconds.
    EXPECT_EQ(Score(), 0);
    EXPECT_TRUE(LevelRun::IsPlaying());
    Run(8);
    EXPECT_TRUE(GoalsConfigManager::InspectorGoal->IsFailed());
    EXPECT_FALSE(LevelRun::IsPlaying());
}

TEST_F(InspectorTest, WhoHasPaidHimOffNeverSeesHimAgain) {
    // Has to be paid before the level starts, since right after Start he must already count as not
    // having come.
    PurchasesNode::PurchaseOffInspector(HotelName::WestRoad);
    Start();
    EXPECT_FALSE(InspectorService::HasInspectorComeLastLevel());
    Run(30);
    EXPECT_FALSE(IsSeen());
}

}  // namespace
