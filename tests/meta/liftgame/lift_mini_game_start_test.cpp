// The way into the lift game: the menu's button, and the window that sells rides.

#include "engine/base/application.h"
#include "engine/core/scenes.h"
#include "engine/ui/button.h"
#include "events/records/purchase_events.h"
#include "events/records/startup_events.h"
#include "framework/config/mini_game_config.h"
#include "meta/liftgame/lift_mini_game_start_window.h"
#include "meta/menu/menu_world.h"
#include "meta/store/products.h"
#include "profile/lift_mini_game_node.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

namespace {

using Lift = LiftMiniGameNode;

// Starts in the group C_add, so a test that needs another group has to call SetGroup() itself.
class LiftStartTest : public MenuWorldTest {
protected:
    LiftStartTest() : MenuWorldTest(12) { SetGroup(LiftMiniGameGroup::C_add); }

    // Changing the variant alone isn't enough: the event tells the menu that the groups are known,
    // and the short run gives it time to follow.
    static void SetGroup(LiftMiniGameGroup group) {
        auto& test = *BehaviorsManager::GetBehavior<LiftMiniGameBehavior>();
        test.isTesting = test.Enabled = true;
        test.CurrentVariant = static_cast<int>(group);
        EventsController::Fire(BehaviorsInitializedEvent{});
        Run(0.1);
    }
    // Sets an exact number by taking all tokens away first, whatever the profile held before.
    static void SetTokens(int count) {
        BalanceNode::RemoveResource(BalanceNode::GetResourceCount(ResourceType::Tokens), ResourceType::Tokens);
        BalanceNode::AddResource(count, ResourceType::Tokens);
    }

    static SceneObject& MenuButton() { return *Scenes::FindObject("hotel_menu")->Find("rewards/lift"); }
    static void TapMenu() {
        MenuButton().GetComponent<Button>()->Invoke();
        Run(0.5);
    }
    // Needs the start window in the scene, so TapMenu() has to come first.
    static SceneObject& InWindow(const std::string& path) { return *Scenes::FindFirst<LiftMiniGameStartWindow>()->Object().Find(path); }
    static void Tap(const std::string& path) {
        InWindow(path).GetComponent<Button>()->Invoke();
        Run(0.5);
    }
    static bool IsPlaying() { return UIManager::IsWindowsOpened(WindowsEnum::LiftMiniGameWindow); }
};

}  // namespace

TEST_F(LiftStartTest, OnlySomePlayersSeeTheButton) {
    const auto isSeen = [] { return MenuButton().Child("view")->IsActive(); };
    EXPECT_TRUE(isSeen());
    SetGroup(LiftMiniGameGroup::A_default);
    EXPECT_FALSE(isSeen());
    // Moves the opening to level 13, beyond the player this fixture makes. Group B then has no
    // button either. The change is made before SetGroup(), whose event has the menu look again.
    MiniGameConfig::Instance().unlockLevel.OverrideLevelInHardness(13);
    SetGroup(LiftMiniGameGroup::B_inapp);
    EXPECT_FALSE(isSeen());
}

TEST_F(LiftStartTest, ATokenOpensTheGameAndTheButtonLeadsBackIntoIt) {
    SetTokens(2);
    TapMenu();
    Tap("start");
    EXPECT_TRUE(IsPlaying());
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Tokens), 1);

    UIManager::ForceHideAll();
    Run(0.5);
    // The first game was only hidden, not finished. The button therefore leads straight back into
    // it, past the start window, and the second token stays.
    TapMenu();
    EXPECT_TRUE(IsPlaying());
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Tokens), 1);
}

TEST_F(LiftStartTest, ABoughtTokenIsPlayedAtOnce) {
    SetTokens(0);
    TapMenu();
    // The token is already in the balance when the event arrives. The event only has to start the
    // game, and only for the product named in the config: the purchase of "gems" leaves the window
    // as it is. Starting spends the token, which brings the count back to 0.
    SetTokens(1);  // as the purchase does
    InappToken other("gems"), token(MiniGameConfig::Instance().inAppId);
    EventsController::Fire(InAppPurchaseEvent{&other});
    EXPECT_FALSE(IsPlaying());
    EventsController::Fire(InAppPurchaseEvent{&token});
    EXPECT_TRUE(IsPlaying());
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Tokens), 0);
}

TEST_F(LiftStartTest, ThreeVideosMakeAToken) {
    Application::SetEditor(true);  // each video is seen at once
    SetTokens(0);
    TapMenu();
    Tap("content_c/watch");
    Tap("content_c/watch");
    // Two parts are still no token. The third video completes it, and from then on the button
    // rests.
    EXPECT_EQ(Lift::Data().currentTokenParts, 2);
    Tap("content_c/watch");
    EXPECT_EQ(Says("lift_mini_game_start(Clone)/tokens/count"), "1");
    EXPECT_FALSE(InWindow("content_c/watch").GetComponent<Button>()->interactable);
    // The wait is 16 hours and has just begun, so 15 full hours and some minutes are left. Only
    // the first five characters are compared, which leaves the minutes out.
    EXPECT_EQ(Says("lift_mini_game_start(Clone)/content_c/watch/label").substr(0, 5), "15 h ");

    // The window stays open through the wait, so the button has to wake up by itself.
    Pass(TimeSpan::FromHours(16));
    EXPECT_TRUE(InWindow("content_c/watch").GetComponent<Button>()->interactable);
    EXPECT_EQ(Says("lift_mini_game_start(Clone)/content_c/watch/label"), "Watch");
}
