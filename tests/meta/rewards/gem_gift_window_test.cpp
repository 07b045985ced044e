/*
 * Checks two windows that give gems, one for a watched video and one for an updated game. Both pay
 * when "get" is tapped, not when the gems are earned or shown. The fixture empties the wallet, so
 * the sums in the tests are exactly what the windows gave.
 */
#include "meta/rewards/gem_gift_window.h"

#include "engine/base/application.h"
#include "engine/core/scenes.h"
#include "engine/ui/button.h"
#include "meta/menu/menu_world.h"
#include "meta/rewards/free_gems_window.h"
#include "meta/rewards/update_reward_window.h"
#include "profile/ads_node.h"
#include "profile/profile_manager.h"
#include "services/version_control_manager.h"

namespace {

class GemGiftWindowTest : public MenuWorldTest {
protected:
    GemGiftWindowTest() : MenuWorldTest(4) {
        Application::SetEditor(true);  // each video is seen at once
        SetWallet(0, 0);
    }

    // Of whatever window is open.
    static void Tap(const std::string& name) { Scenes::FindObject(name)->GetComponent<Button>()->Invoke(); }
};

}  // namespace

TEST_F(GemGiftWindowTest, ClosingTakesTheGemsThatAVideoHasEarned) {
    // A cooldown of zero length has run out after the 1.1 s below, so the offer is ready.
    AdsNode::StartFreeGemsCooldown(0);
    Run(1.1);
    MenuUIController::Instance()->OnFreeGemsButtonClicked();
    Run(0.3);
    Tap("watch");
    // The video has been seen, but nothing is paid yet; closing must lead to "get" and not lose
    // the gems.
    EXPECT_EQ(Gems(), 0);
    Tap("closeButton");
    Tap("get");
    EXPECT_EQ(Gems(), 2);
    EXPECT_FALSE(AdsNode::IsFreeGemsReady());
    EXPECT_TRUE(UIManager::IsAnyWindowOpened());
    Run(2);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());

    // The cooldown runs now and no video was seen, so closing simply closes and the gems stay at
    // 2.
    MenuUIController::Instance()->OnFreeGemsButtonClicked();
    Run(0.3);
    Tap("closeButton");
    Run(0.3);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
    EXPECT_EQ(Gems(), 2);
}

TEST_F(GemGiftWindowTest, AnUpdateIsAskedForAndThenRewarded) {
    auto& versions = SceneObject::Create("versions").AddComponent<VersionControlManager>();
    ProfileManager::SetUpdateGiftReceivedState(false);
    versions.needUpdate = true;
    auto* window = UIManager::Show<UpdateRewardWindow>();
    RunFrame();
    EXPECT_FALSE(window->IsRewardShown());
    UIManager::ForceHideAll();
    Run(0.5);

    versions.needUpdate = false;
    window = UIManager::Show<UpdateRewardWindow>();
    RunFrame();
    EXPECT_TRUE(window->IsRewardShown());
    Tap("get");
    // The second tap must leave the sum at 2.
    Tap("get");
    EXPECT_EQ(Gems(), 2);
    EXPECT_TRUE(ProfileManager::Data().UpdateGiftReceived);
}
