/*
 * Checks the window that sells the special station of a location for gold and gems together. The
 * fixture puts a controller for that upgrade into the scene, and the tests open the window, press
 * "buy" and read the wallet and the saved level. An event tells the scene of the new station, and
 * ears records it.
 */
#include "meta/upgrades/special_buy_window.h"

#include "engine/core/scenes.h"
#include "engine/ui/button.h"
#include "events/records/gameplay_events.h"
#include "framework/windows/window_state_controller.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "meta/menu/menu_world.h"
#include "profile/upgrades_node.h"

namespace {

class SpecialBuyWindowTest : public MenuWorldTest {
protected:
    SpecialBuyWindowTest() : MenuWorldTest(4) {
        SceneObject& machine = SceneObject::Create("machine");
        // The object stays inactive while it is put together, so that the controller has its type
        // before it starts.
        machine.SetActive(false);
        machine.AddComponent<ServiceUpgradeController>().upgradeType = HotelUpgradeType::LocationSpecial;
        machine.SetActive(true);
    }

    static void Open() {
        UIManager::Show(WindowsEnum::SpecialBuyWindow);
        Run(0.5);
    }
    static void Press() { Scenes::FindObject("buy")->GetComponent<Button>()->Invoke(); }
    static int Level() { return UpgradesNode::GetDataForUpgrade(HotelName::WestRoad, HotelUpgradeType::LocationSpecial, 0)->level; }

    struct Ears : Tracked {
        std::vector<HotelUpgradeType> heard;
        void Hear(const TargetedEntityUpdate& event) { heard.push_back(event.Type); }
        Ears() { EventsController::Subscribe<&Ears::Hear>(this); }
    } ears;
};

}  // namespace

TEST_F(SpecialBuyWindowTest, TheStationIsThereAtOnceAndPaidOnce) {
    SetWallet(800, 12);
    Open();
    EXPECT_EQ(Says("special_buy(Clone)/header/title"), "Gum machine");
    Press();
    // The price is 750 gold and 10 gems, taken once: 800 - 750 = 50 and 12 - 10 = 2.
    Press();
    EXPECT_EQ(Gold(), 50);
    EXPECT_EQ(Gems(), 2);
    EXPECT_EQ(Level(), 1);
    // The level is saved at once, but the event is held back; it has been heard by the time the
    // window is gone.
    EXPECT_TRUE(ears.heard.empty());
    Run(1);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
    EXPECT_THAT(ears.heard, testing::ElementsAre(HotelUpgradeType::LocationSpecial));

    // There is nothing more to buy.
    Open();
    Press();
    EXPECT_EQ(Gold(), 50);
    EXPECT_EQ(Level(), 1);
}

TEST_F(SpecialBuyWindowTest, WhoHasTooLittleIsLedToTheShopAndBack) {
    // One gem short. The gold would do, but neither may be taken.
    SetWallet(800, 9);
    Open();
    Press();
    Run(0.5);
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::ShopWindow));
    EXPECT_EQ(Gold(), 800);
    EXPECT_EQ(Level(), 0);
    SetWallet(800, 10);
    // Hiding the shop leads back to the buy window, whose button must work again now that there
    // are exactly 10 gems.
    UIManager::CurrentWindowState()->ForcedHide();
    Run(0.5);
    Press();
    EXPECT_EQ(Level(), 1);
}
