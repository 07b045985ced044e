/*
 * Checks how the hotel menu behaves as a whole: its counters, its marks, and above all the order
 * in which windows come up by themselves. The tests change the profile or the clock, fire the
 * event that a return to the menu fires, and run frames until the menu has reacted. Running the
 * frames matters, since windows, flying coins and deliveries wait for each other. What is in front
 * at the end shows whose turn it was.
 */
#include "engine/core/scenes.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/localization.h"
#include "events/records/economy_events.h"
#include "events/records/window_events.h"
#include "framework/config/global_config.h"
#include "framework/windows/window_state_controller.h"
#include "meta/menu/menu_world.h"
#include "meta/upgrades/upgrade_delivery_window.h"
#include "profile/lives_node.h"
#include "profile/upgrades_node.h"
#include "session/game_session_controller.h"
#include "ui/money_flights.h"
#include "ui/tutorial/tutorial_window.h"

namespace {

class MenuTest : public MenuWorldTest {
protected:
    MenuTest() : MenuWorldTest(4) {}

    // Bought, and on its way for 5 minutes.
    static void OrderLemonade() { UpgradesNode::StartUpgradeDelivery(HotelUpgradeType::DrinkItem, 0); }
    // The current window is asked only if there is one; otherwise Unknown stands for an empty
    // screen.
    static WindowsEnum Front() { return UIManager::IsAnyWindowOpened() ? UIManager::CurrentWindowState()->Type() : WindowsEnum::Unknown; }

    MenuUIController& menu = *MenuUIController::Instance();
};

class FirstUpgradeTest : public MenuWorldTest {
protected:
    FirstUpgradeTest() : MenuWorldTest(2) {}
};

}  // namespace

TEST_F(MenuTest, CountersFollowTheWallet) {
    SetWallet(1234, 56);
    Run(2);  // until it has flown there
    EXPECT_EQ(Says("hotel_menu/wallet/gold/amount"), "1234");
    EXPECT_EQ(Says("hotel_menu/wallet/gems/amount"), "56");
    EXPECT_EQ(Says("hotel_menu/wallet/silver/counter/amount"), "");  // this hotel doesn't pay any

    // During an event the event's own gold takes the place of the usual one, which reads as empty
    // while hidden. Its amount is kept and is back at once afterwards.
    menu.SetMenuForEvent(true);
    EXPECT_EQ(Says("hotel_menu/wallet/gold/amount"), "");
    EXPECT_EQ(Says("hotel_menu/wallet/event_gold/amount"), "0");
    menu.SetMenuForEvent(false);
    EXPECT_EQ(Says("hotel_menu/wallet/gold/amount"), "1234");
}

TEST_F(MenuTest, LivesComeBackBeforeThePlayersEyes) {
    const auto lives = [](const char* part) { return Says(std::string("hotel_menu/wallet/lives/") + part); };
    EXPECT_EQ(lives("lives"), "5");
    EXPECT_EQ(lives("timer"), "Full");
    LivesNode::DropLive();
    // A life takes 30 minutes to return. Just over a second later the clock has ticked once, to
    // 29:59.
    Run(1.1);
    EXPECT_EQ(lives("lives"), "4");
    EXPECT_EQ(lives("timer"), "29:59");

    struct Case {
        TimeSpan left;
        const char* text;
    };
    // Hours appear only when there are some: 9 minutes and 5 seconds give "09:05", with 2 hours it
    // becomes "02:03:04".
    for (const Case& c : {Case{TimeSpan(0, 9, 5), "09:05"}, Case{TimeSpan(2, 3, 4), "02:03:04"}, Case{TimeSpan(1, 2, 3, 4), "02:03:04"}}) {  // days are left out
        EventsController::Fire(InfinityLivesTimerChangedEvent{.IsAvailable = true, .Timer = {c.left}});
        EXPECT_EQ(lives("infinite_timer"), c.text);
        EXPECT_EQ(lives("lives"), "");
    }
    // An event with its defaults ends the endless lives, and the ordinary count of 4 comes back.
    EventsController::Fire(InfinityLivesTimerChangedEvent{});
    EXPECT_EQ(lives("lives"), "4");
}

TEST_F(MenuTest, TheUpgradesButtonSaysWhetherItIsWorthATap) {
    const SceneObject& affordable = *Scenes::FindObject("upgrades")->Find("button/view/mark");
    const SceneObject& ready = *Scenes::FindObject("upgrades")->Find("ready");
    // One gold short of the cheapest upgrade, and 100 gems don't make up for it. With 60 gold and
    // no gems the mark appears.
    SetWallet(59, 100);
    EXPECT_FALSE(affordable.IsActive());
    SetWallet(60, 0);
    EXPECT_TRUE(affordable.IsActive());
    OrderLemonade();
    Pass(TimeSpan(0, 5, 5));
    EXPECT_TRUE(ready.IsActive());
    // An arrived upgrade matters more than one that could be bought, so its label replaces the
    // mark.
    EXPECT_FALSE(affordable.IsActive());
}

TEST_F(MenuTest, WhatWasBoughtAppearsOnceNoWindowHidesIt) {
    const SpriteRenderer& machine = *Scenes::FindObject("drinks")->Find("open/art")->GetComponent<SpriteRenderer>();
    // A copy of the reference to the picture, to compare with after the machine has changed its
    // own.
    const Ref<Picture> old = machine.sprite;
    menu.OnSettingsClicked();
    Run(0.2);
    // The upgrade counts in the profile at once, but the machine keeps its old picture while the
    // settings cover it, so that the player doesn't miss the change.
    UpgradesNode::LevelUpUpgrade(HotelName::WestRoad, HotelUpgradeType::DrinkGenerator, 0);
    Run(1);
    EXPECT_EQ(machine.sprite, old);
    UIManager::ForceHideAll();
    Run(1);
    EXPECT_NE(machine.sprite, old);
}

TEST_F(MenuTest, ArrivedUpgradesAreUnpackedOnce) {
    OrderLemonade();
    UpgradesNode::StartUpgradeDelivery(HotelUpgradeType::ReceptionDesk, 0);  // takes half an hour
    Run(0.1);
    std::vector<std::string> labels;
    for (const SceneObject* label : Scenes::FindObject("deliveries")->Children())
        if (label->IsActive()) labels.push_back(Says("deliveries/" + label->Name() + "/time"));
    // One label for each order. The lemonade comes first with its 5 minutes, of which only a tenth
    // of a second has gone.
    EXPECT_EQ(labels.size(), 2);
    EXPECT_EQ(labels.front(), "5m 0s");

    // It comes when nothing else is open.
    menu.OnUpgradesButtonClicked();
    Pass(TimeSpan(0, 5, 5));
    EXPECT_EQ(Front(), WindowsEnum::UpgradesWindows);
    UIManager::CurrentWindowState()->Hide();
    Run(1);
    // The rest of the test presses a button in this window, so there is no point in going on
    // without it.
    ASSERT_EQ(Front(), WindowsEnum::UpgradeDeliveryWindow);
    Run(3.5);
    Scenes::FindObject("unpack")->GetComponent<Button>()->Invoke();
    // Pressing twice must not unpack twice: the lemonade below is at level 1, not 2. The desk,
    // with about 25 minutes to go, is still at 0.
    Scenes::FindObject("unpack")->GetComponent<Button>()->Invoke();
    Run(0.5);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
    EXPECT_EQ(UpgradesNode::GetDataForUpgrade(HotelName::WestRoad, HotelUpgradeType::DrinkItem, 0)->level, 1);
    EXPECT_EQ(UpgradesNode::GetDataForUpgrade(HotelName::WestRoad, HotelUpgradeType::ReceptionDesk, 0)->level, 0);
}

TEST_F(MenuTest, DeliveriesArriveBeforeThePlayersEyes) {
    OrderLemonade();
    // While the interface is blocked the delivery is due but no window may open.
    menu.BlockInterface(true);  // a gift is on its way
    Pass(TimeSpan(0, 5, 5));
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());

    menu.BlockInterface(false);
    EXPECT_TRUE(UIManager::Show<UpgradeDeliveryWindow>());
    menu.OnSettingsClicked();  // covers it at once
    Run(5);
    const SceneObject& courier = *Scenes::FindFirst<UpgradeDeliveryWindow>()->Object().Child("courier");
    // The window is open but not in front, so the courier waits even for 5 seconds. He sets off
    // when the settings are gone, or the player would miss him.
    EXPECT_FALSE(courier.IsActive());
    UIManager::CurrentWindowState()->Hide();
    Run(0.5);
    EXPECT_TRUE(courier.IsActive());
}

TEST_F(MenuTest, DeliveriesWaitForTheEndOfALevel) {
    // Time passes during a level too, and the order becomes due, but it has to wait for the return
    // to the menu.
    LevelRun::SetLevelStarted(true);
    OrderLemonade();
    Pass(TimeSpan(0, 5, 5));
    Run(3);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
    LevelRun::SetLevelStarted(false);
    EventsController::Fire(AfterSceneLoadedEvent{});
    Run(2);
    EXPECT_EQ(Front(), WindowsEnum::UpgradeDeliveryWindow);
}

// Each comes when the one before it is gone and the coins have landed, however hasty the player is.
TEST_F(MenuTest, NobodySpeaksOverAnybodyElse) {
    GlobalConfigManager::Main().WithFortuneRateLevel.OverrideLevelInHardness(4);
    GlobalConfigManager::Main().DailyLoginUnlockLevel.OverrideLevelInHardness(1);
    // The last login was yesterday, so today's reward is due. Together with the rating, set to the
    // player's level 4, and the lemonade, three windows want to open at once.
    DailyLoginNode::Data() = {2, DeviceTime::Now().Date().AddDays(-1)};
    OrderLemonade();
    menu.OnSettingsClicked();
    Pass(TimeSpan(0, 5, 5));
    EventsController::Fire(AfterSceneLoadedEvent{AfterLoadStep::SaveInvitation});  // a level was won
    EventsController::Fire(AfterSceneLoadedEvent{});
    Run(2);
    // The settings were there first and stay in front, whatever has become due behind them.
    EXPECT_EQ(Front(), WindowsEnum::SettingsWindow);
    // Waits until the window in front has gone, then watches the gap before the next one. Taps are
    // refused in it, and no window may open in any frame while coins still fly. A second after
    // they have landed the expected window has to be there.
    const auto expectNext = [&](WindowsEnum next) {
        Until([] { return !UIManager::IsAnyWindowOpened(); });
        Run(0.4);
        EXPECT_FALSE(menu.IsReadyForTaps()) << "a second tap would press what lies behind";
        for (; MoneyFlights::IsMoving(); RunFrame()) EXPECT_FALSE(UIManager::IsAnyWindowOpened());
        Run(1);
        EXPECT_EQ(Front(), next);
    };
    UIManager::ForceHideAll();
    expectNext(WindowsEnum::UpgradeDeliveryWindow);
    Run(3.5);
    Scenes::FindObject("unpack")->GetComponent<Button>()->Invoke();
    expectNext(WindowsEnum::DailyLoginWindow);
    Scenes::FindObject("claim")->GetComponent<Button>()->Invoke();
    expectNext(WindowsEnum::RateUsWindow);
    UIManager::ForceHideAll();
    Run(1);
    // With nobody left in the queue the menu has to give the taps back, or the player would be
    // stuck.
    EXPECT_TRUE(menu.IsReadyForTaps());
}

// After a won level the menu opens them itself, but nobody is sent back where he comes from.
TEST_F(MenuTest, UpgradesAreRecommendedUnlessThePlayerHasJustSeenThem) {
    // Enough gold that there is something worth recommending.
    SetWallet(9000, 100);
    ProgressNode::IsLastSessionWon = true;
    for (const bool hasSeenThem : {false, true}) {
        EventsController::Fire(AfterSceneLoadedEvent{});
        if (hasSeenThem) {
            // The event has already been fired, so the recommendation is still to come when the
            // player opens the upgrades himself. His visit has to cancel it.
            menu.OnUpgradesButtonClicked();
            Run(2);
            UIManager::ForceHideAll();
        }
        Run(3);
        EXPECT_EQ(Front(), hasSeenThem ? WindowsEnum::Unknown : WindowsEnum::UpgradesWindows);
        UIManager::ForceHideAll();
        Run(2);
    }
}

// Nor if a lesson had led him there.
TEST_F(FirstUpgradeTest, WhoLeavesItsLessonIsntSentBack) {
    // Puts the lesson back to its start, and the next line marks the step about the name as done,
    // so that the lesson about upgrades can begin in the menu.
    ProgressNode::Data().TutorialEvents["Tutor_01_02_Upgrades"] = 0;
    ProgressNode::CompleteTutorialEvent("Hotel_01_Tutor_01_02_Upgrades_name");  // he has said his name
    SetWallet(136, 10);
    ProgressNode::IsLastSessionWon = true;
    EventsController::Fire(AfterSceneLoadedEvent{});
    Run(3);
    ASSERT_TRUE(TutorialWindow::IsActive());
    // The lesson itself takes the click and opens the upgrades, a different way from the button in
    // the test above. It has to count as a visit all the same.
    TutorialWindow::Instance()->OnTargetClicked(Scenes::FindObject("upgrades"), true);
    Run(2);
    ASSERT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::UpgradesWindows));
    UIManager::ForceHideAll();
    // Long enough for a recommendation to come up, if one were still due.
    Run(4);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
}
