/*
 * Follows upgrades through their window: chosen in the list, paid for, delivered, hurried with
 * gems or videos, and unpacked. One "action" button changes its meaning with the state of the
 * saved token, so the tests read its text and the token between presses. The fixture gives 1000
 * gold and 3 gems, and Open shows the window at a chosen upgrade. Other tests cover what the list
 * holds, where it scrolls and how time is turned into gems and text.
 */
#include "meta/upgrades/upgrades_window.h"

#include <sstream>

#include "app/finger.h"
#include "app/script_player.h"
#include "engine/base/application.h"
#include "engine/core/scenes.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll_view.h"
#include "events/records/meta_events.h"
#include "framework/config/hotel_upgrade.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/time/timer_task.h"
#include "framework/windows/window_state_controller.h"
#include "gameplay/characters/location_config.h"
#include "meta/menu/menu_world.h"
#include "meta/purchases_manager.h"
#include "meta/upgrades/upgrade_views.h"
#include "profile/upgrades_node.h"
#include "ui/countdown_text.h"

namespace {

class UpgradesWindowTest : public MenuWorldTest {
protected:
    UpgradesWindowTest() : MenuWorldTest(6) { SetWallet(1000, 3); }

    UpgradesWindow* Open(HotelUpgradeType type) {
        // The wanted row is set in the callback, before Show, because the window chooses what to
        // display when it is shown. Its own choice of a row is switched off, so that the test
        // decides.
        UpgradesWindow* window = UIManager::Show<UpgradesWindow>([type](UpgradesWindow& opened) {
            opened.ForceScrollUpgrade = type;
            opened.ignoreAutoScrollLogic = true;
            opened.Show();
        });
        Run(0.2);
        return window;
    }
    // Invokes the button directly, without a touch. Use Tap where it matters what lies under the
    // finger or when the touch comes.
    static void Press(const char* button = "action") { Scenes::FindObject(button)->GetComponent<Button>()->Invoke(); }
    void Tap(const std::string& button = "action") { player.Touch(*Finger::FindPlace(*Scenes::FindObject(button))); }
    static std::string Detail(const std::string& part) { return Says("detail/" + part); }
    // Refers to the saved token itself, so a later read sees what a purchase has changed.
    static const UpgradeSaveToken& State(HotelUpgradeType type) { return *UpgradesNode::GetDataForUpgrade(HotelName::WestRoad, type, 0); }

    // Stands before player, which is given it: members are built in the order of their
    // declaration.
    std::ostringstream output;
    ScriptPlayer player{output};
};

}  // namespace

TEST_F(UpgradesWindowTest, ADeliveryIsBoughtHurriedAndReceived) {
    Open(HotelUpgradeType::DrinkItem);
    EXPECT_EQ(Detail("title"), "Lemonade");
    EXPECT_EQ(Detail("delivery/texts/time"), "5 min 0 s");
    EXPECT_EQ(Detail("buttons/action/prices/price/amount"), "500");
    Tap();  // meant for what was there before the window
    EXPECT_EQ(Gold(), 1000);
    // Now the window has been open long enough to take touches.
    Run(0.6);
    // The button offers to hurry the delivery once the first tap has paid 500. The other four must
    // not be taken as a wish for that, so all 3 gems remain.
    for (int i = 0; i < 5; i++) Tap();  // the button says something else after the first one
    EXPECT_EQ(Gold(), 500);
    EXPECT_EQ(Gems(), 3);
    EXPECT_TRUE(State(HotelUpgradeType::DrinkItem).deliveryTimer);
    EXPECT_EQ(Detail("buttons/action/speed_price/amount"), "1");

    Run(0.5);
    // Pays one gem for the five minutes. The delivery is over, but the level stays 0 until the
    // player unpacks it.
    Press();
    EXPECT_EQ(Gems(), 2);
    EXPECT_TRUE(State(HotelUpgradeType::DrinkItem).IsReadyToReceive());
    EXPECT_EQ(State(HotelUpgradeType::DrinkItem).level, 0);
    EXPECT_EQ(Detail("buttons/action/text"), "Unpack");
    Run(0.5);
    Press();
    Run(0.5);
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::UpgradeDeliveryWindow));
}

TEST_F(UpgradesWindowTest, AVideoSavesHalfAnHour) {
    Application::SetEditor(true);  // videos pay without being shown
    // At level 1 the next delivery takes an hour: one video of 30 minutes leaves "30 min 0 s".
    UpgradesNode::GetDataForUpgrade(HotelName::WestRoad, HotelUpgradeType::GuestRoom, 0)->level = 1;
    Open(HotelUpgradeType::GuestRoom);
    Press();
    ASSERT_EQ(Detail("buttons/video/text"), "−30 min");
    Press("video");
    EXPECT_EQ(Detail("delivery/texts/time"), "30 min 0 s");
    EXPECT_TRUE(State(HotelUpgradeType::GuestRoom).deliveryTimer);
    // A second later less than half an hour is left, so the next video covers the rest and the
    // button says "Free".
    Run(1.1);
    EXPECT_EQ(Detail("buttons/video/text"), "Free");
    Press("video");
    EXPECT_TRUE(State(HotelUpgradeType::GuestRoom).IsReadyToReceive());
    Press("video");  // one that was watched too late
    EXPECT_EQ(State(HotelUpgradeType::GuestRoom).level, 1);
}

// Its button appears where the price was.
TEST_F(UpgradesWindowTest, WhoTapsThePriceTwiceWatchesNoVideo) {
    Application::SetEditor(true);
    Open(HotelUpgradeType::DrinkItem);
    Run(0.6);
    // Measured before the first touch, because the purchase changes the button. Both touches then
    // go to the same place, a quarter of the way into the old outline.
    const Box price = *Finger::Outline(*Scenes::FindObject("action"));
    for (int i = 0; i < 2; i++) player.Touch({price.x + price.width / 4, price.y + price.height / 2});
    EXPECT_EQ(Gold(), 500);
    // The second touch must neither start the video nor end the delivery.
    EXPECT_FALSE(State(HotelUpgradeType::DrinkItem).IsReadyToReceive());
}

TEST_F(UpgradesWindowTest, WhatNeedsNoDeliveryIsThereAtOnce) {
    struct Closed : Tracked {
        std::vector<bool> afterPurchase;
        Closed() { EventsController::Subscribe<&Closed::Hear>(this); }
        void Hear(const UpgradesWindowClosedPurchaseState& event) { afterPurchase.push_back(event.IsClosedAfterPurchase); }
    } closed;
    // The first round buys for 60 gold, the second just looks. The event sent on closing must say
    // which it was, and the purchase of the first round must not be carried into the second.
    for (const bool buys : {true, false}) {
        Open(HotelUpgradeType::DrinkGenerator);
        if (buys) Press();
        UIManager::CurrentWindowState()->Hide();
        Run(0.5);
    }
    EXPECT_EQ(State(HotelUpgradeType::DrinkGenerator).level, 1);
    EXPECT_EQ(Gold(), 940);
    EXPECT_THAT(closed.afterPurchase, testing::ElementsAre(true, false));
}

TEST_F(UpgradesWindowTest, GemsArePaidAsWellAsGold) {
    // A reference to the saved token, so the check below sees the delivery start.
    UpgradeSaveToken& cleaner = *UpgradesNode::GetDataForUpgrade(HotelName::WestRoad, HotelUpgradeType::Cleaner, 0);
    cleaner.level = 1;
    SetWallet(5000, 9);
    Open(HotelUpgradeType::Cleaner);
    Press();
    EXPECT_TRUE(cleaner.isDelivering);
    // The upgrade costs 1200 gold and 3 gems: 5000 - 1200 = 3800 and 9 - 3 = 6.
    EXPECT_EQ(Gold(), 3800);
    EXPECT_EQ(Gems(), 6);
}

TEST_F(UpgradesWindowTest, WithoutMoneyNothingIsBought) {
    // One gold less than the price of 500.
    SetWallet(499, 3);
    Open(HotelUpgradeType::DrinkItem);
    Press();
    EXPECT_EQ(Gold(), 499);
    EXPECT_FALSE(State(HotelUpgradeType::DrinkItem).isDelivering);
    // It got rich meanwhile.
    SetWallet(500, 0);
    // The wallet was changed without the window knowing. This event makes it look again, and the
    // next press buys.
    EventsController::Fire(UpgradeDeliveryCompletedEvent{});
    Press();
    EXPECT_TRUE(State(HotelUpgradeType::DrinkItem).isDelivering);
    Run(0.5);
    Press();
    EXPECT_TRUE(State(HotelUpgradeType::DrinkItem).deliveryTimer);  // there is no gem to hurry it
}

TEST_F(UpgradesWindowTest, ThePaidOffInspectorLeavesTheList) {
    SceneObject::Create("store").AddComponent<PurchasesManager>();
    Run(0.1);
    *ProgressNode::GetLocationDataByName(HotelName::WestRoad)->LocationProgress = {HotelName::WestRoad, LevelDifficulty::Normal, 0, 10, 28};
    UpgradesWindow& window = *Open(HotelUpgradeType::Inspector);
    EXPECT_EQ(Detail("buttons/action/text"), "Buy 2.99<nbsp>USD");
    // The same product is asked for twice. After the cancelled purchase the inspector must still
    // be the chosen row, which the title check of the second round proves; after the confirmed one
    // it must be gone.
    for (const char* answer : {"store_cancel", "store_confirm"}) {
        Press();
        Run(0.5);
        EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::PendingWindow));
        EXPECT_EQ(Detail("title"), "Inspector");
        Press(answer);
        Run(0.5);
        // Whatever the answer, the pending window goes and the upgrades window is in front again.
        EXPECT_EQ(UIManager::CurrentWindowState(), window.GetComponent<WindowStateController>());
    }
    EXPECT_NE(Detail("title"), "Inspector");
    EXPECT_EQ(Detail("buttons/action/prices/price/amount"), "200");
}

TEST_F(UpgradesWindowTest, WhatHelpsNobodyAnyMoreIsNotSold) {
    *ProgressNode::GetLocationDataByName(HotelName::WestRoad)->LocationProgress = {HotelName::WestRoad, LevelDifficulty::Normal, 0, 10, 28};
    // A reference into the shared config, so each value set in the loop is what the next window
    // reads.
    AtLevelData& end = LocationConfig::Instance()->HotelUpgrades()->GetUpgradeConfigByType(HotelUpgradeType::Inspector, 0)->retiresAtLevel;
    for (const int level : {30, 5}) {
        end = {HotelName::WestRoad, LevelDifficulty::Normal, level};
        UpgradesWindow& window = *Open(HotelUpgradeType::None);
        const std::vector<UpgradeElement*> rows = window.Object().GetComponentsInChildren<UpgradeElement>();
        // The comparison gives true or false, which counts as one row or none: with the end at 30
        // the inspector is listed once, at 5 not at all.
        EXPECT_EQ(std::ranges::count(rows, HotelUpgradeType::Inspector, &UpgradeElement::upgradeTypeReference), level == 30) << level;
        window.GetComponent<WindowStateController>()->Hide();
        Run(1);
    }
    // Written to the config itself, so that neither level of this test stays behind for others.
    end = {HotelName::None};
}

TEST_F(UpgradesWindowTest, WhatHasArrivedComesFirst) {
    // The delivery is started and completed without the window, by way of its timer.
    UpgradesNode::StartUpgradeDelivery(HotelUpgradeType::DrinkItem, 0);
    TimersManager::Instance()->ForceComplete(std::string(State(HotelUpgradeType::DrinkItem).deliveryTimer->ActionId));
    UIManager::ForceHideAll();
    Run(0.5);
    // Shown without Open, so no row is forced and the window itself has to choose the one that has
    // arrived.
    UIManager::Show<UpgradesWindow>();
    Run(0.2);
    EXPECT_EQ(Detail("title"), "Lemonade");
    EXPECT_EQ(Detail("buttons/action/text"), "Unpack");
}

TEST_F(UpgradesWindowTest, TheListShowsTheChosenRowAndNoEmptySpace) {
    *ProgressNode::GetLocationDataByName(HotelName::WestRoad)->LocationProgress = ProgressNode::GameProgressStats();
    HotelUpgradeType last{};
    // Keeps the last upgrade that is open at the start of the game, the lowest row that the list
    // can show.
    for (const HotelUpgradeBase* upgrade : LocationConfig::Instance()->HotelUpgrades()->setOfUpgradesForHotel)
        if (upgrade->unlockAtLevel.IsOpenByProgress(false)) last = upgrade->upgradeType;
    UpgradesWindow* window = Open(last);
    const ScrollView& list = *Scenes::FindFirst<ScrollView>();
    // 0 is the bottom of the list and 1 the top. Scrolling to the last row must stop exactly at
    // the end, with no empty space under it.
    EXPECT_NEAR(list.VerticalPosition(), 0, 0.01f);
    window->ScrollToUpgrade(HotelUpgradeType::DrinkGenerator, 0);
    EXPECT_NEAR(list.VerticalPosition(), 1, 0.01f);
}

TEST(UpgradesWindowNumbersTest, AGemForEachQuarterOfAnHour) {
    // Each quarter that has begun costs a gem, and the least is one: 15 minutes cost 1, 15.01 cost
    // 2, and 90 / 15 = 6.
    const std::pair<double, int> cases[] = {{0, 1}, {14, 1}, {15, 1}, {15.01, 2}, {90, 6}};
    for (const auto& [minutes, gems] : cases) EXPECT_EQ(UpgradesWindow::CalculateSpeedUpPrice(minutes), gems) << minutes;
    EXPECT_EQ(FullCountdownText(TimeSpan(0, 8, 40)), "8 min 40 s");
    // A zero between two other units is shown, while hours that are zero are left out, as above.
    EXPECT_EQ(FullCountdownText(TimeSpan(2, 0, 5)), "2 h 0 min 5 s");
}
