/*
 * Plays turns of the fortune wheel and checks when the prize reaches the profile and when the
 * counter shows it. The fixture opens the window with an empty wallet and one possible prize. The
 * gold is in the profile as soon as the turn begins, while the counter waits until the wheel stops
 * or the window goes.
 */
#include "meta/rewards/fortune_wheel_window.h"

#include "engine/base/application.h"
#include "engine/core/scenes.h"
#include "engine/ui/button.h"
#include "engine/ui/input.h"
#include "framework/config/reward_configs.h"
#include "meta/menu/menu_world.h"
#include "profile/fortune_wheel_node.h"

namespace {

class FortuneWheelWindowTest : public MenuWorldTest {
protected:
    FortuneWheelWindowTest() : MenuWorldTest(12) {
        Application::SetEditor(true);  // each video is seen at once
        SetWallet(0, 0);
        // With the other weights at zero the draw can fall on index 2 alone, which makes the sums
        // and the angle below certain.
        for (auto& sector : FortuneWheelConfigManager::Main().LocationsRewards[0].Rewards) sector.Weight = 0;
        FortuneWheelConfigManager::Main().LocationsRewards[0].Rewards[2].Weight = 1;  // 80 gold
        MenuUIController::Instance()->OnFortuneWheelButtonClicked();
        Run(0.3);
    }

    static Button& Find(const std::string& name) { return *Scenes::FindObject("side")->Child(name)->GetComponent<Button>(); }
    static std::string GoldShown() { return Says("hotel_menu/wallet/gold/amount"); }
};

}  // namespace

TEST_F(FortuneWheelWindowTest, OneTurnAtATimeAndItsPrizeIsSeenWhenItStops) {
    Find("free").Invoke();
    // This press falls into the running turn and must not pay another 80.
    Find("free").Invoke();
    EXPECT_EQ(FortuneWheelNode::FreeSpins(), 2);
    EXPECT_EQ(Gold(), 80);
    Run(3);
    EXPECT_EQ(GoldShown(), "0");
    // The back key must not close the window in mid-turn.
    Input::PressBack();
    Run(0.3);
    EXPECT_TRUE(UIManager::IsAnyWindowOpened());
    Run(2);
    EXPECT_EQ(GoldShown(), "80");
    EXPECT_TRUE(Scenes::FindObject("gold_middle")->IsActive());
    // The rotation may be negative and fmod keeps the sign, so two full turns are added first:
    // -270 becomes 450, then 90.
    const float angle = std::fmod(Scenes::FindObject("disc")->LocalRotation() + 720, 360.f);
    EXPECT_NEAR(angle, 90, 18);
}

TEST_F(FortuneWheelWindowTest, WhoeverLeavesInMidTurnHasThePrize) {
    Find("free").Invoke();
    Run(1);
    UIManager::ForceHideAll();
    Run(3);
    EXPECT_EQ(GoldShown(), "80");
}

TEST_F(FortuneWheelWindowTest, VideosBringMoreTurnsUntilTheFreeOnesComeBack) {
    FortuneWheelNode::Data().FreeSpins = 0;
    Run(1.1);
    for (int i = 0; i < FortuneWheelNode::MaxAdSpins(); i++) {
        Find("watch").Invoke();
        Run(4);
    }
    EXPECT_EQ(Gold(), 80 * FortuneWheelNode::MaxAdSpins());
    EXPECT_FALSE(Find("watch").interactable);
    Pass(FortuneWheelNode::MaxFreeSpinsTimer());
    EXPECT_TRUE(Find("free").Object().IsActive());
}
