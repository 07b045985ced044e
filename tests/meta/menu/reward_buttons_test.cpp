/*
 * Tests the menu's buttons for free gems, the wheel, the video steps and the piggy bank. The
 * fixture opens the menu, fixes the settings the buttons depend on and empties the wallet, so that
 * tests can compare whole balances. The tests then change the profile nodes, let time run and read
 * the labels and states of the buttons.
 */
#include "engine/base/application.h"
#include "engine/core/scenes.h"
#include "engine/ui/button.h"
#include "events/records/purchase_events.h"
#include "events/records/window_events.h"
#include "framework/config/reward_configs.h"
#include "framework/levels/level_config_manager.h"
#include "meta/menu/menu_world.h"
#include "meta/rewards/cascade_reward_window.h"
#include "meta/store/products.h"
#include "profile/ads_node.h"
#include "profile/fortune_wheel_node.h"
#include "profile/money_box_node.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

namespace {

class RewardButtonsTest : public MenuWorldTest {
protected:
    // The base has already opened the menu when this body runs, so the settings made here reach it
    // during the run at the end.
    RewardButtonsTest() : MenuWorldTest(15) {
        Application::SetEditor(true);  // each video is seen at once
        CascadeRewardConfigManager::Main().CascadeUnlockLevel = 0;
        auto& test = *BehaviorsManager::GetBehavior<BankWheelBehavior>();
        test.isTesting = test.Enabled = true;
        test.CurrentVariant = static_cast<int>(BankWheelGroup::D_all);
        SetWallet(0, 0);
        Run(2.2);  // the first ones need a second
    }

    // What the button says; nothing while it isn't seen.
    static std::string Label(const std::string& button) { return Says("rewards/" + button + "/view/label"); }
    // Two things must agree: the tile is seen, and the button takes presses.
    static bool IsReady(const std::string& name) {
        const SceneObject& button = *Scenes::FindObject("rewards")->Child(name);
        return button.Find("view/tile")->IsActive() && button.GetComponent<Button>()->IsInteractable();
    }
};

}  // namespace

TEST_F(RewardButtonsTest, SayWhetherTheirGiftIsReadyOrHowLongItTakes) {
    for (const char* button : {"free_gems", "wheel", "steps"}) EXPECT_TRUE(IsReady(button)) << button;
    EXPECT_EQ(Label("free_gems"), "Free gems");
    AdsNode::StartFreeGemsCooldown(3600);
    FortuneWheelNode::Data().AdSpins = 0;
    while (FortuneWheelNode::FreeSpins() > 0) FortuneWheelNode::Spin(true);
    AdsNode::StartCascadeRewardCooldown(false);
    // The cooldowns were started in the profile, so the menu gets a second to show them.
    Run(1.1);
    for (const char* button : {"free_gems", "wheel", "steps"}) EXPECT_FALSE(IsReady(button)) << button;
    // The label is read about a second after the last free spin, when a little less than four
    // hours are left.
    EXPECT_EQ(Label("wheel"), "3 h 59m");
    Pass(TimeSpan(1, 0, 0));
    EXPECT_TRUE(IsReady("free_gems"));
    // Twelve hours have passed in all, enough for the wheel and the steps.
    Pass(TimeSpan(11, 0, 0));
    EXPECT_TRUE(IsReady("wheel"));
    EXPECT_TRUE(IsReady("steps"));
}

TEST_F(RewardButtonsTest, ThePiggyBankIsSeenWhileItHoldsGems) {
    EXPECT_EQ(Label("money_box"), "");
    MoneyBoxNode::AddGemsToBox(5);
    EXPECT_EQ(Label("money_box"), "");
    // Gems put into the box don't show by themselves; the label follows this event.
    EventsController::Fire(ButtonShouldAnimate{});
    Run(1.5);
    EXPECT_EQ(Label("money_box"), "5");
    MoneyBoxNode::OpenMoneyBox();
    Run(1);
    EXPECT_EQ(Label("money_box"), "");
    EXPECT_EQ(Gems(), 5);
}

TEST_F(RewardButtonsTest, ThePigGrowsWithEachThirdAndBreaksWhenItIsBought) {
    MoneyBoxConfig& config = MoneyBoxConfigManager::Main();
    config.maxGemsAmount = 300;
    // A stage ends with its third, not before it: of 300 gems, 100 is still stage 0 and 101 begins
    // stage 1, just as 200 and 201 part stages 1 and 2.
    for (const auto& [gems, stage] : {std::pair{100, 0}, {101, 1}, {200, 1}, {201, 2}, {300, 2}}) EXPECT_EQ(config.FillStage(gems), stage) << gems;

    MoneyBoxNode::AddGemsToBox(150);
    MenuUIController::Instance()->OnMoneyBoxButtonClicked();
    Run(0.5);
    InappMoneyBox other("other"), box(config.inAppId);
    // Somebody else's product must leave the window open, which is checked after the time in which
    // it would have closed.
    EventsController::Fire(InAppPurchaseEvent{&other});
    Run(2.5);
    EXPECT_TRUE(UIManager::IsWindowsOpened(WindowsEnum::MoneyBoxWindow));
    box.OnPurchaseCompleted({}, false);
    EventsController::Fire(InAppPurchaseEvent{&box});
    EXPECT_EQ(Gems(), 150);
    Run(2.5);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
}

TEST_F(RewardButtonsTest, EachVideoLeadsOneStepUpAndTheLastOneClosesTheStairsUntilTomorrow) {
    MenuUIController::Instance()->OnCascadeRewardButtonClicked();
    Run(0.3);
    Button& watch = *Scenes::FindFirst<CascadeRewardWindow>()->Object().Find("watch")->GetComponent<Button>();
    const int steps = static_cast<int>(CascadeRewardConfigManager::Main().CascadeSteps.size());
    for (int i = 0; i < steps; i++) {
        EXPECT_EQ(AdsNode::Data().CascadeRewardStep, i);
        // The second press comes before any frame has run and must not count: the next round
        // expects the step to be just one higher.
        watch.Invoke();
        watch.Invoke();
        if (i + 1 < steps) Run(1.6);
    }
    // The wallet began empty, so these 3 gems are the sum of the whole stairs, with no step paid
    // twice.
    EXPECT_EQ(Gems(), 3);
    EXPECT_GT(Gold(), 0);
    EXPECT_FALSE(AdsNode::IsCascadeRewardReady());
    Run(2);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
}

TEST_F(RewardButtonsTest, HalfACoinGoesToTheEvenNeighbour) {
    struct Case {
        float coefficient;
        int income, gold;
    };
    // The reward is the hotel's income times the coefficient, and halves go to the even number:
    // 1.5 * 101 = 151.5 gives 152, 0.5 * 5 = 2.5 gives 2, and 0.5 * 7 = 3.5 gives 4.
    for (const Case& c : {Case{1.5f, 101, 152}, {0.5f, 5, 2}, {0.5f, 7, 4}}) {
        CascadeRewardConfigManager::Main().CascadeSteps = {{ResourceType::Gold, 0, c.coefficient}};
        LevelConfigManager::Instance()->GetLocationInfoByName(HotelName::WestRoad)->GoldIncome = c.income;
        EXPECT_EQ(AdsNode::CascadeReward(0).Value, c.gold);
    }
}
