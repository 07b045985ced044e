/*
 * Follows the wallet's counters while money comes and goes: gains fly in as coins before they are
 * counted, while spending shows without waiting for them. The tests change the balance, let time
 * run and read the amounts in the menu, in a window or from the flights themselves.
 */
#include "ui/money_flights.h"

#include "engine/core/scenes.h"
#include "engine/ui/canvas.h"
#include "meta/menu/menu_world.h"
#include "meta/upgrades/upgrades_window.h"

namespace {

class MoneyFlightsTest : public MenuWorldTest {
protected:
    MoneyFlightsTest() : MenuWorldTest(4) {
        SetWallet(100, 9);
        // Puts the counters at 100 and 9 without a flight, as the base for each test.
        MoneyFlights::ShowAtOnce();
        RunFrame();
    }
    static std::string GoldShown() { return Says("hotel_menu/wallet/gold/amount"); }
    static std::string GemsShown() { return Says("hotel_menu/wallet/gems/amount"); }
};

}  // namespace

TEST_F(MoneyFlightsTest, TheCounterRunsAfterTheCoins) {
    BalanceNode::AddResource(50, ResourceType::Gold);
    BalanceNode::AddResource(70, ResourceType::Silver);
    BalanceNode::RemoveResource(3, ResourceType::Gems);
    Run(0.9);
    EXPECT_EQ(GoldShown(), "100");  // no coin has landed yet
    EXPECT_EQ(GemsShown(), "6");
    Run(0.7);
    EXPECT_EQ(GoldShown(), "150");
    EXPECT_EQ(MoneyFlights::AmountOnShow(ResourceType::Silver), 70);
}

TEST_F(MoneyFlightsTest, WhatALevelPaysFliesWhenItIsOver) {
    MenuUIController& menu = *MenuUIController::Instance();
    // While the menu takes no input, gained gold is held back until FlyFrom sends it; the gems
    // still fall to 9 - 3 = 6.
    menu.SetInteractable(false);
    BalanceNode::AddResource(50, ResourceType::Gold);
    BalanceNode::RemoveResource(3, ResourceType::Gems);
    Run(2);
    EXPECT_EQ(GoldShown(), "100");
    EXPECT_EQ(GemsShown(), "6");
    MoneyFlights::FlyFrom(ResourceType::Gold, {}, {.time = 1});
    Run(1.1);
    EXPECT_EQ(GoldShown(), "150");
}

TEST_F(MoneyFlightsTest, AWindowWithCountersOfItsOwnHidesThoseOfTheMenu) {
    UIManager::Show<UpgradesWindow>();
    Run(0.3);
    const SceneObject& wallet = *Scenes::FindObject("hotel_menu")->Find("wallet");
    EXPECT_EQ(CanvasGroup::AlphaAt(wallet), 0);
    BalanceNode::AddResource(50, ResourceType::Gold);
    Run(2);
    // The gold must land on the window's own counter: 100 + 50.
    EXPECT_EQ(Says("upgrades(Clone)/gold/counter/amount"), "150");
    UIManager::ForceHideAll();
    Run(0.5);
    EXPECT_EQ(CanvasGroup::AlphaAt(wallet), 1);
}
