/*
 * Checks the window that offers a life or boosters for gems or a video: what it gives, what it
 * takes and where it leads afterwards. A test opens it with an offer, presses its buttons and
 * reads wallet, lives and boosters. Some buttons are pressed twice in a row, because the window
 * takes a while to go and nothing may be paid or given again in that time.
 */
#include "meta/results/extra_game_window.h"

#include "engine/base/application.h"
#include "engine/core/scenes.h"
#include "engine/ui/button.h"
#include "framework/config/global_config.h"
#include "framework/windows/window_state_controller.h"
#include "meta/menu/menu_world.h"
#include "profile/ads_node.h"
#include "profile/boosters_node.h"
#include "profile/lives_node.h"

namespace {

class ExtraGameWindowTest : public MenuWorldTest {
protected:
    ExtraGameWindowTest() : MenuWorldTest(4) {
        Application::SetEditor(true);  // each video is seen at once
        while (LivesNode::Lives() > 0) LivesNode::DropLive();
    }

    // The offer is a text or a BoosterType, and its type picks the Show that is called. The
    // callback holds its own copy, so it doesn't depend on Open's argument.
    template <class Offer>
    static void Open(Offer offer) {
        UIManager::Show<ExtraGameWindow>([=](ExtraGameWindow& window) { window.Show(offer); });
        RunFrame();
    }
    static Button* Find(const std::string& name) { return Scenes::FindObject("extra_game(Clone)")->Find("buttons/" + name)->GetComponent<Button>(); }
    static bool IsOffered(const std::string& name) { return Find(name)->Object().IsActive(); }
    static void TapTwice(const std::string& name) {
        // The Ref tells whether the first tap has destroyed the button; a plain pointer would
        // dangle then.
        const Ref<Button> button = Find(name);
        button->Invoke();
        if (button) button->Invoke();
    }
    static WindowsEnum Front() { return UIManager::CurrentWindowState()->Type(); }
};

}  // namespace

TEST_F(ExtraGameWindowTest, ALifeIsPaidOnceHoweverFastTheFinger) {
    SetWallet(0, 7);
    Open("Live");
    TapTwice("buy");  // while the window still appears
    EXPECT_EQ(Gems(), 7 - GlobalConfigManager::Main().LivePrice);
    EXPECT_EQ(LivesNode::Lives(), 1);
    Run(0.5);
    EXPECT_EQ(Front(), WindowsEnum::PlayWindow);
    EXPECT_FALSE(UIManager::IsWindowsOpened(WindowsEnum::ExtraGameWindow));
}

TEST_F(ExtraGameWindowTest, WithTooFewGemsTheShopOpensAndLeadsBack) {
    SetWallet(0, GlobalConfigManager::Main().LivePrice - 1);
    Open("Live");
    Run(0.3);
    Find("buy")->Invoke();
    Run(1);
    ASSERT_EQ(Front(), WindowsEnum::ShopWindow);
    // Closing the shop leads back to the same offer, now with exactly the price in the wallet, so
    // buying leaves 0.
    SetWallet(0, GlobalConfigManager::Main().LivePrice);
    UIManager::CurrentWindowState()->WindowReference->closeButton->Invoke();
    Run(2);
    ASSERT_EQ(Front(), WindowsEnum::ExtraGameWindow);
    EXPECT_EQ(LivesNode::Lives(), 0);
    Find("buy")->Invoke();
    EXPECT_EQ(Gems(), 0);
    EXPECT_EQ(LivesNode::Lives(), 1);
}

TEST_F(ExtraGameWindowTest, WhoHasAllLivesPaysNothing) {
    SetWallet(0, 7);
    Open("Live");
    // The lives fill up while the window is open, so the tap only closes it and the 7 gems stay.
    LivesNode::RestoreAllLives();
    Find("buy")->Invoke();
    EXPECT_EQ(Gems(), 7);
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
}

TEST_F(ExtraGameWindowTest, VideosGiveOnlySoManyLives) {
    // One video below the limit: this one still gives a life, and the next opening hides the
    // button.
    AdsNode::Data().FreeLivesCounter = GlobalConfigManager::Main().RewardLivesLimit - 1;
    Open("Live");
    ASSERT_TRUE(IsOffered("watch"));
    TapTwice("watch");
    EXPECT_EQ(LivesNode::Lives(), 1);
    Run(0.5);
    EXPECT_EQ(Front(), WindowsEnum::PlayWindow);
    Open("Live");
    EXPECT_FALSE(IsOffered("watch"));
    EXPECT_TRUE(IsOffered("buy"));
}

TEST_F(ExtraGameWindowTest, BoostersComeInPacksForGemsOrForAVideo) {
    SetWallet(0, 6);
    Open(BoosterType::Wand);
    EXPECT_FALSE(IsOffered("watch"));
    const int wands = BoostersNode::GetBoosterCount(BoosterType::Wand);
    // The pack costs all 6 gems and holds 3 wands.
    TapTwice("buy");
    EXPECT_EQ(Gems(), 0);
    EXPECT_EQ(BoostersNode::GetBoosterCount(BoosterType::Wand), wands + 3);
    Run(0.5);

    Open(BoosterType::ZavivUdivez);
    EXPECT_FALSE(IsOffered("buy"));
    const int shoes = BoostersNode::GetBoosterCount(BoosterType::ZavivUdivez);
    TapTwice("watch");
    EXPECT_EQ(BoostersNode::GetBoosterCount(BoosterType::ZavivUdivez), shoes + 2);  // one is already put on
    EXPECT_TRUE(BoostersNode::IsBoosterActive(BoosterType::ZavivUdivez));
}
